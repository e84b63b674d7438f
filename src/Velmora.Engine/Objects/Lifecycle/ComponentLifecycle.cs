/*
 * Keeps a component on one path from waking to its frames. A component that has not started waits
 * in a queue until StartWoken begins it, and only then enters the two frame lists; one that has
 * started goes straight back into them. Each list keeps just the types that override its method,
 * sorted by Id, and runs over a copy so that handlers may change it.
 */
using System.Reflection;

namespace Velmora.Engine.Objects.Lifecycle;

/// <summary>Starts new components and runs the frames of those that want them.</summary>
internal static class ComponentLifecycle
{
    /// <summary>
    /// Remove leaves entries in here, so StartWoken must check each one again when it takes it out.
    /// </summary>
    private static readonly Queue<Component> Woken = [];
    private static readonly FrameList Frames = new("OnFrame");
    private static readonly FrameList LateFrames = new("OnLateFrame");

    public static void Add(Component component)
    {
        if (component.HasStarted)
            AddToFrames(component);
        else
            Woken.Enqueue(component);
    }

    public static void Remove(Component component)
    {
        Frames.Remove(component);
        LateFrames.Remove(component);
    }

    /// <summary>Starts everything that woke and is still on. Scene changes asked for meanwhile come first.</summary>
    public static void StartWoken()
    {
        // Loading wakes the components of the new scene, so the loop below can start them in this
        // same call.
        Scenes.CarryOutLoads();

        // Runs until the queue is empty, so whatever wakes during a Begin is started here too.
        while (Woken.TryDequeue(out Component? component))
        {
            // A component switched off and on before its start can be queued twice; HasStarted
            // drops the second entry.
            if (component.HasStarted || !component.IsOn || component.IsDestroyed)
                continue;

            component.Begin();
            // Begin may have switched the component off again.
            if (component.IsOn)
                AddToFrames(component);
        }
    }

    public static void RunFrame() => Frames.Run(static component => component.RunFrame());

    public static void RunLateFrame() => LateFrames.Run(static component => component.RunLateFrame());

    public static void RemoveDestroyed() => Destruction.CarryOut();

    public static void TellPause(bool isPaused)
    {
        // Copied first because the search is lazy and a handler may change the trees. Components
        // on inactive objects are not found.
        foreach (Component component in Scenes.FindAll<Component>().ToArray())
            component.TellPause(isPaused);
    }

    public static void TellQuit()
    {
        foreach (Component component in Scenes.FindAll<Component>().ToArray())
            component.TellQuit();
    }

    public static void Reset()
    {
        Woken.Clear();
        Frames.Clear();
        LateFrames.Clear();
        Destruction.Reset();
    }

    private static void AddToFrames(Component component)
    {
        Frames.Add(component);
        LateFrames.Add(component);
    }

    /// <summary>The components that override one of the frame methods, in the order in which they were created.</summary>
    private sealed class FrameList(string method)
    {
        private readonly List<Component> components = [];
        private readonly Dictionary<Type, bool> overriding = [];
        private Component[] running = [];

        public void Add(Component component)
        {
            if (!Overrides(component.GetType()))
                return;

            int index = FindIndex(component.Id);
            // Adding twice is harmless: a component already at its place is not inserted again.
            if (index == components.Count || components[index] != component)
                components.Insert(index, component);
        }

        public void Remove(Component component)
        {
            int index = FindIndex(component.Id);
            // The index may point at a neighbour when the component was never listed, hence the
            // comparison.
            if (index < components.Count && components[index] == component)
                components.RemoveAt(index);
        }

        public void Clear() => components.Clear();

        /// <summary>Runs over a copy, since any call may add and remove components.</summary>
        public void Run(Action<Component> call)
        {
            int count = components.Count;
            // Doubling spares later allocations: 5 components make room for 10, so the next array
            // comes only at 11.
            if (running.Length < count)
                running = new Component[count * 2];

            components.CopyTo(running);
            for (int i = 0; i < count; i++)
            {
                // An earlier call in this run may have switched off or destroyed a component that
                // the copy still holds.
                if (running[i].IsOn && !running[i].IsDestroyed)
                    call(running[i]);
            }

            // Drops the references, so the buffer does not keep removed components in memory.
            Array.Clear(running, 0, count);
        }

        /// <summary>
        /// Binary search for the first index whose Id is not below the given one: with Ids 2, 5, 9,
        /// both 5 and 3 give 1, and 10 gives 3, the end.
        /// </summary>
        private int FindIndex(int id)
        {
            int low = 0;
            int high = components.Count;
            while (low < high)
            {
                int middle = (low + high) / 2;
                if (components[middle].Id < id)
                    low = middle + 1;
                else
                    high = middle;
            }

            return low;
        }

        private bool Overrides(Type type)
        {
            if (!overriding.TryGetValue(type, out bool result))
            {
                MethodInfo? own = type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, []);
                // Without an override, the lookup yields the method declared by Component itself.
                result = own is not null && own.DeclaringType != typeof(Component);
                overriding.Add(type, result);
            }

            return result;
        }
    }
}
