using System.Numerics;
using Velmora.Scenario.Modules.Characters;
using Velmora.Scenario.Modules.Scenery;
using Velmora.Stage;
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
        Dictionary<string, Placement> places = state.GetPermanent<StagePlaces>().places;
        Moment moment = state.GetImmediate<Moment>();
        moment.awaited.Remove(name);
        if (placement.posID is { } other && Find(other, state) is { } taken)
        {
            placement.Take(taken);
            if (FindType(other, state) is null && !moment.left.Contains(other))
                moment.awaited[name] = other;
        }

        // Two who were put at each other stand nowhere else.
        if (placement.posID == name)
            placement.posID = null;

        places[name] = new Placement();
        places[name].Take(placement);
        if (FindType(name, state) is not null || LiesSomewhere(name))
            return;

        // Who was put at somebody still to come stands there, too.
        Gather(places.Select(entry => (entry.Key, entry.Value)));
        Gather(state.GetPermanent<CharacterModule.PermanentState>().characters.entries.Select(entry => (entry.Key, entry.Value.placement)));
        Gather(state.GetImmediate<CharacterModule.ImmediateState>().events
            .OfType<CharacterModule.ImmediateState.MoveEvent>().Select(move => (move.target, move.placement)));
        Gather(state.GetPermanent<CanvasModule.PermanentState>().objects.entries.Select(entry => (entry.Key, entry.Value.placement)));

        void Gather<TOther>(IEnumerable<(string Name, ModuleBase<TOther>.Placement Placement)> others)
            where TOther : ModuleBase<TOther>
        {
            foreach ((string guest, ModuleBase<TOther>.Placement place) in others)
            {
                if (place.posID == name || moment.awaited.GetValueOrDefault(guest) == name)
                    place.Take(placement);
            }
        }
    }

    /// <summary>Where something was put, or where "object.part" lies; none for a place of the layout.</summary>
    private static Placement? Find(string posID, SceneState state)
    {
        Dictionary<string, Placement> places = state.GetPermanent<StagePlaces>().places;

        // What has left gives its name back to the layout.
        if (places.TryGetValue(posID, out Placement? place))
            return FindType(posID, state) is null && LiesSomewhere(posID) ? null : place;

        return posID.Split('.', 2) is [var whole, var part] && CanvasManager.Document?.GetNode(FindType(whole, state)) is { } node
            ? FindPart(node, part, places.GetValueOrDefault(whole) ?? new Placement())
            : null;
    }

    /// <summary>The layout's node that something on the stage is built from.</summary>
    private static string? FindType(string name, SceneState state) =>
        name == BackgroundModule.ObjectName ? state.GetPermanent<BackgroundModule.PermanentState>().background.type
        : state.GetPermanent<CharacterModule.PermanentState>().characters.Get(name) is not null ? name
        : state.GetPermanent<CanvasModule.PermanentState>().objects.Get(name)?.type;

    private static bool LiesSomewhere(string node) => CanvasManager.Document?.GetNode(node) is { } found && found.GetPos() != Vector2.Zero;

    /// <summary>Where a part lies of what stands at a place; that place itself when there is no such part.</summary>
    private static Placement FindPart(Stage.Layout.CanvasData.Node node, string part, Placement place)
    {
        CanvasManager.ObjectPosScale stand = place.posID is null ? new(null, place.GetPos(), place.scale) : CanvasManager.GetObjectPosScale(place.posID);
        var found = new Placement { x = stand.Pos.X, y = stand.Pos.Y, scale = stand.Scale };
        node.ForEach(
            (inner, position, size) =>
            {
                if (inner.id == part)
                    (found.x, found.y, found.scale) = (position.X + (inner.x * size), position.Y + (inner.y * size), inner.scale * size);
            },
            stand.Pos,
            stand.Scale);
        return found;
    }

    /// <summary>What counts for one step.</summary>
    public sealed class Moment : SceneStateManager.ModuleState
    {
        /// <summary>Who has left in it. Others can take their places, even if they come back at once.</summary>
        public List<string> left = [];

        /// <summary>Who was put, by their own name, at somebody who had left before. Should that one come now, they belong together.</summary>
        public Dictionary<string, string> awaited = [];

        public string GetKey() => "places";
    }
}
