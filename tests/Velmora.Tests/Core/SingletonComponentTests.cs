/*
 * Checks that a singleton component keeps one instance per type, turns away a second one and finds
 * a new one after the first was destroyed with its scene.
 */
using Velmora.Engine.Tests;

namespace Velmora.Tests.Core;

public sealed class SingletonComponentTests : EngineTest
{
    private sealed class Keeper : SingletonComponent<Keeper>
    {
        public bool HasBegun { get; private set; }

        /// <summary>
        /// The claim succeeds for the first and fails for the second, which loses its component but
        /// keeps its scene object.
        /// </summary>
        protected override void OnWake() => HasBegun = ClaimInstance();
    }

    /// <summary>
    /// Claims nothing on waking, so it becomes the instance only when someone asks.
    /// </summary>
    private sealed class Lodger : SingletonComponent<Lodger>;

    [Fact]
    public void A_second_manager_leaves_without_its_object()
    {
        Keeper first = Make<Keeper>("first");
        Keeper second = Make<Keeper>("second");

        Assert.Same(first, Keeper.Instance);
        Assert.True(first.HasBegun);
        Assert.False(second.HasBegun);
        Assert.True(second.IsDestroyed);
        Assert.False(second.SceneObject.IsDestroyed);
    }

    [Fact]
    public void A_manager_is_found_anew_after_the_last_one_left()
    {
        Assert.Null(Lodger.FindInstance());
        Assert.Throws<InvalidOperationException>(() => Lodger.Instance);

        Scene old = Scenes.Create("old");
        Scenes.Active = old;
        Lodger first = Make<Lodger>();
        Assert.False(Lodger.IsInstantiated);
        // Reading Instance searches for the component and keeps it, which is why IsInstantiated
        // changes between these lines.
        Assert.Same(first, Lodger.Instance);
        Assert.True(Lodger.IsInstantiated);

        Scenes.Unload(old);
        Assert.False(Lodger.IsInstantiated);
        Assert.Same(Make<Lodger>(), Lodger.Instance);
    }
}
