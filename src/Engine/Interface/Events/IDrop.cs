namespace Pavuro.Engine;

/// <summary>Something was dragged here and released.</summary>
public interface IDrop : IPointerHandler<IDrop>
{
    void OnDrop(PointerEvent e);

    static void IPointerHandler<IDrop>.Call(IDrop handler, PointerEvent e) => handler.OnDrop(e);
}
