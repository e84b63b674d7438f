using Velmora.Stage;
using static Velmora.Core.Constants.ScenarioFlagConstants;

namespace Velmora.Scenario.Modules.Characters;

// What the script's commands write into the scene state.
public sealed partial class CharacterModule
{
    /// <summary>What can be said of a character who is on stage.</summary>
    internal static readonly string[] Changes =
        ["change_expression", "change_outfit", "change_parts", "effect", "flip", "change_position", "animation"];

    /// <summary>Variables that the script fixed for the rest of the chapter, by character and variable with a dot between.</summary>
    private static OrderedDictionary<string, string>? PermanentVars => GameManager.FindInstance()?.LoadedSaveData?.Data.Texts;

    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        switch (name)
        {
            case "exit_characters":
                NamedList<CharacterInfo> leaving = state.GetPermanent<PermanentState>().characters;
                state.GetImmediate<StagePlaces.Moment>().left.AddRange(leaving.GetNames());
                leaving.Clear();
                return true;
            case "characters_animations":
                PermanentState permanent = state.GetPermanent<PermanentState>();
                OrderedDictionary<string, string> items = ParseArgs(args, 0, "appear", "disappear");
                permanent.appearAnim = items.GetValueOrDefault("appear") ?? permanent.appearAnim;
                permanent.disappearAnim = items.GetValueOrDefault("disappear") ?? permanent.disappearAnim;
                return true;
            case "character" when args.Count > 1:
                return ApplyLine(args[0], args[1], args, state);
            default:
                return false;
        }
    }

    /// <summary>Carries out "@name operation(…)"; what is in the brackets begins with the third argument.</summary>
    private static bool ApplyLine(string name, string operation, IReadOnlyList<string> args, SceneState state)
    {
        PermanentState permanent = state.GetPermanent<PermanentState>();
        ImmediateState immediate = state.GetImmediate<ImmediateState>();
        string? first = args.ElementAtOrDefault(2);
        string? second = args.ElementAtOrDefault(3);
        switch (operation)
        {
            case "enter":
                Enter(name, args, state);
                return true;
            case "exit":
                state.GetImmediate<StagePlaces.Moment>().left.Add(name);
                Exit(name, permanent, immediate);
                return true;
            case "to_front":
                if (permanent.characters.Get(name) is not null)
                    state.GetPermanent<StageOrder>().BringToFront(name, permanent.characters.GetNames());

                return true;
            case "speak":
                immediate.speaks.Add(new ImmediateState.Speak { target = name, data = first, level = ParseFloat(second, 1) });
                return true;
            case "permanent_var":
                if (first is not null && second is not null && PermanentVars is { } vars)
                    vars[$"{name}.{first}"] = second;

                return true;
            case "ignore_permanent":
                if (ParseArgs(args, 2, "ignore").TryGetValue("ignore", out string? ignores))
                {
                    permanent.ignorePermanent.Remove(name);
                    if (ParseBool(ignores, true))
                        permanent.ignorePermanent.Add(name);
                }

                return true;
            default:
                if (!Changes.Contains(operation))
                    return false;

                // What is said of somebody who is not there goes nowhere.
                if (permanent.characters.Get(name) is { } info)
                    Change(name, operation, args, info, state);

                return true;
        }
    }

    private static void Enter(string name, IReadOnlyList<string> args, SceneState state)
    {
        PermanentState permanent = state.GetPermanent<PermanentState>();
        OrderedDictionary<string, string>? stored = permanent.ignorePermanent.Contains(name) ? null : PermanentVars;
        var info = new CharacterInfo { vars = { [StyleKey] = "" } };
        foreach ((string key, string value) in ParseArgs(args, 2, StyleKey, ExpressionKey, "x", "y", "scale"))
        {
            if (info.placement.SetArg(key, value))
                continue;

            if (key == "anim")
                (info.anim, info.loop) = (value, true);
            else if (key == "flip")
                info.flip = ParseBool(value, true);

            info.vars[key] = stored?.GetValueOrDefault($"{name}.{key}") ?? value;
        }

        bool isNew = permanent.characters.Get(name) is null;
        permanent.characters.Set(name, info);
        StagePlaces.Settle(name, info.placement, state);
        if (isNew)
            state.GetPermanent<StageOrder>().Add(name);

        ImmediateState immediate = state.GetImmediate<ImmediateState>();

        // Whoever enters in the step of the exit never leaves, and goes on with nothing that was to last.
        immediate.events.RemoveAll(happening => happening.target == name && happening is ImmediateState.ExitEvent or ImmediateState.AnimEvent { count: 0 });
        immediate.speaks.Add(new ImmediateState.Speak { target = name });
        immediate.events.Add(new ImmediateState.MoveEvent { target = name, placement = info.placement.Clone() });
        if (isNew && !string.IsNullOrEmpty(permanent.appearAnim))
            Begin(new ImmediateState.AnimEvent { target = name, anim = permanent.appearAnim, count = 1 }, info, state);

        if (LeadsOn(info.anim))
        {
            // Who was there before may be turned or faded.
            if (!isNew)
                immediate.events.Add(new ImmediateState.AnimEvent { target = name, anim = "", hasEnd = true });

            Begin(new ImmediateState.AnimEvent { target = name, anim = info.anim, hasEnd = true }, info, state);
        }

        FollowPlayers(name, info, mayTurn: true);
    }

    private static void Exit(string name, PermanentState permanent, ImmediateState immediate)
    {
        bool wasThere = permanent.characters.Get(name) is not null;
        permanent.characters.Remove(name);
        if (!wasThere || string.IsNullOrEmpty(permanent.disappearAnim))
            return;

        immediate.events.RemoveAll(happening => happening.target == name && happening is ImmediateState.AnimEvent { count: 0 });
        immediate.events.Add(new ImmediateState.ExitEvent { target = name, anim = permanent.disappearAnim });
    }

    private static void Change(string name, string operation, IReadOnlyList<string> args, CharacterInfo info, SceneState state)
    {
        ImmediateState immediate = state.GetImmediate<ImmediateState>();
        string? first = args.ElementAtOrDefault(2);
        switch (operation)
        {
            case "change_expression":
                Set(ExpressionKey);
                break;
            case "change_outfit":
                Set(StyleKey);
                break;
            case "change_parts":
                foreach ((string part, string value) in ParseArgs(args, 2))
                    info.vars[part] = value;

                break;
            case "effect":
                info.effect = first ?? info.effect;
                break;
            case "flip":
                info.flip = first is null ? info.flip : ParseBool(first, true);
                break;
            case "change_position":
                if (!immediate.HasEndlessEvent(name))
                    Move(name, info, ParseArgs(args, 2, "x", "y", "scale"), state);

                break;
            case "animation":
                if (first is not null && !immediate.HasEndlessEvent(name))
                    Animate(name, info, first, ParseArgs(args, 3), state);

                break;
        }

        FollowPlayers(name, info, mayTurn: operation == "flip");

        void Set(string variable)
        {
            if (first is not null)
                info.vars[variable] = first;
        }
    }

    /// <summary>Goes on by numbers: what is not said stays, and a place of the layout has left none.</summary>
    private static void Move(string name, CharacterInfo info, OrderedDictionary<string, string> items, SceneState state)
    {
        info.placement.posID = null;
        foreach ((string key, string value) in items)
            info.placement.SetArg(key, value);

        StagePlaces.Settle(name, info.placement, state);
        info.formerTrail.AddRange(info.trail);
        info.trail.Clear();
        info.isPlacedLast = true;

        var move = new ImmediateState.MoveEvent
        {
            target = name,
            placement = info.placement.Clone(),
            anim = items.GetValueOrDefault("animation"),
            time = ParseSeconds(items.GetValueOrDefault("time"), 0),
        };
        state.GetImmediate<ImmediateState>().events.Add(move);
        if (move.TakesTime() && !string.IsNullOrEmpty(move.anim))
            (info.anim, info.loop) = (Idle, false);
    }

    private static void Animate(string name, CharacterInfo info, string anim, OrderedDictionary<string, string> items, SceneState state)
    {
        int count = ParseInt(items.GetValueOrDefault("count"), 0);
        (info.anim, info.loop, info.isPlacedLast) = (anim, count == 0, false);
        Begin(new ImmediateState.AnimEvent { target = name, anim = anim, count = count }, info, state);
        if (count < 1 || (anim != Idle && items.GetValueOrDefault("after") != Idle))
            return;

        info.anim = Idle;
        state.GetImmediate<ImmediateState>().events.Add(new ImmediateState.AnimEvent { target = name, anim = Idle, count = 0 });
    }

    /// <summary>Curves that have an end lead the character on from where it is.</summary>
    private static void Begin(ImmediateState.AnimEvent animation, CharacterInfo info, SceneState state)
    {
        state.GetImmediate<ImmediateState>().events.Add(animation);
        if (!LeadsOn(animation.anim))
            return;

        info.trail.Add(animation.anim!);
        StagePlaces.LeadOn(animation.target, animation.anim!, state);
    }

    /// <summary>
    /// With two players, each character wears what its player chose, and where sides are swapped all look the other way.
    /// </summary>
    private static void FollowPlayers(string name, CharacterInfo info, bool mayTurn)
    {
        if (mayTurn && CanvasManager.SwapsSides)
            info.flip = !info.flip;

        if (info.vars.ContainsKey(StyleKey) && GameManager.OverridePlayerSytle(name) is { Length: > 0 } style)
            info.vars[StyleKey] = style;
    }
}
