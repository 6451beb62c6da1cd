using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The room within which a model may grow, as a box that is seen from inside. It hangs on the model.</summary>
public sealed class ConstraintVisualizer : Component
{
    const float LineWidth = 0.06f;

    readonly Mesh mesh = new();
    ModelingDynamicBoxConstraint? moving;

    /// <summary>Null where anything may be built.</summary>
    public static ConstraintVisualizer? Create(QBCubeModelBase model, IModelingConstraint? constraint)
    {
        if (constraint is null)
            return null;
        var place = SceneObject.Create("ConstrainVisualizer", model.SceneObject);
        place.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        var box = place.Add<ConstraintVisualizer>();
        box.Show(constraint);
        return box;
    }

    protected override void OnDestroy()
    {
        moving?.BoxChanged -= OnBoxChanged;
        mesh.Destroy();
    }

    void Show(IModelingConstraint constraint)
    {
        var (min, max) = constraint switch
        {
            ModelingBoxCountConstraint box => (box.MinCorner.ToVector3() - new Vector3(0.5f), box.MaxCorner.ToVector3() + new Vector3(0.5f)),
            ModelingDynamicBoxConstraint box => (box.Size.ToVector3() / -2, box.Size.ToVector3() / 2),
            _ => default,
        };
        moving = constraint as ModelingDynamicBoxConstraint;
        moving?.BoxChanged += OnBoxChanged;
        OnBoxChanged(null, EventArgs.Empty);
        var corners = SharedCubeFunctions.GetCorners(min, max);
        SharedCubeFunctions.AddCubeMesh(mesh, corners, insideOut: true);
        SharedCubeFunctions.AddCubeMeshCubeLines(mesh, corners, LineWidth);
        Object.Add(new MeshFilter { Mesh = mesh });
        Object.Add(new MeshRenderer { SharedMaterial = TemplatePool.Instance.ModelConstraintsMaterial, Shadows = ShadowMode.Off });
    }

    void OnBoxChanged(object? sender, EventArgs e)
    {
        if (moving is not null)
            Transform.Position = moving.Center;
    }
}
