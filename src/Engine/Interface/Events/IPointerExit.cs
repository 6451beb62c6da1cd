namespace Pavuro.Engine;

/// <summary>The pointer left the object and all below it.</summary>
public interface IPointerExit : IPointerHandler<IPointerExit>
{
    void OnPointerExit(PointerEvent e);

    static void IPointerHandler<IPointerExit>.Call(IPointerExit handler, PointerEvent e) => handler.OnPointerExit(e);
}
