namespace Velmora.Scenario.Modules.Scenery;

// What the script's commands write into the scene state. Nothing happens when an object is not there.
public sealed partial class CanvasModule
{
    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        DropGone(state);
        NamedList<ObjectInfo> objects = state.GetPermanent<PermanentState>().objects;
        switch (name)
        {
            case "canvas_clear":
                objects.Clear();
                break;
            case "canvas_add":
                Add(state, ParseArgs(args, 0, "name", "type", "x", "y", "scale", "fade"));
                break;
            case "canvas_set_var":
                if (Find() is { } changed)
                {
                    foreach ((string variable, string value) in ParseArgs(args, 1))
                        changed.vars[variable] = value;
                }

                break;
            case "canvas_reorder":
                Reorder(objects, state.GetPermanent<StageOrder>(), ParseArgs(args, 0, "before", "after"));
                break;
            case "canvas_animation":
                if (Find() is { } animated && args.Count > 1)
                {
                    animated.loop = args.Count < 3 || ParseBool(args[2], false);
                    if (Animate(animated, args[1]))
                        StagePlaces.LeadOn(args[0], args[1], state);

                    state.GetImmediate<ImmediateState>().started.Add(args[0]);
                }

                break;
            case "canvas_remove":
                // One that is to fade out does so, whatever else is said.
                if (Find() is { } left and not { removed: true, fade: true })
                {
                    left.removed = true;
                    state.GetImmediate<ImmediateState>().leaving.Add(args[0]);
                    left.fade = ParseBool(ParseArgs(args, 1, "fade").GetValueOrDefault("fade"), false);
                }

                break;
            default:
                return false;
        }

        return true;

        ObjectInfo? Find() => objects.Get(args.ElementAtOrDefault(0));
    }

    /// <summary>Whether that leads the object further on. What is played again begins where it did.</summary>
    private static bool Animate(ObjectInfo info, string anim)
    {
        bool leadsOn = LeadsOn(anim) && (anim != info.anim || anim != info.trail.LastOrDefault());
        if (leadsOn)
            info.trail.Add(anim);

        info.anim = anim;
        return leadsOn;
    }

    /// <summary>Who left with an earlier step is gone, even if that was never shown.</summary>
    private static void DropGone(SceneState state)
    {
        List<string> leaving = state.GetImmediate<ImmediateState>().leaving;
        state.GetPermanent<PermanentState>().objects.entries.RemoveAll(entry => entry.Value.removed && !leaving.Contains(entry.Key));
    }

    /// <summary>Without a type, an object of the name is dropped instead. Without a name, it is called by its type.</summary>
    private static void Add(SceneState state, OrderedDictionary<string, string> items)
    {
        NamedList<ObjectInfo> objects = state.GetPermanent<PermanentState>().objects;
        var info = new ObjectInfo();
        string? name = null;
        foreach ((string key, string value) in items)
        {
            if (info.placement.SetArg(key, value))
                continue;

            switch (key)
            {
                case "type":
                    info.type = value;
                    break;
                case "name":
                    name = value;
                    break;
                case "anim":
                    info.loop = true;
                    Animate(info, value);
                    break;
                case "fade":
                    info.fade = ParseBool(value, false);
                    break;
                default:
                    info.vars[key] = value;
                    break;
            }
        }

        if (string.IsNullOrEmpty(name))
            name = info.type ?? "";

        if (string.IsNullOrEmpty(info.type))
        {
            objects.Remove(name);
            return;
        }

        // An object that is there already keeps its place in the order, and the variables that are not said.
        if (objects.Get(name) is not { } old)
        {
            state.GetPermanent<StageOrder>().Add(name);
        }
        else if (old.type == info.type && !old.removed)
        {
            foreach ((string variable, string? value) in old.vars)
                info.vars.TryAdd(variable, value);
        }

        objects.Set(name, info);
        StagePlaces.Settle(name, info.placement, state);
        info.trail.ForEach(curves => StagePlaces.LeadOn(name, curves, state));
    }

    /// <summary>Of two things, one that is missing stands for all others: the other one goes behind them, or in front.</summary>
    private static void Reorder(NamedList<ObjectInfo> objects, StageOrder order, OrderedDictionary<string, string> items)
    {
        if (items.ContainsKey("before") && items.ContainsKey("after"))
            Move(Find("before"), Find("after"));

        Move(Find("back"), null);
        Move(null, Find("front"));

        string? Find(string key) => items.GetValueOrDefault(key) is { } name && objects.Get(name) is not null ? name : null;

        void Move(string? behind, string? inFront)
        {
            if (behind is not null && inFront is not null)
                order.BringInFront(inFront, of: behind);
            else if (behind is not null)
                order.PutToBack(behind, objects.GetNames());
            else if (inFront is not null)
                order.BringToFront(inFront, objects.GetNames());
        }
    }
}
