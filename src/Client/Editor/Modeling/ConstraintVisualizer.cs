/*
 * Keeps a box mesh in step with a model's box constraint. Create makes the scene object and calls
 * Init, which subscribes Draw to BoxChanged. Each change then rebuilds the same mesh until
 * OnDestroy unsubscribes.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Shows the maximum size of a model as a box around it, visible from the inside.</summary>
public sealed class ConstraintVisualizer : Component
{
    const float LineWidth = 0.06f;

    readonly Mesh mesh = new();
    ModelingBoxConstraint? box;

    /// <summary>Returns null if there is no limit.</summary>
    public static ConstraintVisualizer? Create(QBCubeModelBase model, IModelingConstraint? constraint)
    {
        // A constraint of another type also gives null, not just a missing one.
        if (constraint is not ModelingBoxConstraint box)
            return null;
        var place = SceneObject.Create("ConstrainVisualizer", model.SceneObject);
        place.Layer = LayerUtil.GetLayerNumber(LayerFlags.UIItems);
        var visualizer = place.Add<ConstraintVisualizer>();
        visualizer.Init(box);
        return visualizer;
    }

    protected override void OnDestroy()
    {
        // Without this, a later change would still call Draw, on a destroyed mesh.
        box?.BoxChanged -= Draw;
        mesh.Destroy();
    }

    void Init(ModelingBoxConstraint constraint)
    {
        box = constraint;
        box.BoxChanged += Draw;
        // The event reports only later changes, so the first box is drawn by hand.
        Draw(box, new(box.Center, box.MinCorner, box.MaxCorner));
        Object.Add(new MeshFilter { Mesh = mesh });
        Object.Add(new MeshRenderer { SharedMaterial = TemplatePool.Instance.ModelConstraintsMaterial, Shadows = ShadowMode.Off });
    }

    void Draw(object? sender, ConstraintBoxChangedEventArgs change)
    {
        // Corners are cell positions, so half a cell more on each side encloses whole cells: 0 to
        // 9 becomes -0.5 to 9.5.
        var (min, max) = (change.MinCorner.ToVector3() - new Vector3(0.5f), change.MaxCorner.ToVector3() + new Vector3(0.5f));
        // A dynamic box is built around the origin, size 4 giving -2 to 2, and the object is moved
        // instead.
        if (box is ModelingDynamicBoxConstraint moving)
        {
            Transform.Position = change.Center;
            (min, max) = (moving.Size.ToVector3() / -2, moving.Size.ToVector3() / 2);
        }
        mesh.Clear();
        var corners = BoxMeshes.GetCorners(min, max);
        BoxMeshes.AddCubeMesh(mesh, corners, insideOut: true);
        BoxMeshes.AddCubeMeshCubeLines(mesh, corners, LineWidth);
    }
}
