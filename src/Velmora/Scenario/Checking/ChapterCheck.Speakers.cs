using Velmora.Engine.Templates;
using Velmora.Scenario.Commands;

namespace Velmora.Scenario.Checking;

// Who speaks, and where the balloons are.
internal sealed partial class ChapterCheck
{
    /// <summary>Without a list of speakers all is printed as the script has it, which is fine for names, but not for ids.</summary>
    private void CheckSpeakers()
    {
        const string List = "canvas";
        if (names.Count > 0 || commands.OfType<TextCommand>().FirstOrDefault(text => text.Speaker.Length > 0) is not { } first)
            return;

        if (files.Has(List))
            Tell(first, $"The story's list of speakers, the file \"{List}\", has nobody with a name and a nickname.");
        else if (Array.Find([$"{List}.txt", $"{List}.xml"], files.Has) is { } other)
            Tell(first, $"The story's list of speakers is called \"{List}\", without an ending: nobody reads \"{other}\".");
        else if (char.IsLower(first.Speaker[0]))
            Tell(first, $"The story has no list of speakers, the file \"{List}\", so name plates say \"{first.Speaker}\" and the like.");
    }

    private void CheckSpeaker(TextCommand text)
    {
        bool isKnown = text.Speaker.Length == 0 || names.Count == 0 || names.ContainsKey(text.Speaker);
        if (!isKnown)
            Tell(text, $"The story's list of speakers, the file \"canvas\", has no \"{text.Speaker}\".", text.Speaker, names.Keys);

        if (names.Keys.FirstOrDefault(speaker => text.Text.StartsWith($"({speaker})", StringComparison.Ordinal)) is { } printed)
            Tell(text, $"\"({printed})\" is printed here, for this line has its speaker already.");

        // Any other word is the middle, and whoever is not on the stage can speak, too.
        if (text.Position is not ("" or "left" or "right") && Suggestion.For(text.Position, ["left", "right"]) is { Length: > 0 } side)
            Tell(text, $"A balloon cannot be \"{text.Position}\".{side}");

        if (text.CharacterId is "left" or "right")
            Tell(text, $"The side of a balloon stands behind a character: ({text.Speaker})(@name)({text.CharacterId})");
        else if (text.CharacterId.Length > 0 && !nodes.ContainsKey(text.CharacterId) && Suggestion.For(text.CharacterId, nodes.Keys) is { Length: > 0 } hint)
            Tell(text, $"The stage has no \"{text.CharacterId}\".{hint}");
    }
}
