namespace Pavuro.Engine;

/// <summary>The pointer came over the object or something below it. Every object on the way up is told.</summary>
public interface IPointerEnter : IPointerHandler<IPointerEnter>
{
    void OnPointerEnter(PointerEvent e);

    static void IPointerHandler<IPointerEnter>.Call(IPointerEnter handler, PointerEvent e) => handler.OnPointerEnter(e);
}
