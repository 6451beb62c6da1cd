namespace Pavuro.Engine;

/// <summary>Pressed and released on the same object, without dragging another one in between.</summary>
public interface IPointerClick : IPointerHandler<IPointerClick>
{
    void OnPointerClick(PointerEvent e);

    static void IPointerHandler<IPointerClick>.Call(IPointerClick handler, PointerEvent e) => handler.OnPointerClick(e);
}
