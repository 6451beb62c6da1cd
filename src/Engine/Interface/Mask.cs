namespace Pavuro.Engine;

/// <summary>
/// Hides everything outside its object's rectangle. The edges stay horizontal and vertical even if the object is rotated.
/// </summary>
public sealed class Mask : Component
{
    protected internal override void OnEnable()
    {
        Rect.mask = this;
        Interface.Redraw();
    }

    protected internal override void OnDisable()
    {
        Rect.mask = null;
        Interface.Redraw();
    }
}
