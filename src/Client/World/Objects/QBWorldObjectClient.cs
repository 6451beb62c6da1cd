using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// A world object as the client shows it: the shared record and a scene object that stores its position. Each kind of object derives from
/// this class or from <see cref="QBGroup"/>.
/// </summary>
public abstract partial class QBWorldObjectClient : QBWorldObject
{
    InteractionDataHandlerBase? interactionDataHandlerBase;
    HashSet<int>? idsBelow;
    bool selected;
    bool initializedFromInventory;

    public event EventHandler<PositionChangedEventArgs>? PositionChanged;

    public event EventHandler<RotationChangedEventArgs>? RotationChanged;

    public event EventHandler<ScaleChangedEventArgs>? ScaleChanged;

    public event EventHandler<SelectedEventArgs>? SelectedChanged;

    /// <summary>The object in the scene. It is destroyed with the world object.</summary>
    public SceneObject SceneObject { get; }

    public Transform Transform => SceneObject.Transform;

    /// <summary>Unique among all scene objects of this run.</summary>
    public int SceneObjectID => SceneObject.Id;

    /// <summary>Null if the template has none.</summary>
    public Collider? Collider { get; protected set; }

    /// <summary>The parts of the template.</summary>
    public ObjectTemplate? Component { get; }

    /// <summary>The group that contains it; null for the world's root.</summary>
    public QBGroup? Group { get; internal set; }

    /// <summary>The values that change during play.</summary>
    public QBRuntimeDataVariables RuntimeDataVariables { get; }

    /// <summary>Allowed interactions while editing and playing. Never sent: each kind sets its own.</summary>
    public InteractionFlags InteractionFlags { get; set; }

    /// <summary>The layers that preview cameras render, for example in the shop.</summary>
    public LayerFlags PreviewLayerMask { get; protected set; } = LayerFlags.Default;

    public PlayInteractionType PlayInteractionType { get; set; }

    /// <summary>Handles hits on this object; null if the scene object has no handler.</summary>
    public InteractionDataHandlerBase? InteractionDataHandlerBase =>
        interactionDataHandlerBase == null ? interactionDataHandlerBase = SceneObject.Get<InteractionDataHandlerBase>()
            : interactionDataHandlerBase;

    /// <summary>Selects the help text and the settings for this object.</summary>
    public virtual QBWorldObjectDocumentationType DocumentationType => Kind.Documentation;

    /// <summary>Whether it is in a vehicle or similar, which reports the position of both.</summary>
    public virtual bool IsCarried => false;

    /// <summary>
    /// The server time in ms at which the server last placed it. Movements from before that are outdated. Null if it hasn't been placed since
    /// the local player joined.
    /// </summary>
    public int? PlacedAt { get; set; }

    /// <summary>Null unless the local builder is moving the object.</summary>
    public PendingMove? PendingMove { get; set; }

    public bool HasInteractionFlag(InteractionFlags flags) => (InteractionFlags & flags) == flags;

    /// <summary>Called when all objects that it depends on have been built.</summary>
    public virtual void Initialize()
    {
        QBGameControllerBase.GameOrNull?.Find<LogicObjectManager>()?.Add(this);
        if (PreviewOwnerProfileId == 0)
            return;
        AddPreviewBox();
        InteractionFlags |= InteractionFlags.IsPreview;
    }

    /// <summary>Replaces <see cref="Initialize"/> for an object that is only shown and isn't part of the world.</summary>
    public void InventoryInitialize()
    {
        initializedFromInventory = true;
        InitializeInventory();
    }

    public virtual void InitializeInventory()
    {
    }

    public virtual void PlayModeInitialize()
    {
    }

    /// <summary>
    /// Shows everything that players can see of the object, at any distance and without connectors, while the action runs.
    /// </summary>
    public virtual void ShowWhole(Action look)
    {
        HideConnectors();
        foreach (var part in SceneObject.GetAllBelow<GreyOutObjectScript>(includeInactive: true))
        {
            var lookOn = look;
            look = () => part.ShowWhole(lookOn);
        }
        look();
        ShowConnectors();
    }

    /// <summary>Call this when the player has bought the object after previewing it.</summary>
    public virtual void SetWorldObjectToPurchased()
    {
        PreviewOwnerProfileId = 0;
        InteractionFlags &= ~InteractionFlags.IsPreview;
        RemovePreviewBox();
    }

    /// <summary>Starts sending the position and values of the object, if it belongs to the local player.</summary>
    public void SetNetworkObject(bool local)
    {
        if (!local || !ReportsTransform)
            return;
        var game = QBGameControllerBase.Game;
        // Seats end and restart only the position reports.
        if (!game.RuntimeVariableNetworkManager.ContainsRuntimeVariables(Id))
            game.RuntimeVariableNetworkManager.AddRuntimeDataVariables(Id);
        if (game.TransformNetworkManager.GetNetworkObject(Id) is not null)
        {
            Log.Warning(
                "Problem: network reporter is added automatically by avatar constructor as well as in clone. What is the expected behaviour? ");
            return;
        }
        game.TransformNetworkManager.AddReporter(Id, new(this));
    }

