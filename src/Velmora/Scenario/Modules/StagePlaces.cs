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
            if (FindType(HostOf(wish), state) is null && !moment.left.Contains(HostOf(wish)))
                moment.awaited[name] = wish;

            if (Find(wish, state) is { } taken)
                placement.Take(taken);
        }

        known.places[name].Take(placement);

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
        if (FindType(host, state) is not { } type)
            return known.IsInLayout(host) ? null : place ?? new Placement();

        // In scenes that older games kept, places are not noted: only the stage knows them.
        return host == posID ? place : FindPart(type + posID[host.Length..], place ?? new Placement());
    }

    /// <summary>The object in "object.part".</summary>
    private static string HostOf(string posID) => posID.Split('.')[0];

    /// <summary>The layout's node that something on the stage is built from.</summary>
    private static string? FindType(string name, SceneState state) =>
        name == BackgroundModule.ObjectName ? state.GetPermanent<BackgroundModule.PermanentState>().background.type
        : state.GetPermanent<CharacterModule.PermanentState>().characters.Get(name) is not null ? name
        : state.GetPermanent<CanvasModule.PermanentState>().objects.Get(name)?.type;

    /// <summary>Where a part lies of what stands at a place. A place of the layout lies elsewhere on other screens, and takes the part along.</summary>
    private static Placement FindPart(string partId, Placement place)
    {
        if (place.posID is not null)
            return new Placement { posID = $"{place.posID}{CanvasManager.PartMark}{partId}" };

        CanvasManager.ObjectPosScale found = CanvasManager.FindPart(partId, new(null, place.GetPos(), place.scale));
        return new Placement { x = found.Pos.X, y = found.Pos.Y, scale = found.Scale };
    }

    /// <summary>
    /// Whether a name is that of a place in the layout. Where it draws somebody who has been on the stage is none: they may be anywhere.
    /// </summary>
    private bool IsInLayout(string name) => CanvasManager.Document?.GetNode(name) is { } node
        && (node is CanvasData.Anchor || (node.GetPos() != Vector2.Zero && !places.ContainsKey(name)));

    /// <summary>What counts for one step.</summary>
    public sealed class Moment : SceneStateManager.ModuleState
    {
        /// <summary>Who has left in it. Others can take their places, even if they come back at once.</summary>
        public List<string> left = [];

        /// <summary>Who was put, by their own name, at somebody who was not there. Should that one come now, they belong together.</summary>
        public Dictionary<string, string> awaited = [];

        public string GetKey() => "places";
    }
}
