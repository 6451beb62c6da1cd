using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>
/// An object of the world as the client shows it: the shared record, tied to a scene object that keeps its place. Each kind of
/// object derives from this class or from <see cref="QBGroup"/> and overrides what it does differently.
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

    /// <summary>Its node in the scene. Goes with the object.</summary>
    public SceneObject SceneObject { get; }

    public Transform Transform => SceneObject.Transform;

    /// <summary>Unique among all scene objects of this run.</summary>
    public int SceneObjectID => SceneObject.Id;

    /// <summary>Null for a kind whose template has none.</summary>
    public Collider? Collider { get; protected set; }

    /// <summary>What the template says about its parts.</summary>
    public ObjectTemplate? Component { get; }

    /// <summary>The group that contains it; null for the world's root.</summary>
    public QBGroup? Group { get; internal set; }

    /// <summary>The values that change during play.</summary>
    public QBRuntimeDataVariables RuntimeDataVariables { get; }

    /// <summary>What editing and play may do with it. Never sent: each kind sets its own.</summary>
    public InteractionFlags InteractionFlags { get; set; }

    /// <summary>The layers that show the object when it is only looked at, in the shop for example.</summary>
    public LayerFlags PreviewLayerMask { get; protected set; } = LayerFlags.Default;

    /// <summary>How it takes hits.</summary>
    public PlayInteractionType PlayInteractionType { get; set; }

    /// <summary>Who takes hits on this object's behalf, if the scene object has one.</summary>
    public InteractionDataHandlerBase? InteractionDataHandlerBase =>
        interactionDataHandlerBase == null ? interactionDataHandlerBase = SceneObject.Get<InteractionDataHandlerBase>()
            : interactionDataHandlerBase;

    /// <summary>Which help text and which settings belong to it.</summary>
    public virtual QBWorldObjectDocumentationType DocumentationType => Kind.Documentation;

    /// <summary>It sits in something that tells where both are.</summary>
    public virtual bool IsCarried => false;

    public bool HasInteractionFlag(InteractionFlags flags) => (InteractionFlags & flags) == flags;

    /// <summary>All objects that have to be there have been built: the object may look around.</summary>
    public virtual void Initialize()
    {
        QBGameControllerBase.GameOrNone?.Find<LogicObjectManager>()?.Add(this);
        if (PreviewOwnerProfileId == 0)
            return;
        AddPreviewBox();
        InteractionFlags |= InteractionFlags.IsPreview;
    }

    /// <summary>In place of <see cref="Initialize"/> for an object that is only shown and no part of the world.</summary>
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

    /// <summary>As long as somebody looks, all that players see of it is there, wherever it is, and nothing else.</summary>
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

    /// <summary>The player who tried it out has bought it.</summary>
    public virtual void SetWorldObjectToPurchased()
    {
        PreviewOwnerProfileId = 0;
        InteractionFlags &= ~InteractionFlags.IsPreview;
        RemovePreviewBox();
    }

    /// <summary>Tells the server from now on where the object is and how its values change, if it is this player's.</summary>
    public void SetNetworkObject(bool local)
    {
        if (!local || !ReportsTransform)
            return;
        var game = QBGameControllerBase.Game;
        if (game.TransformNetworkManager.GetNetworkObject(Id) is not null)
        {
            Log.Warning(
                "Problem: network reporter is added automatically by avatar constructor as well as in clone. What is the expected behaviour? ");
            return;
        }
        game.TransformNetworkManager.AddReporter(Id, new(this));
        game.RuntimeVariableNetworkManager.AddRuntimeDataVariables(Id);
    }

    /// <summary>Ends what <see cref="SetNetworkObject"/> began. What has changed until now is still told.</summary>
    public void RemoveNetworkObject()
    {
        var game = QBGameControllerBase.Game;
        game.TransformNetworkManager.RemoveNetworkObject(Id);
        if (!game.RuntimeVariableNetworkManager.ContainsRuntimeVariables(Id))
            return;
        game.RuntimeVariableNetworkManager.SendRuntimeData(this, immediateSend: true);
        game.RuntimeVariableNetworkManager.RemoveRuntimeDataVariables(Id);
    }

    /// <summary>The object leaves the scene. The registry calls this; players ask with <see cref="Delete"/>.</summary>
    public virtual void Destroy()
    {
        SceneObject.OrNone()?.Destroy();
        if (!initializedFromInventory && QBGameControllerBase.GameOrNone?.RuntimeVariableNetworkManager is { } values
            && values.ContainsRuntimeVariables(Id))
            values.RemoveRuntimeDataVariables(Id);
    }

    /// <summary>Destroys a tree that no registry holds, the deepest objects first.</summary>
    public static void DestroyRecursive(QBWorldObjectClient wo)
    {
        if (wo is QBGroup group)
            foreach (var child in group.Children)
                DestroyRecursive(child);
        wo.Destroy();
    }

    /// <summary>
    /// Asks the server to remove the object, and hides it until the answer comes. A kind may refuse, and says why in
    /// <paramref name="errorText"/>.
    /// </summary>
    public virtual bool Delete(QBWorldObjectClientManager registry, ref string errorText)
    {
        SceneObject.ActiveSelf = false;
        registry.UnregisterWorldObject(Id);
        return true;
    }

    /// <summary>Calls back with this object and everything below it, groups before their members.</summary>
    public virtual void TraverseRecursiveTail(Action<QBWorldObjectClient> callback) => callback(this);

    /// <summary>The ids of this object and everything below it. The set is shared: for looking things up only.</summary>
    public HashSet<int> WorldIDsRecursive()
    {
        if (idsBelow is null)
        {
            idsBelow = [];
            TraverseRecursiveTail(wo => idsBelow.Add(wo.Id));
        }
        return idsBelow;
    }

    /// <summary>Something has come or gone below it. Whoever holds the old ids keeps them.</summary>
    protected void ForgetIdsBelow()
    {
        for (var above = this; above is not null; above = above.Group)
            above.idsBelow = null;
    }

    /// <summary>Builds a copy into a group and registers it; its number comes from the bookkeeping.</summary>
    public virtual QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = QBWorldObjectClientManagerNetwork.Build(cloneBookkeeping.Copy(this, ownerActorNumber, cloneGroupId),
            worldObjects, prototypes)
            ?? throw new InvalidOperationException($"{this} can't be copied.");
        QBGameControllerBase.WOCM.AddToWorldObjects(copy);
        return copy;
    }

    /// <summary>Whether this is an untouched copy of an object of a package; then also who brought it into the world.</summary>
    public virtual bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID) => false;

    /// <summary>Counts how many of its cubes another object has as well.</summary>
    public virtual void Compare(QBWorldObjectClient wo, bool visibleCubesOnly, ref int matchingCubeCount, ref int investigatedCubeCount)
    {
    }

    public override string ToString() => $"{GetType().Name} id {Id} group id {GroupId} item id {ItemId}";

    /// <summary>Terrains never move.</summary>
    protected virtual bool ReportsTransform => true;
}

/// <param name="NewPos">In the world.</param>
public readonly record struct PositionChangedEventArgs(Vector3 NewPos);

/// <param name="NewRotation">In the world.</param>
public readonly record struct RotationChangedEventArgs(Quaternion NewRotation);

/// <param name="NewScale">Within the group.</param>
public readonly record struct ScaleChangedEventArgs(Vector3 NewScale);

/// <summary>How a world object takes hits in play.</summary>
public enum PlayInteractionType
{
    /// <summary>Stops shots, and nothing happens to it.</summary>
    Solid = 0,
    HandlesHits = 1,
    ParentHandlesHits = 2,
    ExcludeFromInteraction = 3,
}
