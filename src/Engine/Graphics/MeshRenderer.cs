namespace Pavuro.Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> on the same object.</summary>
public sealed class MeshRenderer : Renderer
{
    public override Bounds Bounds =>
        Get<MeshFilter>()?.Mesh.OrNull() is { } mesh ? mesh.Bounds.Transform(Transform.LocalToWorld) : new(Transform.Position, default);

    internal override Mesh? FindMesh() => Get<MeshFilter>()?.Mesh.OrNull();
}

/// <summary>The mesh that the renderer on the same object draws.</summary>
public sealed class MeshFilter : Component
{
    [Setting] Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            Object?.Get<MeshRenderer>()?.Refresh();
        }
    }

    protected internal override void OnCreate() => Get<MeshRenderer>()?.Refresh();
}
