namespace Pavuro.Engine;

/// <summary>Draws a mesh that is deformed by its bones, which are ordinary scene objects.</summary>
public sealed class SkinnedRenderer : Renderer
{
    [Setting] Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            Refresh();
        }
    }

    /// <summary>In the order of the mesh's <see cref="Engine.Mesh.BindPoses"/>.</summary>
    public SceneObject[] Bones { get; set; } = [];

    /// <summary>The box of the undeformed mesh, slightly enlarged because limbs may extend beyond it.</summary>
    public override Bounds Bounds
    {
        get
        {
            if (mesh.OrNull() is not { } current)
                return new(Transform.Position, default);
            var bounds = current.Bounds;
            bounds.Extents *= 1.4f;
            return bounds.Transform(Transform.LocalToWorld);
        }
    }

    internal override Mesh? FindMesh() => mesh.OrNull();
}
