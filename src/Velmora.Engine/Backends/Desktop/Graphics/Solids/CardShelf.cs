using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Velmora.Engine.Backends.Desktop.Graphics.Solids;

/// <summary>
/// What the graphics card holds for things of the game. It goes when the thing is collected; the card itself is only told on the
/// main thread.
/// </summary>
internal sealed class CardShelf<TThing, TNative>(Func<TThing, TNative> make)
    where TThing : class
    where TNative : class, IDisposable
{
    private readonly ConditionalWeakTable<TThing, Holder> holders = [];
    private readonly ConcurrentQueue<TNative> unused = new();

    public TNative Get(TThing thing) => holders.GetValue(thing, key => new Holder(make(key), unused)).Native;

    public void ThrowAway()
    {
        while (unused.TryDequeue(out TNative? native))
            native.Dispose();
    }

    private sealed class Holder(TNative native, ConcurrentQueue<TNative> unused)
    {
        ~Holder() => unused.Enqueue(native);

        public TNative Native => native;
    }
}
