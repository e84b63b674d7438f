/*
 * Holds the values of one choice, fixed once initialised and checked by nothing here, until
 * ToCommand turns them into a command for a batch.
 */
using Velmora.Server.Transport;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server.Requests;

/// <summary>A choice that the player has made, for the server's log.</summary>
public sealed record ChoiceLogRequest
{
    public int PlovraId { get; init; }

    public int EpisodeId { get; init; }

    public int ChapterId { get; init; }

    public string? Key { get; init; }

    public string? ChoiceText { get; init; }

    public int ChoiceCommandId { get; init; }

    public int RubyNum { get; init; }

    public string? QuestionText { get; init; }

    public int QuestionCommandId { get; init; }

    /// <summary>
    /// Digits makes each number a text, so one left unset still goes out as "0", where a field
    /// without a value would be dropped. ToWire keeps the fields in this order, behind the id.
    /// </summary>
    internal ApiCommand ToCommand() => new(
        "011001",
        ("plovra_id", Digits(PlovraId)),
        ("episode_id", Digits(EpisodeId)),
        ("chapter_id", Digits(ChapterId)),
        ("key", Key),
        ("choice_text", ChoiceText),
        ("choice_command_id", Digits(ChoiceCommandId)),
        ("ruby_num", Digits(RubyNum)),
        ("question_text", QuestionText),
        ("question_command_id", Digits(QuestionCommandId)));
}
