using Pavuro.Client.Editor;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Spare;

/// <summary>Marks a cell with the inner sides of a cube, which fades out when it isn't set again.</summary>
public sealed class CellCursorCubeMesh
{
    /// <summary>Slightly smaller than the cell, so that it is visible inside the surrounding cubes.</summary>
    const float Size = 0.99f;

    readonly Material material = TemplatePool.Instance.ModelCubeSpaceMaterial.Copy();
    readonly Mesh mesh = new();
    readonly float fadeOutTime;

    /// <param name="fadeOutTime">Seconds.</param>
    public CellCursorCubeMesh(float fadeOutTime = 0.5f)
    {
        this.fadeOutTime = fadeOutTime;
        BoxMeshes.AddCubeMesh(mesh, CubeBase.IdentityCorners, insideOut: true);
        SceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        SceneObject.Add(new MeshFilter { Mesh = mesh });
        SceneObject.Add(new MeshRenderer { SharedMaterial = material, Shadows = ShadowMode.Off });
        SceneObject.SetActive(false);
    }

    public SceneObject SceneObject { get; } = SceneObject.Create("CellCursor");

    public IntVector LocalPos { get; private set; }

    public float PrevCursorSetTime { get; private set; } = float.NegativeInfinity;

    public void SetCursorCube(IntVector cell, SceneObject model)
    {
        (LocalPos, PrevCursorSetTime) = (cell, Time.Now);
        SceneObject.Transform.SetPose(GridPoints.LocalToWorld(model, cell), model.Transform.Rotation);
        SceneObject.Transform.LocalScale = model.Transform.LocalScale * Size;
        SceneObject.SetActive(true);
        Update();
    }

    /// <summary>Call once per frame.</summary>
    public void Update()
    {
        float left = 1 - (Time.Now - PrevCursorSetTime) / fadeOutTime;
        if (left <= 0)
            SceneObject.SetActive(false);
        else
            material.Color = material.Color.WithAlpha(left);
    }

    public void Destroy()
    {
        material.Destroy();
        mesh.Destroy();
        SceneObject.Destroy();
    }
}
