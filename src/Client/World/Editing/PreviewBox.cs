using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The outline around an object that a player has placed as a preview, without buying it.</summary>
public sealed class PreviewBox : Component
{
    const float LineWidth = 0.2f;

    Mesh? mesh;

    /// <param name="corners">In the space of the box.</param>
    public void Show(Material material, Vector3[] corners)
    {
        Object.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        Object.GetOrAdd<MeshRenderer>().SharedMaterial = material;
        mesh.OrNull()?.Destroy();
        mesh = new();
        BoxMeshes.AddCubeMeshCubeLines(mesh, corners, LineWidth);
        Object.GetOrAdd<MeshFilter>().Mesh = mesh;
    }

    public void DestroyBox() => Object.Destroy();

    protected override void OnDestroy() => mesh.OrNull()?.Destroy();
}
