namespace Pavuro.Engine;

/// <summary>What went down here was released, wherever the pointer is now. Comes before click, drop and end of drag.</summary>
public interface IPointerUp : IPointerHandler<IPointerUp>
{
    void OnPointerUp(PointerEvent e);

    static void IPointerHandler<IPointerUp>.Call(IPointerUp handler, PointerEvent e) => handler.OnPointerUp(e);
}
