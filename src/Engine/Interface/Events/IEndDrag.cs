namespace Pavuro.Engine;

/// <summary>The button was released after a drag; comes after the drop.</summary>
public interface IEndDrag : IPointerHandler<IEndDrag>
{
    void OnEndDrag(PointerEvent e);

    static void IPointerHandler<IEndDrag>.Call(IEndDrag handler, PointerEvent e) => handler.OnEndDrag(e);
}
