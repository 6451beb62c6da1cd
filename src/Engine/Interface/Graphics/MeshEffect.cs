namespace Pavuro.Engine;

/// <summary>
/// Changes the vertices of the graphic on the same object whenever they are created. Effects are applied in the order of the components.
/// </summary>
public abstract class MeshEffect : Component
{
    protected internal abstract void Modify(Shape shape);

    protected internal override void OnEnable() => Redraw();

    protected internal override void OnDisable() => Redraw();

    /// <summary>Must be called after a change of the effect's settings.</summary>
    protected void Redraw()
    {
        if (Object is { } owner)
            owner.rect?.graphic?.Rebuild();
    }
}
