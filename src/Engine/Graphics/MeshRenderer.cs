namespace Pavuro.Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> beside it.</summary>
public sealed class MeshRenderer : Renderer
{
    public override Bounds Bounds =>
        Get<MeshFilter>()?.Mesh.OrNone() is { } mesh ? mesh.Bounds.Transform(Transform.LocalToWorld) : new(Transform.Position, default);

    internal override Mesh? FindMesh() => Get<MeshFilter>()?.Mesh.OrNone();
}
