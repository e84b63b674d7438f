namespace Velmora.Engine.UI.Events;

/// <summary>
/// The kinds of event that a component can take from the pointer. The nearest ancestor that takes a kind gets it,
/// with all of its components that do.
/// </summary>
public interface IPointerHandler<in TSelf>
{
    internal static abstract void Call(TSelf handler, PointerEvent pointer);
}

/// <summary>Hears that the pointer's button went down.</summary>
public interface IPointerDown : IPointerHandler<IPointerDown>
{
    void OnPointerDown(PointerEvent pointer);

    static void IPointerHandler<IPointerDown>.Call(IPointerDown handler, PointerEvent pointer) => handler.OnPointerDown(pointer);
}

/// <summary>Hears that a press which began here ended, wherever the pointer is, or became a drag of something else.</summary>
public interface IPointerUp : IPointerHandler<IPointerUp>
{
    void OnPointerUp(PointerEvent pointer);

    static void IPointerHandler<IPointerUp>.Call(IPointerUp handler, PointerEvent pointer) => handler.OnPointerUp(pointer);
}

/// <summary>Hears of a press and release on the same object.</summary>
public interface IPointerClick : IPointerHandler<IPointerClick>
{
    void OnPointerClick(PointerEvent pointer);

    static void IPointerHandler<IPointerClick>.Call(IPointerClick handler, PointerEvent pointer) => handler.OnPointerClick(pointer);
}

/// <summary>Hears that the pointer came over the object or something below it.</summary>
public interface IPointerEnter : IPointerHandler<IPointerEnter>
{
    void OnPointerEnter(PointerEvent pointer);

    static void IPointerHandler<IPointerEnter>.Call(IPointerEnter handler, PointerEvent pointer) => handler.OnPointerEnter(pointer);
}

/// <summary>Hears that the pointer left the object and all below it.</summary>
public interface IPointerLeave : IPointerHandler<IPointerLeave>
{
    void OnPointerLeave(PointerEvent pointer);

    static void IPointerHandler<IPointerLeave>.Call(IPointerLeave handler, PointerEvent pointer) => handler.OnPointerLeave(pointer);
}

/// <summary>Hears of a press that may become a drag.</summary>
public interface IDragPrepare : IPointerHandler<IDragPrepare>
{
    void OnDragPrepare(PointerEvent pointer);

    static void IPointerHandler<IDragPrepare>.Call(IDragPrepare handler, PointerEvent pointer) => handler.OnDragPrepare(pointer);
}

/// <summary>Hears that a pressed pointer moved far enough to be a drag.</summary>
public interface IDragBegin : IPointerHandler<IDragBegin>
{
    void OnDragBegin(PointerEvent pointer);

    static void IPointerHandler<IDragBegin>.Call(IDragBegin handler, PointerEvent pointer) => handler.OnDragBegin(pointer);
}

/// <summary>Hears of each move of a drag. Only an object that takes these can be dragged.</summary>
public interface IDrag : IPointerHandler<IDrag>
{
    void OnDrag(PointerEvent pointer);

    static void IPointerHandler<IDrag>.Call(IDrag handler, PointerEvent pointer) => handler.OnDrag(pointer);
}

/// <summary>Hears that a drag was let go.</summary>
public interface IDragEnd : IPointerHandler<IDragEnd>
{
    void OnDragEnd(PointerEvent pointer);

    static void IPointerHandler<IDragEnd>.Call(IDragEnd handler, PointerEvent pointer) => handler.OnDragEnd(pointer);
}

/// <summary>Hears that the wheel turned.</summary>
public interface IScroll : IPointerHandler<IScroll>
{
    void OnScroll(PointerEvent pointer);

    static void IPointerHandler<IScroll>.Call(IScroll handler, PointerEvent pointer) => handler.OnScroll(pointer);
}
