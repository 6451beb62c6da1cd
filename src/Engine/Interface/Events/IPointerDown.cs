namespace Pavuro.Engine;

/// <summary>A button or finger went down on the object, or below it where nobody handles that.</summary>
public interface IPointerDown : IPointerHandler<IPointerDown>
{
    void OnPointerDown(PointerEvent e);

    static void IPointerHandler<IPointerDown>.Call(IPointerDown handler, PointerEvent e) => handler.OnPointerDown(e);
}
