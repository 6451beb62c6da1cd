namespace Pavuro.Engine;

/// <summary>The pointer began to move with the button down.</summary>
public interface IBeginDrag : IPointerHandler<IBeginDrag>
{
    void OnBeginDrag(PointerEvent e);

    static void IPointerHandler<IBeginDrag>.Call(IBeginDrag handler, PointerEvent e) => handler.OnBeginDrag(e);
}
