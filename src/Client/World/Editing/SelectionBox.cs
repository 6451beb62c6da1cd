using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// The translucent box around a selected object. It fades in and out. Selecting the object again during the fade-out shows the box again.
/// </summary>
public sealed class SelectionBox : Component
{
    const float LineWidth = 0.01f;

    MeshRenderer? renderer;
    Mesh? mesh;
    Color? tint;
    float fullAlpha, alpha;

    // Change per second, as a fraction of the full opacity.
    float speed;

    /// <param name="corners">In the space of the box.</param>
    public void FadeIn(float seconds, Material material, Vector3[] corners)
    {
        speed = 1 / seconds;
        Object.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        renderer = renderer.OrNull() ?? Object.Add(new MeshRenderer { Shadows = ShadowMode.Off });
        renderer.SharedMaterial.OrNull()?.Destroy();
        renderer.SharedMaterial = material.Copy();
        fullAlpha = material.Color.A;
        Show();

        mesh.OrNull()?.Destroy();
        mesh = new();
        BoxMeshes.AddCubeMesh(mesh, corners);
        BoxMeshes.AddCubeMeshCubeLines(mesh, corners, LineWidth);
        Object.GetOrAdd<MeshFilter>().Mesh = mesh;
    }

    /// <summary>Replaces the color of the material from now on.</summary>
    public void Tint(Color color)
    {
        tint = color;
        Show();
    }

    public void FadeOutDestroy(float seconds)
    {
        speed = -1 / seconds;
        // The fade wouldn't be visible, and the box would reappear with its object.
        if (!Object.IsActive)
            Object.Destroy();
    }

    protected override void Update()
    {
        float target = speed < 0 ? 0 : fullAlpha;
        if (alpha != target)
        {
            alpha = Math.Clamp(alpha + speed * fullAlpha * Time.Delta, 0, fullAlpha);
            Show();
        }
        else if (speed < 0)
        {
            Object.Destroy();
        }
    }

    protected override void OnDestroy()
    {
        renderer.OrNull()?.SharedMaterial.OrNull()?.Destroy();
        mesh.OrNull()?.Destroy();
    }

    void Show()
    {
        var material = renderer!.SharedMaterial!;
        material.Color = (tint ?? material.Color).WithAlpha(alpha);
    }
}
