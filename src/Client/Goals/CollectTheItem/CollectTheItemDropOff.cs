using Pavuro.Client.Items;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Goals;

/// <summary>The target of the item. It outputs a signal at every delivery.</summary>
[Kind(WorldObjectType.CollectTheItemDropOff)]
public sealed class CollectTheItemDropOff : QBBlueprintBase
{
    const int BlinkDuration = 2;

    const float CullingRadius = 3.5f;

    readonly CollectTheItemDropOffObject parts;
    EditableCubeModelWrapper? cubes;

    /// <summary>The ids of the local player's objects at the target.</summary>
    readonly HashSet<int> inside = [];

    public CollectTheItemDropOff(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (CollectTheItemDropOffObject)Component!;
        parts.TriggerBoxEvents.TriggerEnter += OnEnter;
        parts.TriggerBoxEvents.TriggerExit += OnExit;
    }

    /// <summary>Also raised when the target can be used again.</summary>
    public event Action? OnPickupCollected;

    /// <summary>Whether it only works once per round and the item has already been delivered.</summary>
    public bool IsUsedUp { get; private set; }

    public override Vector3 OutputConnectorOffset => new(3.5f, 0, 0);

    /// <summary>Whether it only works once per round.</summary>
    bool DoOnce => BlueprintData.GetValueOrDefault("doOnce") is true;

    public override void Initialize()
    {
        base.Initialize();
        if (GetChild("DropOffModel") is QBCubeModelInstance model)
        {
            model.SceneObject.SetParent(parts.CullingObject);
            model.EnableCulling();
            model.SetCullDistanceBand(CullingApiWrapper.GetDistanceBand(CullingRadius));
            cubes = MakeEditable("DropOffModel", model);
        }
        SetUsedUp(RunTimeData.GetValueOrDefault(LiveValue.IsActive) is false);
    }

    public override void Reset()
    {
        base.Reset();
        SetUsedUp(false);
    }

    public override void Destroy()
    {
        parts.TriggerBoxEvents.OrNull()?.TriggerEnter -= OnEnter;
        parts.TriggerBoxEvents.OrNull()?.TriggerExit -= OnExit;
        base.Destroy();
    }

    /// <summary>Places it on the ground.</summary>
    protected override Vector3 GridSize => new(1, 2, 1);

    /// <summary>Deletes the whole group, because the item and its target depend on each other.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        Group?.Delete(registry, ref errorText) == true;

    /// <summary>Starts editing the cubes.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (cubes is null)
            return false;
        editor.EnterGroup(this);
        return cubes.OnEnterObject(editor);
    }

    public override bool OnExitObject(IEditorStateMachine editor) => cubes?.OnExitObject(editor) ?? false;

    /// <summary>A player has delivered the item.</summary>
    /// <param name="instigatorWoId">The player's world object.</param>
    public void DropWoId(int instigatorWoId)
    {
        (InputSignalReceiver as DeliveryLogic)?.Deliver();
        if (DoOnce)
            SetUsedUp(true);
        else
            parts.Blinker.Blink(BlinkType.DropOffCollectedItem, BlinkDuration);
        var item = FindCarried(instigatorWoId).OrNull() ?? FindTakenOut(instigatorWoId);
        if (item == null)
            return;
        SharedWorldObjectGameplayFunctions.DustEfffect(TemplatePool.Instance.CollectTheItemParticles, item.Transform.Position, radius: 1);
        if (item.Owner.IsLocal)
            item.ForceUnequipPickup();
    }

    /// <summary>
    /// The local player has received an item. Until the server's answer has arrived, they may already have reached the target.
    /// </summary>
    public void OnItemReceived()
    {
        foreach (int visitor in inside)
            if (QBReachable.HasPlayer(visitor))
                Claim(visitor);
    }

    /// <summary>A used target is only visible to builders.</summary>
    void SetUsedUp(bool isUsedUp)
    {
        IsUsedUp = isUsedUp;
        parts.Collider!.Enabled = parts.CullingObject.ActiveSelf = !isUsedUp || QBGameControllerBase.GameMode == QBGameMode.Edit;
        if (isUsedUp)
            parts.GreyOutObject.GreyOut();
        else
            parts.GreyOutObject.GreyIn();
        OnPickupCollected?.Invoke();
    }

    void OnEnter(int visitor)
    {
        inside.Add(visitor);
        Claim(visitor);
    }

    void OnExit(int visitor) => inside.Remove(visitor);

    void Claim(int instigator)
    {
        if (FindCarried(instigator).OrNull() is not { } item || (Group as CollectTheItem)?.Collectable?.Id != item.CollectableId)
            return;
        item.IsClaimed = true;
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
    }

    /// <summary>Drivers carry an item in the vehicle, or in their hands if they already had it when they got in.</summary>
    static PickupItemCollectTheItem? FindCarried(int instigator) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.GetAllBelow<QBPickupOwner>()
            .Select(owner => owner.CurrentItem.OrNull()).OfType<PickupItemCollectTheItem>().FirstOrDefault();

    /// <summary>Returns the object of a local player who got out of the vehicle right after it had reached the target.</summary>
    static PickupItemCollectTheItem? FindTakenOut(int vehicle) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(vehicle)?.OwnerActorNr == QBGameControllerBase.LocalPlayer.ActorNr
            && FindCarried(QBGameControllerBase.LocalPlayer.WoId).OrNull() is { IsClaimed: true } item ? item : null;
}

public sealed class CollectTheItemDropOffObject : ObjectTemplate
{
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required GreyOutObjectScript GreyOutObject { get; set; }

    public required CollectTheItemBlinker Blinker { get; set; }

    /// <summary>Contains everything visible.</summary>
    public required SceneObject CullingObject { get; set; }
}
