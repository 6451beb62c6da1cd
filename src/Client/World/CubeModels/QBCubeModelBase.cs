using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// A world object whose body is a cube model. The cubes belong to a prototype that other objects may show as well; whoever edits
/// this object gives it a prototype of its own first. Everything that players do to cubes goes through this class.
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

    /// <summary>Once for each edit of this player, in their order, when it can be seen.</summary>
    public event Action<CubeModelChangedEventArgs>? Changed;

    /// <summary>Chunks have new meshes, whoever changed them. The set is valid during the call.</summary>
    public event Action<IReadOnlySet<IntVector>>? ChunksChanged;

    public event EventHandler<EditStateEventArgs>? BeingEditedChanged;

    /// <summary>Makes the limits within which builders may reshape it.</summary>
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
        QBGameControllerBase.WOCMOrNone is not { } registry || ReferenceEquals(registry.GetWorldObjectClient(Id), this);

    /// <summary>The prototype's number; -1 while the server hasn't given it one.</summary>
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

    public override Vector3 WorldPivot => GetWorldBounds().Center;

    public bool ShowsFirstChunk { get; private set; }

    /// <summary>Nothing is seen of it until culling, or whoever contains it, switches it on.</summary>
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

    /// <summary>The cube of a cell, empty where there is none.</summary>
    public CubeCell this[IntVector position] => prototypeCubeModel[position];

    /// <summary>A copy of a cell's cube, or null.</summary>
    public Cube? GetCube(IntVector position) => prototypeCubeModel.GetCube(position);

    public bool ContainsCube(IntVector position) => !this[position].IsEmpty;

    /// <summary>Makes a cell's position one within its chunk, counted from the chunk's middle.</summary>
    public void CubePosToChunkPos(ref IntVector position) => prototypeCubeModel.CubePosToChunkPos(ref position);

    // What players do. It holds at once, can be seen after this frame, and leaves with HandleDelta.

    public void AddCube(IntVector position, Cube cube)
    {
        MakeUnique();
        if (prototypeCubeModel.AddCube(position, cube))
            Tell(CubeAction.Added, position);
    }

    public void RemoveCube(IntVector position)
    {
        MakeUnique();
        if (prototypeCubeModel.RemoveCube(position))
            Tell(CubeAction.Deleted, position);
    }

    public void SetMaterial(IntVector position, Face face, byte material)
    {
        MakeUnique();
        prototypeCubeModel.SetMaterial(position, face, material);
    }

    /// <summary>Gives all faces of a cube one material.</summary>
    public void ReplaceCube(IntVector position, byte materialId)
    {
        MakeUnique();
        prototypeCubeModel.ReplaceCube(position, materialId);
        Tell(CubeAction.FaceChanged, position);
    }

    /// <summary>Corners are being dragged: only seen here.</summary>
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

    /// <summary>Pushes a face back to the cell's border.</summary>
    public void UnIndentCubeFace(IntVector position, Face face, Cube? cube)
    {
        MakeUnique();
        prototypeCubeModel.UnIndentCubeFace(position, face, cube);
    }

    /// <summary>Sends what was changed since the last call, or keeps it until the server knows the prototype.</summary>
    public void HandleDelta() => prototypeCubeModel.HandleDelta();

    // What the server says and what explosions do: nobody is told.

    public virtual void AddCubeNetworkUpdate(IntVector position, CubeCell cube) =>
        prototypeCubeModel.AddCubeNetworkUpdate(position, cube, MeshGeneratePriority.Low);

    public virtual void RemoveCubeNetworkUpdate(IntVector position) =>
        prototypeCubeModel.RemoveCubeNetworkUpdate(position, MeshGeneratePriority.Low);

    /// <summary>The box around all cubes, in the object's own space.</summary>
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

    /// <summary>An object that enablers are linked to shows while one of them is on.</summary>
    public void ObjectLinkChanged(bool visible)
    {
        bool shown = visible || ObjectLinkRefs.Count == 0 || ObjectLinkRefs.Exists(link => link.IsSet);
        foreach (var (_, instance) in ChunkInstances)
            instance.SceneObject.ActiveSelf = shown;
        ChunkInstances.Changed -= HideNewChunk;
        if (!shown)
            ChunkInstances.Changed += HideNewChunk;
    }

    // Asked for before there is a prototype, if something is wrong with the record.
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

    void Tell(CubeAction action, IntVector position) => (changes ??= new()).Enqueue(new(action, position, this));

    /// <summary>Somebody builds on a model that is hidden here.</summary>
    void HideNewChunk(object? sender, ChunkInstancesChanged change)
    {
        if (change.Type == ChunkInstancesChanged.ChangeType.Added)
            ChunkInstances.GetChunk(change.ChunkPos).SceneObject.ActiveSelf = false;
    }

    /// <summary>Others that show the same cubes keep them.</summary>
    void MakeUnique()
    {
        if (!prototypeCubeModel.IsShared)
            return;
        // It is in sight, or nobody would edit it.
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

/// <summary>A player changed a cube here, and can see it now.</summary>
public sealed class CubeModelChangedEventArgs(CubeAction action, IntVector pos, QBCubeModelBase sender) : EventArgs
{
    public CubeAction Action => action;

    public IntVector Pos => pos;

    public QBCubeModelBase Sender => sender;

    public override string ToString() => $"{action} {pos}";
}

/// <summary>Somebody begins to reshape a cube model, or has finished.</summary>
public sealed class EditStateEventArgs(bool beingEdited) : EventArgs
{
    public bool BeingEdited => beingEdited;
}
