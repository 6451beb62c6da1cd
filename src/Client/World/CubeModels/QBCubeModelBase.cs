using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// A world object whose body is a cube model. The cubes belong to a prototype that other objects may share. Editing this object gives it
/// its own prototype first. All cube edits by players go through this class.
/// </summary>
public abstract class QBCubeModelBase : QBWorldObjectClient, ICubeModel, ICubeModelCollider
{
    Queue<CubeModelChangedEventArgs>? changes;
    RuntimePrototypeCubeModel prototypeCubeModel;
    bool beingEdited;

    protected QBCubeModelBase(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes) : base(data, worldObjects)
    {
        prototypeCubeModel = prototypes[(int)Data![QBPrototype.IdKey]!];
        Scale = new(prototypeCubeModel.Scale);
        prototypeCubeModel.CreateInstance(this);
        prototypeCubeModel.AddWatcher(this);
    }

    /// <summary>Raised once for each local edit, in order, when the edit becomes visible.</summary>
    public event Action<CubeModelChangedEventArgs>? Changed;

    /// <summary>Raised when chunks have new meshes, for local and remote changes. The set is only valid during the call.</summary>
    public event Action<IReadOnlySet<IntVector>>? ChunksChanged;

    public event EventHandler<EditStateEventArgs>? BeingEditedChanged;

    /// <summary>Raised when <see cref="IsHidden"/> may have changed.</summary>
    public event Action? HiddenChanged;

    /// <summary>Creates the limits for builders who reshape this model.</summary>
    public Func<IModelingConstraint> ModelingConstraintBuilder
    {
        get => field ?? (() => new ModelingDynamicBoxConstraint(this, GridPoints.CubeConstraint));
        set;
    }

    public ChunkInstances ChunkInstances { get; } = new();

    public RuntimePrototypeCubeModel PrototypeCubeModel
    {
        get => prototypeCubeModel;
        set
        {
            if (ReferenceEquals(prototypeCubeModel, value))
                return;
            prototypeCubeModel.RemoveWatcher(this);
            prototypeCubeModel = value;
            prototypeCubeModel.AddWatcher(this);
        }
    }

    public bool IsInWorld =>
        QBGameControllerBase.WOCMOrNull is not { } registry || ReferenceEquals(registry.GetWorldObjectClient(Id), this);

    /// <summary>The prototype's id; -1 until the server has assigned one.</summary>
    public int Pid => prototypeCubeModel.PrototypeId;

    public float PrototypeScale => prototypeCubeModel.Scale;

    public int CubeCount => prototypeCubeModel.CubeCount;

    public bool ContainsCubes => prototypeCubeModel.ContainsCubes;

    public MeshFilter[] MeshFilters
    {
        get
        {
            var filters = new List<MeshFilter>(ChunkInstances.Count);
            foreach (var (_, instance) in ChunkInstances)
                filters.Add(instance.Filter);
            return [.. filters];
        }
    }

    public bool BeingEdited
    {
        get => beingEdited;
        set
        {
            if (beingEdited == value)
                return;
            beingEdited = value;
            BeingEditedChanged?.Invoke(this, new(value));
        }
    }

    /// <summary>Whether it has linked enablers and all of them are off.</summary>
    public bool IsHidden { get; private set; }

    public override Vector3 WorldPivot => GetWorldBounds().Center;

    public bool ShowsFirstChunk { get; private set; }

    /// <summary>The model is invisible until culling or its parent object shows it.</summary>
    public override void Initialize()
    {
        base.Initialize();
        ShowsFirstChunk = true;
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        ShowsFirstChunk = true;
        foreach (var (_, instance) in ChunkInstances)
            instance.Renderer.Enabled = true;
    }

    public override void Destroy()
    {
        prototypeCubeModel.RemoveInstance(Id);
        base.Destroy();
        prototypeCubeModel.RemoveWatcher(this);
    }

    /// <summary>The cube in a cell; empty if there is none.</summary>
    public CubeCell this[IntVector position] => prototypeCubeModel[position];

    /// <summary>A copy of the cube in a cell, or null.</summary>
    public Cube? GetCube(IntVector position) => prototypeCubeModel.GetCube(position);

    public bool ContainsCube(IntVector position) => !this[position].IsEmpty;

    /// <summary>Converts a cell position to one within its chunk, relative to the chunk's center.</summary>
    public void CubePosToChunkPos(ref IntVector position) => prototypeCubeModel.CubePosToChunkPos(ref position);

    // Edits by the local player. They apply immediately, become visible after this frame, and are sent by HandleDelta.

    public void AddCube(IntVector position, Cube cube)
    {
        MakeUnique();
        if (prototypeCubeModel.AddCube(position, cube))
            Report(CubeAction.Added, position);
    }

    public void RemoveCube(IntVector position)
    {
        MakeUnique();
        if (prototypeCubeModel.RemoveCube(position))
            Report(CubeAction.Deleted, position);
    }

    public void SetMaterial(IntVector position, Face face, byte material)
    {
        MakeUnique();
        prototypeCubeModel.SetMaterial(position, face, material);
    }

