using Pavuro.Client.Physics;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Logic;

/// <summary>
/// The visible copy of a mover. The cube model itself moves in fixed steps, for players who stand on it. The copy follows it smoothly, like
/// the players' avatars.
/// </summary>
public sealed class MovableVisualization : Component
{
    QBCubeModelInstance cubeModel = null!;
    SceneObject clone = null!;
    SmoothPhysicsMovement movement = null!;
    readonly List<MeshFilter> meshes = [];
    bool isVisible = true, canBeVisible = true, isOutdated;

    /// <summary>Whether it is visible. False while it is out of view or switched off.</summary>
    public bool Visible
    {
        get => isVisible && canBeVisible && !cubeModel.IsHidden;
        set
        {
            canBeVisible = value;
            Show();
        }
    }

    /// <summary>The visible meshes, even if <see cref="Visible"/> hides them. Empty while out of view.</summary>
    internal IReadOnlyList<MeshFilter> MeshesInView => isVisible ? meshes : [];

    /// <summary>Call this when the mover comes into view or leaves it.</summary>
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
        model.ChunkInstances.Changed += OnChunksChanged;
        model.HiddenChanged += Show;
    }

    protected override void Update()
    {
        if (isOutdated)
            CreateMeshClone();
        movement.SmoothMove();
    }

    protected override void OnDestroy()
    {
        if (cubeModel is null)
            return;
        cubeModel.ChunkInstances.Changed -= OnChunksChanged;
        cubeModel.HiddenChanged -= Show;
    }

    /// <summary>
    /// Meshes are shared, so most edits are already visible. Only other chunks matter, also those that replace all chunks when an object
    /// that shared its cubes gets its own.
    /// </summary>
    void OnChunksChanged(object? sender, ChunkInstancesChanged change) => isOutdated = true;

    void CreateMeshClone()
    {
        isOutdated = false;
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
