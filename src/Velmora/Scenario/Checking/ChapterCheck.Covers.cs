using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;

namespace Velmora.Scenario.Checking;

// What lies over the stage while the reader is needed there.
internal sealed partial class ChapterCheck
{
    /// <summary>Nobody can read or answer what lies in the dark. Below the busy sign nobody can even tap, and so nobody comes any farther.</summary>
    private void CheckCovers()
    {
        Covers covers = default;
        Stack<(Covers Before, List<Covers> Ways)> blocks = [];
        foreach (ScenarioCommand command in commands)
        {
            bool isSeen = command is TextCommand or ChoiceStartCommand or CryptographStartCommand or TimingQteCommand or BarrageQteCommand;
            bool isTapped = isSeen || command is WaitCommand { WaitForInput: true };
            if (((isTapped ? covers.Busy : null) ?? (isSeen ? covers.Dark : null)) is { } cover)
                Tell(command, $"The \"{cover.Name}\" in line {cover.Line} still covers this.");

            // Once is enough.
            if (isTapped)
                covers = isSeen ? default : covers with { Busy = null };

            switch (command)
            {
                case FunctionCommand function:
                    covers = covers.After(function);
                    break;
                case ConditionStartCommand:
                    // Whoever went another way before may go another one here.
                    covers = covers.IsOfSome ? default : covers;
                    blocks.Push((covers, []));
                    break;
                case ChoiceStartCommand or CryptographStartCommand:
                    blocks.Push((covers, []));
                    break;
                case ConditionCommand or ChoiceCommand:
                    blocks.Peek().Ways.Add(covers);
                    covers = blocks.Peek().Before;
                    break;
                case ConditionEndCommand { EndScreenClear: false } or ChoiceEndCommand { Clear: false } or CryptographEndCommand { Clear: false }:
                    (Covers before, List<Covers> ways) = blocks.Pop();
                    covers = Covers.Join(before, [.. ways, covers]);
                    break;
                case ConditionEndCommand or ChoiceEndCommand or CryptographEndCommand:
                    blocks.Pop();
                    covers = default;
                    break;
                case TagCommand or WaitCommand or WaitSyncCommand or SetExpressionCommand or ResetExpressionCommand:
                    break;
                default:
                    covers = default;
                    break;
            }
        }
    }

    /// <param name="Dark">The command that made the stage dark.</param>
    /// <param name="Busy">The one that shows the busy sign.</param>
    /// <param name="IsOfSome">Only those see them who went one of several ways.</param>
    private readonly record struct Covers(FunctionCommand? Dark, FunctionCommand? Busy, bool IsOfSome)
    {
        public Covers After(FunctionCommand command) => command.Name switch
        {
            "fadeout" => this with { Dark = command },
            "fadein" or "flash" => this with { Dark = null },
            "show_loading" => this with { Busy = command },
            "hide_loading" => this with { Busy = null },
            _ => this,
        };

        /// <summary>What lies there behind a block. Where one of its ways takes something off, nobody knows who comes along the others.</summary>
        public static Covers Join(Covers before, Covers[] ways)
        {
            FunctionCommand? dark = Join(before.Dark, ways.Select(way => way.Dark));
            FunctionCommand? busy = Join(before.Busy, ways.Select(way => way.Busy));
            return new Covers(dark, busy, before.IsOfSome || (dark, busy) != (before.Dark, before.Busy));
        }

        private static FunctionCommand? Join(FunctionCommand? before, IEnumerable<FunctionCommand?> ways) =>
            before is not null && ways.Contains(null) ? null : ways.FirstOrDefault(cover => cover is not null);
    }
}
