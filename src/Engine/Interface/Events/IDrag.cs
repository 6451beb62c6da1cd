namespace Pavuro.Engine;

/// <summary>The pointer moves with the button down. Only objects with this handler can be dragged at all.</summary>
public interface IDrag : IPointerHandler<IDrag>
{
    void OnDrag(PointerEvent e);

    static void IPointerHandler<IDrag>.Call(IDrag handler, PointerEvent e) => handler.OnDrag(e);
}
