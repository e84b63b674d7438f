using System.Collections.Immutable;
using Velmora.Core.Constants;
using Velmora.Data.Stories;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells the author of a story for two where both players would wait for good, or go two ways: a common point stands where one of
/// them reads alone, or a flag that one has set alone is asked for before the other one can know it.
/// </summary>
internal sealed class PairCheck
{
    private readonly string file;
    private readonly Stack<Block> blocks = new();

    /// <summary>What the two players may not have alike since they last met, on the way that is read: the line that set it, and who reads that.</summary>
    private ImmutableDictionary<string, (int Line, Reader Reader)> ownFlags = [];

    /// <summary>What each player has won or lost alone, and the line of it. No common point tells the other one.</summary>
    private readonly Dictionary<string, int> soloResults = new(StringComparer.Ordinal);

    private readonly List<string> mistakes = [];

    private PairCheck(string file) => this.file = file;

    /// <summary>Who reads on: both, one alone, or both for whom it is still open whether they took the same option.</summary>
    private enum Reader
    {
        Both = 0,
        One = 1,
        Undecided = 2,
    }

    private Reader Now => blocks.TryPeek(out Block? block) ? block.Reader : Reader.Both;

    public static IReadOnlyList<string> FindMistakes(string file, IReadOnlyList<ScenarioCommand> commands)
    {
        if (!commands.Any(IsForTwo))
            return [];

        var check = new PairCheck(file);
        foreach (ScenarioCommand command in commands)
            check.Read(command);

        return check.mistakes;
    }

    /// <summary>Only stories for two speak of the other player.</summary>
    private static bool IsForTwo(ScenarioCommand command) => command is
        WaitSyncCommand or ConditionCommand { Character.Length: > 0 } or ChoiceStartCommand { NoSync: true } or ChoiceStartCommand { AnswerCharaId.Length: > 0 };

    private void Read(ScenarioCommand command)
    {
        switch (command)
        {
            case WaitSyncCommand:
                Meet(command, "wait_sync", "");
                break;
            case ChoiceStartCommand choice:
                if (!choice.IsOfOne)
                    Meet(choice, "choice", " Each can choose alone with noSync:true.");

                blocks.Push(new Block(Now, ReaderOf(choice), ownFlags));
                break;
            case CryptographStartCommand dials:
                KeepResults(dials, dials.SoloPlay, ScenarioSystemVariableNames.CryptographCorrect, ScenarioSystemVariableNames.CryptographTimeIsUp);
                if (!dials.SoloPlay)
                    Meet(dials, "cryptograph", " Each can open one alone with solo_play:true.");

                blocks.Push(new Block(Now, dials.SoloPlay ? Reader.One : Now, ownFlags));
                break;
            case TimingQteCommand challenge:
                KeepResults(challenge, challenge.SoloPlay, ScenarioSystemVariableNames.QteResult);
                if (!challenge.SoloPlay)
                    Meet(challenge, "timing_QTE", " Each can play one alone with solo_play:true.");

                break;
            case BarrageQteCommand:
                KeepResults(command, isSolo: false, ScenarioSystemVariableNames.QteResult);
                Meet(command, "barrage_QTE", "");
                break;
            case GameOverCommand:
                Meet(command, "game_over", "");
                break;
            case ConditionStartCommand chain:
                blocks.Push(new Block(Now, Now, ownFlags));
                blocks.Peek().IsOfOne = chain.AsksForCharacter;
                break;
            case ConditionCommand branch:
                BeginWay();
                AskFor(branch, branch.Expression, blocks.Peek().Outside);
                blocks.Peek().Enter(branch);
                break;
            case ChoiceCommand option:
                BeginWay();
                AskFor(option, option.FlagName, blocks.Peek().Outside);
                blocks.Peek().EnterOption(option);
                break;
            case ChoiceRestartCommand restart:
                if (Now == Reader.One && restart.ChoiceStart is { IsOfOne: false })
                    Tell(restart, "\"choice_restart\" leads back to a choice of both players, but one alone reads this and would wait for good.");
                else if (Now == Reader.Undecided && blocks.FirstOrDefault(block => block.IsOf(restart.ChoiceStart)) is { } choice)
                    choice.WaysBack.TryAdd(choice.Option!, restart);

                // Whoever did not agree is gone from here on.
                foreach (Block block in blocks.Where(block => block.AsksForAgreement))
                    block.SendsBack = true;

                ownFlags = [];
                break;
            case ConditionEndCommand or ChoiceEndCommand or CryptographEndCommand:
                Leave();
                break;
            case SetExpressionCommand set:
                NoteFlag(set);
                break;
        }
    }

    private Reader ReaderOf(ChoiceStartCommand choice) => choice switch
    {
        { IsOfOne: true } => Reader.One,
        { AnswerCharaId.Length: > 0 } => Now,
        _ => Now == Reader.One ? Reader.One : Reader.Undecided,
    };

    /// <summary>Another branch or option begins, with the flags as they were in front of the block.</summary>
    private void BeginWay()
    {
        Block block = blocks.Peek();
        block.FlagsBehind = block.FlagsBehind?.SetItems(ownFlags) ?? [];
        ownFlags = block.FlagsBefore;
    }

