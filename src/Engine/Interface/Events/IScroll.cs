namespace Pavuro.Engine;

/// <summary>The wheel turned over the object.</summary>
public interface IScroll : IPointerHandler<IScroll>
{
    void OnScroll(PointerEvent e);

    static void IPointerHandler<IScroll>.Call(IScroll handler, PointerEvent e) => handler.OnScroll(e);
}
