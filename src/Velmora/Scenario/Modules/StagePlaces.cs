using System.Numerics;
using Velmora.Scenario.Modules.Characters;
using Velmora.Scenario.Modules.Scenery;
using Velmora.Stage;
using Velmora.Stage.Layout;
using Placement = Velmora.Scenario.Modules.ModuleBase<Velmora.Scenario.Modules.Characters.CharacterModule>.Placement;

namespace Velmora.Scenario.Modules;

/// <summary>Where all was put last that the script has put on stage, whichever module it belongs to.</summary>
public sealed class StagePlaces : SceneStateManager.ModuleState
{
    /// <summary>Who is gone is still listed, for whoever takes their place.</summary>
    public Dictionary<string, Placement> places = [];

    public string GetKey() => "places";

    /// <summary>
    /// Notes where somebody is put. Who is put at somebody else takes over that one's place, and stays there when the other one goes on
    /// or leaves. A place of the layout remains what it is.
    /// </summary>
    public static void Settle<T>(string name, ModuleBase<T>.Placement placement, SceneState state)
        where T : ModuleBase<T>
    {
        StagePlaces known = state.GetPermanent<StagePlaces>();
        Moment moment = state.GetImmediate<Moment>();
        known.places.TryAdd(name, new Placement());
        moment.awaited.Remove(name);
        if (placement.posID is { } wish)
        {
            if (FindLook(HostOf(wish), state) is null && !moment.left.Contains(HostOf(wish)))
                moment.awaited[name] = wish;

            if (Find(wish, state) is { } taken)
                placement.Take(taken);
        }

        known.places[name].Take(placement);
        moment.starts[name] = null;

        // Who was put at somebody still to come stands there, too.
        foreach ((string guest, string place) in moment.awaited.Where(entry => HostOf(entry.Value) == name))
        {
            if (Find(place, state) is not { } there)
                continue;

            known.places[guest].Take(there);
            state.GetPermanent<CanvasModule.PermanentState>().objects.Get(guest)?.placement.Take(there);
            state.GetPermanent<CharacterModule.PermanentState>().characters.Get(guest)?.placement.Take(there);
            state.GetImmediate<CharacterModule.ImmediateState>().GetEvents(guest)
                .OfType<CharacterModule.ImmediateState.MoveEvent>().LastOrDefault()?.placement.Take(there);
        }
    }

    /// <summary>Notes that curves lead somebody on, who stays at their end.</summary>
    public static void LeadOn(string name, string curves, SceneState state)
    {
        if (state.GetPermanent<StagePlaces>().places.GetValueOrDefault(name) is not { } place)
            return;

        CanvasManager.ObjectPosScale start = new(null, place.GetPos(), place.scale);
        CanvasManager.ObjectPosScale end = CanvasManager.FindEnd(curves, start);
        if (end == start)
            return;

        state.GetImmediate<Moment>().starts.TryAdd(name, place.Clone());
        if (place.posID is not null)
            place.posID += CanvasManager.WayMark + curves;
        else
            (place.x, place.y, place.scale) = (end.Pos.X, end.Pos.Y, end.Scale);
    }

    /// <summary>Scenes that older games kept do not list the places. Whoever is on stage in one of them still knows their own.</summary>
    public static void Complete(SceneState state)
    {
        Dictionary<string, Placement> places = state.GetPermanent<StagePlaces>().places;
        List<Action> late = [];
        foreach ((string name, CharacterModule.CharacterInfo character) in state.GetPermanent<CharacterModule.PermanentState>().characters.entries)
            Add(name, character.placement, character.trail);

        foreach ((string name, CanvasModule.ObjectInfo thing) in state.GetPermanent<CanvasModule.PermanentState>().objects.entries)
            Add(name, thing.placement, thing.trail);

        late.ForEach(settle => settle());

        void Add<T>(string name, ModuleBase<T>.Placement placement, List<string> trail)
            where T : ModuleBase<T>
        {
            if (!places.TryAdd(name, new Placement()))
                return;

            places[name].Take(placement);
            trail.ForEach(curves => LeadOn(name, curves, state));

            // Of a part of something else on the stage they only knew the name.
            if (placement.posID is { } wish && HostOf(wish) != name && FindLook(HostOf(wish), state) is not null)
                late.Add(() => Settle(name, placement, state));
        }
    }