    private void Leave()
    {
        Block block = blocks.Pop();
        if (block.WaysBack.Values.FirstOrDefault() is { } restart && block.WaysBack.Count < restart.ChoiceStart!.Options.Count)
            Tell(restart, "\"choice_restart\" leads back to a choice of both players, but who took another option reads on. Let each option lead back.");

        if (block.FlagsBehind is { } flags)
            ownFlags = (block.CanBePassed ? block.FlagsBefore : []).SetItems(flags).SetItems(ownFlags);

        if (!block.SendsBack || !blocks.TryPeek(out Block? outer) || outer.Reader != Reader.Undecided)
            return;

        // Both have come here, and so through all of the option.
        outer.Reader = Reader.Both;
        ownFlags = ownFlags.RemoveRange(ownFlags.Where(flag => flag.Value.Reader == Reader.Undecided).Select(flag => flag.Key));
    }

    /// <summary>Both come here, or both wait.</summary>
    private void Meet(ScenarioCommand command, string keyword, string way)
    {
        if (Now == Reader.One)
            Tell(command, $"\"{keyword}\" wants both players, but one alone reads this: both would wait for good.{way}");
        else if (Now == Reader.Undecided)
            Tell(command, $"\"{keyword}\" wants both players, who may have taken two options: ask for {ScenarioSystemVariableNames.ChoiceMatch}==1 before it.");

        ownFlags = [];
    }

    private void AskFor(ScenarioCommand command, string condition, Reader reader)
    {
        if (reader == Reader.One)
            return;

        foreach (string flag in ScenarioFlags.NamesIn(condition))
        {
            if (ownFlags.TryGetValue(flag, out (int Line, Reader Reader) set) && (set.Reader == Reader.One || reader == Reader.Both))
                Tell(command, $"The two players may not have the same {flag} since line {set.Line}: a \"wait_sync\" before this tells each of the other's.");
            else if (soloResults.TryGetValue(flag, out int line))
                Tell(command, $"Each player has a {flag} of their own from line {line}, and the two may go two ways: set a flag to it, and ask for that one behind a \"wait_sync\".");
        }
    }

    private void NoteFlag(SetExpressionCommand set)
    {
        if (ScenarioFlags.NamesIn(set.Expression).FirstOrDefault() is not { } flag)
            return;

        // Without an equals sign it counts on from what it was.
        string source = set.Expression.IndexOf('=') is >= 0 and var equals ? set.Expression[equals..] : flag;
        Reader reader = Now == Reader.Both && ScenarioFlags.NamesIn(source).Any(name => ownFlags.ContainsKey(name) || soloResults.ContainsKey(name))
            ? Reader.One
            : Now;
        ownFlags = reader == Reader.Both ? ownFlags.Remove(flag) : ownFlags.SetItem(flag, (set.Line, reader));
    }

    private void KeepResults(ScenarioCommand command, bool isSolo, params string[] flags)
    {
        foreach (string flag in flags)
        {
            if (isSolo)
                soloResults[flag] = command.Line;
            else
                soloResults.Remove(flag);
        }
    }

    private void Tell(ScenarioCommand command, string mistake) => mistakes.Add($"{file}:{command.Line}: {mistake}");

    /// <summary>A chain or a choice that is open.</summary>
    private sealed class Block(Reader outside, Reader inside, ImmutableDictionary<string, (int Line, Reader Reader)> flags)
    {
        public ImmutableDictionary<string, (int Line, Reader Reader)> FlagsBefore { get; } = flags;

        /// <summary>What the ways that were read so far have left; none in a block that has only one.</summary>
        public ImmutableDictionary<string, (int Line, Reader Reader)>? FlagsBehind { get; set; }

        public Reader Outside { get; } = outside;

        public Reader Inside { get; } = inside;

        /// <summary>Who reads the branch that is open.</summary>
        public Reader Reader { get; set; } = inside;

        /// <summary>Perhaps no branch holds.</summary>
        public bool CanBePassed { get; private set; }

        /// <summary>The chain asks which character the player has.</summary>
        public bool IsOfOne { get; set; }

        public bool AsksForAgreement { get; private set; }

        /// <summary>Who did not agree chooses again, so that behind the chain both read the same.</summary>
        public bool SendsBack { get; set; }

        /// <summary>The option of a choice that is open.</summary>
        public ChoiceCommand? Option { get; private set; }

        /// <summary>Where options lead back to their choice although the two may have taken different ones.</summary>
        public Dictionary<ChoiceCommand, ChoiceRestartCommand> WaysBack { get; } = [];

        public bool IsOf(ChoiceStartCommand? choice) => Option is not null && choice?.Options.Contains(Option) == true;

        public void EnterOption(ChoiceCommand option) => (Reader, Option) = (Inside, option);

        public void Enter(ConditionCommand branch)
        {
            CanBePassed = branch is not { Expression: "1" or "", Character: "" };
            AsksForAgreement |= Outside == Reader.Undecided && branch.Expression.Contains(ScenarioSystemVariableNames.ChoiceMatch, StringComparison.Ordinal);
            Reader = IsOfOne ? Reader.One
                : AsksForAgreement && branch.Expression.Contains("==1", StringComparison.Ordinal) ? Reader.Both
                : Outside;
        }
    }
}