    /// <summary>Ends <see cref="SetNetworkObject"/>. Pending changes are still sent.</summary>
    public void RemoveNetworkObject()
    {
        var game = QBGameControllerBase.Game;
        game.TransformNetworkManager.RemoveNetworkObject(Id);
        if (!game.RuntimeVariableNetworkManager.ContainsRuntimeVariables(Id))
            return;
        game.RuntimeVariableNetworkManager.SendRuntimeData(this, immediateSend: true);
        game.RuntimeVariableNetworkManager.RemoveRuntimeDataVariables(Id);
    }

    /// <summary>Removes the object from the scene. Only the registry calls this; <see cref="Delete"/> is for players.</summary>
    public virtual void Destroy()
    {
        SceneObject.OrNull()?.Destroy();
        if (!initializedFromInventory && QBGameControllerBase.GameOrNull?.RuntimeVariableNetworkManager is { } values
            && values.ContainsRuntimeVariables(Id))
            values.RemoveRuntimeDataVariables(Id);
    }

    /// <summary>Destroys a tree that isn't in a registry, the deepest objects first.</summary>
    public static void DestroyRecursive(QBWorldObjectClient wo)
    {
        if (wo is QBGroup group)
            foreach (var child in group.Children)
                DestroyRecursive(child);
        wo.Destroy();
    }

    /// <summary>
    /// Requests that the server removes the object, and hides it until the response arrives. A kind may reject this and set
    /// <paramref name="errorText"/>.
    /// </summary>
    public virtual bool Delete(QBWorldObjectClientManager registry, ref string errorText)
    {
        SceneObject.ActiveSelf = false;
        registry.UnregisterWorldObject(Id);
        return true;
    }

    /// <summary>Calls back for this object and everything below it, groups before their members.</summary>
    public virtual void TraverseRecursiveTail(Action<QBWorldObjectClient> callback) => callback(this);

    /// <summary>The ids of this object and everything below it. The set is shared and must not be changed.</summary>
    public HashSet<int> WorldIDsRecursive()
    {
        if (idsBelow is null)
        {
            idsBelow = [];
            TraverseRecursiveTail(wo => idsBelow.Add(wo.Id));
        }
        return idsBelow;
    }

    /// <summary>Call this when objects have been added or removed below. Callers that hold the old set aren't affected.</summary>
    protected void ForgetIdsBelow()
    {
        for (var above = this; above is not null; above = above.Group)
            above.idsBelow = null;
    }

    /// <summary>Creates a copy in a group and registers it. The bookkeeping assigns its id.</summary>
    public virtual QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var record = cloneBookkeeping.Copy(this, ownerActorNumber, cloneGroupId);
        var settings = (DataDictionary)record[(byte)WorldObjectDataParameters.Data]!;
        foreach (var (name, value) in savedSettings ?? [])
            if (value is null)
                settings.Remove(name);
            else
                settings[name] = value;
        if (savedSettings is { Count: > 0 } && InputSignalReceiver != null)
            record[(byte)WorldObjectDataParameters.RuntimeData] = HashtableFunctions.DeepCopyHashTable(savedValues!);
        var copy = QBWorldObjectClientManagerNetwork.Build(record, worldObjects, prototypes)
            ?? throw new InvalidOperationException($"{this} can't be copied.");
        QBGameControllerBase.WOCM.AddToWorldObjects(copy);
        return copy;
    }

    /// <summary>
    /// Whether this is an unmodified copy of an object in a package. If so, also returns the player who added it to the world.
    /// </summary>
    public virtual bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID) => false;

    /// <summary>Counts the cubes that another object has in common with this one.</summary>
    public virtual void Compare(QBWorldObjectClient wo, bool visibleCubesOnly, ref int matchingCubeCount, ref int investigatedCubeCount)
    {
    }

    public override string ToString() => $"{GetType().Name} id {Id} group id {GroupId} item id {ItemId}";

    /// <summary>False for terrains, which never move.</summary>
    protected virtual bool ReportsTransform => true;
}

/// <param name="NewPos">In world space.</param>
public readonly record struct PositionChangedEventArgs(Vector3 NewPos);

/// <param name="NewRotation">In world space.</param>
public readonly record struct RotationChangedEventArgs(Quaternion NewRotation);

/// <param name="NewScale">Within the group.</param>
public readonly record struct ScaleChangedEventArgs(Vector3 NewScale);

/// <summary>How a world object handles hits during play.</summary>
public enum PlayInteractionType
{
    /// <summary>Stops shots without any effect.</summary>
    Solid = 0,
    HandlesHits = 1,
    ParentHandlesHits = 2,
    ExcludeFromInteraction = 3,
}
