using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// A colored box around an object that isn't selected. It appears and disappears without fading, and doesn't affect selection boxes.
/// </summary>
sealed class BoxHighlight(Color color)
{
    internal static readonly Color Hovered = "#FFFFFF38", Chosen = "#FFB22460", Doomed = "#E5484D90";

    /// <summary>Slightly larger than the object, and different from selection boxes, to avoid z-fighting.</summary>
    const float Scale = 1.003f, LineWidth = 0.01f;

    /// <summary>Radius in meters. Boxes around larger objects are more transparent, because they would cover half of the screen.</summary>
    const float FullRadius = 8;

    const float MinStrength = 0.2f;

    SceneObject? box;
    int shown = -1;

    /// <summary>Shows the box around this object only; null for none.</summary>
    internal void Show(QBWorldObjectClient? wo)
    {
        if (shown == (wo?.Id ?? -1) && (wo is null || box.OrNull() is not null))
            return;
        Hide();
        if (wo is null || wo.SceneObject == null)
            return;
        shown = wo.Id;
        var (middle, corners) = wo.GetSelectionBox();
        float strength = color == Hovered ? Math.Clamp(FullRadius / wo.ComputeObjectRadius(), MinStrength, 1) : 1;
        var mesh = new Mesh();
        BoxMeshes.AddCubeMesh(mesh, corners);
        BoxMeshes.AddCubeMeshCubeLines(mesh, corners, LineWidth);
        box = wo.CreateBox(nameof(BoxHighlight), Scale);
        box.Transform.LocalPosition = middle;
        box.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        box.Add(new MeshFilter { Mesh = mesh });
        box.Add(new MeshRenderer
        {
            SharedMaterial = new("UnlitFade") { Color = color.WithAlpha(color.A * strength) }, Shadows = ShadowMode.Off,
        });
    }

    void Hide()
    {
        shown = -1;
        if (box.OrNull() is not { } gone)
            return;
        gone.Get<MeshFilter>()!.Mesh.OrNull()?.Destroy();
        gone.Get<MeshRenderer>()!.SharedMaterial.OrNull()?.Destroy();
        gone.Destroy();
        box = null;
    }
}
