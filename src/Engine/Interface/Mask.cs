namespace Pavuro.Engine;

/// <summary>Hides what reaches out of its object's rectangle. The edges stay upright, whatever the object's turn.</summary>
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
