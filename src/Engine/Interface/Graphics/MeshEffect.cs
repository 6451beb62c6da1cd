namespace Pavuro.Engine;

/// <summary>
/// Changes the corners of the graphic on the same object each time they are made. Effects work in the order of the components.
/// </summary>
public abstract class MeshEffect : Component
{
    protected internal abstract void Modify(Shape shape);

    protected internal override void OnEnable() => Redraw();

    protected internal override void OnDisable() => Redraw();

    /// <summary>After a change of the effect's settings.</summary>
    protected void Redraw()
    {
        if (Object is { } owner)
            owner.rect?.graphic?.Rebuild();
    }
}