    /// <summary>Sets the material of all faces of a cube.</summary>
    public void ReplaceCube(IntVector position, byte materialId)
    {
        MakeUnique();
        prototypeCubeModel.ReplaceCube(position, materialId);
        Report(CubeAction.FaceChanged, position);
    }

    /// <summary>Shows corners while they are dragged. Only visible locally.</summary>
    public void CornersChanged(IntVector position, Cube cube)
    {
        MakeUnique();
        prototypeCubeModel.CornersChanged(position, cube);
    }

    public void CornersChangedDone(IntVector position, Cube cube)
    {
        MakeUnique();
        prototypeCubeModel.CornersChangedDone(position, cube);
    }

    /// <summary>Moves a face back to the cell's border.</summary>
    public void UnIndentCubeFace(IntVector position, Face face, Cube? cube)
    {
        MakeUnique();
        prototypeCubeModel.UnIndentCubeFace(position, face, cube);
    }

    /// <summary>Sends the changes since the last call, or stores them until the server knows the prototype.</summary>
    public void HandleDelta() => prototypeCubeModel.HandleDelta();

    // Changes by the server and by explosions. They aren't sent.

    public virtual void AddCubeNetworkUpdate(IntVector position, CubeCell cube) =>
        prototypeCubeModel.AddCubeNetworkUpdate(position, cube, MeshGeneratePriority.Low);

    public virtual void RemoveCubeNetworkUpdate(IntVector position) =>
        prototypeCubeModel.RemoveCubeNetworkUpdate(position, MeshGeneratePriority.Low);

    /// <summary>The bounds of all cubes in object space.</summary>
    public Bounds GetBounds()
    {
        Bounds? all = null;
        foreach (var (_, instance) in ChunkInstances)
            Join(ref all, new(instance.Collider.Center, instance.Collider.Size));
        return all ?? default;
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => GetBounds();

    public Bounds GetWorldBounds()
    {
        Bounds? all = null;
        foreach (var (_, instance) in ChunkInstances)
            Join(ref all, instance.Collider.Bounds);
        return all ?? default;
    }

    public Vector3 GetWorldCenterPos() => Transform.ToWorld(GetBounds().Center);

    public override void OnObjectLinkChanged() => ObjectLinkChanged(false);

    /// <summary>An object with linked enablers is only visible while one of them is on.</summary>
    public void ObjectLinkChanged(bool visible)
    {
        IsHidden = !visible && ObjectLinkRefs.Count > 0 && !ObjectLinkRefs.Exists(link => link.IsSet);
        foreach (var (_, instance) in ChunkInstances)
            instance.SceneObject.ActiveSelf = !IsHidden;
        ChunkInstances.Changed -= HideNewChunk;
        if (IsHidden)
            ChunkInstances.Changed += HideNewChunk;
        HiddenChanged?.Invoke();
    }

    // Also called before there is a prototype, to report invalid records.
    public override string ToString() => base.ToString()
        + (prototypeCubeModel is { } prototype
            ? $" authorProfileID {prototype.AuthorProfileID} prototypeCubeModel.PrototypeId {prototype.PrototypeId}"
            : "")
        + $" can add to inventory {HasInteractionFlag(InteractionFlags.CanAddToInventory)}";

    public virtual void DirtyChunksRegeneratedHandler(IReadOnlySet<IntVector> chunksChanged)
    {
        while (changes?.TryDequeue(out var change) == true)
            Changed?.Invoke(change);
        ChunksChanged?.Invoke(chunksChanged);
    }

    void Report(CubeAction action, IntVector position) => (changes ??= new()).Enqueue(new(action, position, this));

    /// <summary>Keeps new chunks hidden when another player builds on a model that is hidden here.</summary>
    void HideNewChunk(object? sender, ChunkInstancesChanged change)
    {
        if (change.Type == ChunkInstancesChanged.ChangeType.Added)
            ChunkInstances.GetChunk(change.ChunkPos).SceneObject.ActiveSelf = false;
    }

    /// <summary>Gives this object its own prototype, so that edits don't change other objects that share it.</summary>
    void MakeUnique()
    {
        if (!prototypeCubeModel.IsShared)
            return;
        // Only visible models are edited, so this one has references to all chunks.
        prototypeCubeModel.RemoveReferenceFromAllChunks();
        QBGameControllerBase.Game.World.WorldInventory.RequestWoMakeUniquePrototype(Id);
        prototypeCubeModel.AddReferenceToAllChunks();
    }

    static void Join(ref Bounds? all, Bounds bounds)
    {
        if (all is { } joined)
            bounds.Encapsulate(joined);
        all = bounds;
    }
}

/// <summary>A cube change by the local player that is now visible.</summary>
public sealed class CubeModelChangedEventArgs(CubeAction action, IntVector pos, QBCubeModelBase sender) : EventArgs
{
    public CubeAction Action => action;

    public IntVector Pos => pos;

    public QBCubeModelBase Sender => sender;

    public override string ToString() => $"{action} {pos}";
}

/// <summary>Raised when a player starts or stops editing a cube model.</summary>
public sealed class EditStateEventArgs(bool beingEdited) : EventArgs
{
    public bool BeingEdited => beingEdited;
}
