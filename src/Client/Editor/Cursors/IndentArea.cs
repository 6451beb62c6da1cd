using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The center of the picked face. Pointing there picks the whole face, not one of its edges.</summary>
public sealed class IndentArea
{
    static readonly Vector2[] texCoords = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    readonly SceneObject sceneObject = SceneObject.Create("IndentArea");
    readonly FaceQuad quad;

    public IndentArea()
    {
        sceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        sceneObject.Add(new MeshRenderer { SharedMaterial = TemplatePool.Instance.IndentMaterial, Shadows = ShadowMode.Off });
        quad = new(sceneObject);
        sceneObject.SetActive(false);
    }

    public bool IsVisible
    {
        set => sceneObject.SetActive(value);
    }

    /// <summary>Size relative to the width of the face.</summary>
    public float Size { get; set; } = 0.5f;

    /// <summary>Whether the pointer is over it.</summary>
    public bool IsColliding
    {
        get
        {
            var (ray, at) = (EditModeObjectPicker.PointerRay, quad.Corners);
            return float.IsFinite(Triangles.Ray(ray.Origin, ray.Direction, at[0], at[3], at[2]))
                || float.IsFinite(Triangles.Ray(ray.Origin, ray.Direction, at[2], at[1], at[0]));
        }
    }

    public void UpdateIndentArea(CubePickingInfo pick, SceneObject model) => quad.Set(pick, model, Size, layer: 2, texCoords);

    public void Remove()
    {
        quad.Destroy();
        sceneObject.Destroy();
    }
}