    /// <summary>Whether there is something at a place to look at: somebody on the stage, or else a place of the layout.</summary>
    public static bool IsThere(string posID) => CanvasManager.GetNodeName(HostOf(posID)).Length > 0
        || SceneStateManager.GetState().GetPermanent<StagePlaces>().IsInLayout(HostOf(posID));

    /// <summary>Where somebody was put, or where the part in "object.part" lies; none for a place of the layout.</summary>
    private static Placement? Find(string posID, SceneState state)
    {
        StagePlaces known = state.GetPermanent<StagePlaces>();
        string host = HostOf(posID);
        Placement? place = known.places.GetValueOrDefault(host);

        // What has left gives its name back to the layout.
        if (FindLook(host, state) is not { } look)
            return known.IsInLayout(host) ? FindDrawn(host) : place ?? new Placement();

        if (host == posID)
            return state.GetImmediate<Moment>().starts.GetValueOrDefault(host) ?? place;

        // The background was put nowhere.
        return FindPart(posID[(host.Length + 1)..], look, place ?? new Placement());
    }

    /// <summary>Where the layout draws a thing, which stays so when the thing comes itself; none for an anchor.</summary>
    private static Placement? FindDrawn(string name) =>
        CanvasManager.Document?.GetNode(name) is CanvasData.Anchor ? null : new Placement { posID = CanvasManager.PartMark + name };

    /// <summary>The object in "object.part".</summary>
    private static string HostOf(string posID) => posID.Split('.')[0];

    /// <summary>The layout's node that something on the stage is built from, and what its variables are set to.</summary>
    private static (string Type, OrderedDictionary<string, string?> Vars)? FindLook(string name, SceneState state)
    {
        if (name == BackgroundModule.ObjectName)
            return state.GetPermanent<BackgroundModule.PermanentState>().background is { type: { } scenery } background ? (scenery, background.vars) : null;

        if (state.GetPermanent<CharacterModule.PermanentState>().characters.Get(name) is { } character)
            return (name, character.vars);

        return state.GetPermanent<CanvasModule.PermanentState>().objects.Get(name) is { type: { } type } thing ? (type, thing.vars) : null;
    }

    /// <summary>
    /// Where a part lies of what stands at a place, and looks like that. A place of the layout lies elsewhere on other screens, and takes the
    /// part along.
    /// </summary>
    private static Placement FindPart(string partId, (string Type, OrderedDictionary<string, string?> Vars) look, Placement place)
    {
        CanvasManager.ObjectPosScale way = CanvasManager.FindPart(partId, CanvasManager.Document?.GetNode(look.Type), look.Vars);
        return place.posID is null
            ? new Placement { x = place.x + (way.Pos.X * place.scale), y = place.y + (way.Pos.Y * place.scale), scale = place.scale * way.Scale }
            : new Placement { posID = $"{place.posID}{CanvasManager.PartMark}{way.Pos.X} {way.Pos.Y} {way.Scale}" };
    }

    /// <summary>
    /// Whether a name is that of a place in the layout. Where it draws somebody whom the script has put elsewhere is none: they may be anywhere.
    /// </summary>
    private bool IsInLayout(string name) => CanvasManager.Document?.GetNode(name) is { } node
        && (node is CanvasData.Anchor || (node.GetPos() != Vector2.Zero && places.GetValueOrDefault(name)?.Matches(new Placement()) != false));

    /// <summary>What counts for one step.</summary>
    public sealed class Moment : SceneStateManager.ModuleState
    {
        /// <summary>Who has left in it. Others can take their places, even if they come back at once.</summary>
        public List<string> left = [];

        /// <summary>Who was put, by their own name, at somebody who was not there. Should that one come now, they belong together.</summary>
        public Dictionary<string, string> awaited = [];

        /// <summary>Where those stood whom curves lead away in it; none for who has only come. Others can take the places that they leave.</summary>
        public Dictionary<string, Placement?> starts = [];

        public string GetKey() => "places";
    }
}
