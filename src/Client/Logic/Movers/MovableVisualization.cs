using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// What players see of a mover. The cube model itself goes in fixed steps, for who stands on it; this follows it smoothly, as the
/// players' own figures do.
/// </summary>
public sealed class MovableVisualization : Component
{
    QBCubeModelInstance cubeModel = null!;
    SceneObject clone = null!;
    SmoothPhysicsMovement movement = null!;
    readonly List<MeshFilter> meshes = [];
    bool isVisible = true, canBeVisible = true;

    /// <summary>Whether it is to be seen. Out of sight it isn't drawn all the same.</summary>
    public bool Visible
    {
        get => isVisible && canBeVisible;
        set
        {
            canBeVisible = value;
            Show();
        }
    }

    /// <summary>Where it is, also while it isn't to be seen. Empty out of sight.</summary>
    internal IReadOnlyList<MeshFilter> MeshesInView => isVisible ? meshes : [];

    /// <summary>It has come into view, or left it.</summary>
    public void ChangeLOD(bool visible)
    {
        if (isVisible == visible)
            return;
        isVisible = visible;
        Show();
    }

    public void Init(QBCubeModelInstance model)
    {
        cubeModel = model;
        var place = model.Transform;
        clone = SceneObject.Create(model.SceneObject.Name + " clone", model.SceneObject.Parent);
        clone.Transform.LocalScale = place.LocalScale;
        clone.Transform.SetPose(place.Position, place.Rotation);
        movement = clone.Add(new SmoothPhysicsMovement());
        movement.Init(place, null, null);
        CreateMeshClone();
        model.ChunksChanged += OnChunksChanged;
    }

    protected override void Update() => movement.SmoothMove();

    protected override void OnDestroy()
    {
        if (cubeModel is not null)
            cubeModel.ChunksChanged -= OnChunksChanged;
    }

    /// <summary>Meshes are shared and show an edit by themselves; only chunks may come and go.</summary>
    void OnChunksChanged(IReadOnlySet<IntVector> chunks)
    {
        if (clone.GetAllBelow<MeshRenderer>(includeInactive: true).Count != cubeModel.ChunkInstances.Count)
            CreateMeshClone();
    }

    void CreateMeshClone()
    {
        foreach (var old in clone.Children.ToArray())
            old.Destroy();
        var shape = cubeModel.PrototypeCubeModel.GetMesh();
        shape.SetParent(clone, keepWorldPose: false);
        meshes.Clear();
        shape.CollectBelow(meshes, includeInactive: true);
        Show();
    }

    void Show()
    {
        foreach (var renderer in clone.GetAllBelow<MeshRenderer>())
            renderer.Enabled = Visible;
    }
}
