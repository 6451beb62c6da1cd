namespace Pavuro.Engine;

/// <summary>A type of pointer event that components can handle.</summary>
public interface IPointerHandler<T> where T : class
{
    static abstract void Call(T handler, PointerEvent e);
}

/// <summary>A button or finger was pressed on the object, or on a descendant that doesn't handle this.</summary>
public interface IPointerDown : IPointerHandler<IPointerDown>
{
    void OnPointerDown(PointerEvent e);

    static void IPointerHandler<IPointerDown>.Call(IPointerDown handler, PointerEvent e) => handler.OnPointerDown(e);
}

/// <summary>The press that started here has ended, wherever the pointer is now. Called before click, drop and end of drag.</summary>
public interface IPointerUp : IPointerHandler<IPointerUp>
{
    void OnPointerUp(PointerEvent e);

    static void IPointerHandler<IPointerUp>.Call(IPointerUp handler, PointerEvent e) => handler.OnPointerUp(e);
}

/// <summary>The pointer was pressed and released on the same object, without dragging another one in between.</summary>
public interface IPointerClick : IPointerHandler<IPointerClick>
{
    void OnPointerClick(PointerEvent e);

    static void IPointerHandler<IPointerClick>.Call(IPointerClick handler, PointerEvent e) => handler.OnPointerClick(e);
}

/// <summary>The pointer has moved onto the object or a descendant. All ancestors are notified, too.</summary>
public interface IPointerEnter : IPointerHandler<IPointerEnter>
{
    void OnPointerEnter(PointerEvent e);

    static void IPointerHandler<IPointerEnter>.Call(IPointerEnter handler, PointerEvent e) => handler.OnPointerEnter(e);
}

/// <summary>The pointer has left the object and all its descendants.</summary>
public interface IPointerExit : IPointerHandler<IPointerExit>
{
    void OnPointerExit(PointerEvent e);

    static void IPointerHandler<IPointerExit>.Call(IPointerExit handler, PointerEvent e) => handler.OnPointerExit(e);
}

/// <summary>The pointer has started to move with the button pressed.</summary>
public interface IBeginDrag : IPointerHandler<IBeginDrag>
{
    void OnBeginDrag(PointerEvent e);

    static void IPointerHandler<IBeginDrag>.Call(IBeginDrag handler, PointerEvent e) => handler.OnBeginDrag(e);
}

/// <summary>The pointer moves with the button pressed. Only objects with this handler can be dragged.</summary>
public interface IDrag : IPointerHandler<IDrag>
{
    void OnDrag(PointerEvent e);

    static void IPointerHandler<IDrag>.Call(IDrag handler, PointerEvent e) => handler.OnDrag(e);
}

/// <summary>The button was released after a drag. Called after the drop.</summary>
public interface IEndDrag : IPointerHandler<IEndDrag>
{
    void OnEndDrag(PointerEvent e);

    static void IPointerHandler<IEndDrag>.Call(IEndDrag handler, PointerEvent e) => handler.OnEndDrag(e);
}

/// <summary>Another object was dragged here and released.</summary>
public interface IDrop : IPointerHandler<IDrop>
{
    void OnDrop(PointerEvent e);

    static void IPointerHandler<IDrop>.Call(IDrop handler, PointerEvent e) => handler.OnDrop(e);
}

/// <summary>The wheel was scrolled over the object.</summary>
public interface IScroll : IPointerHandler<IScroll>
{
    void OnScroll(PointerEvent e);

    static void IPointerHandler<IScroll>.Call(IScroll handler, PointerEvent e) => handler.OnScroll(e);
}

/// <summary>Called when the object becomes <see cref="Interface.Selected"/>.</summary>
public interface ISelect
{
    void OnSelect();
}

/// <summary>Called when the object is no longer <see cref="Interface.Selected"/>.</summary>
public interface IDeselect
{
    void OnDeselect();
}
