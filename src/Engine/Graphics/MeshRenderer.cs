namespace Pavuro.Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> beside it.</summary>
public sealed class MeshRenderer : Renderer
{
    public override Bounds Bounds =>
        Get<MeshFilter>()?.Mesh is { } mesh ? mesh.Bounds.Transform(Transform.LocalToWorld) : new(Transform.Position, default);
}
