using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>
/// One piece of what is to be carried. Whoever has free hands takes it by walking into it, others by the button. The server says whose it is.
/// </summary>
[Kind(WorldObjectType.CollectTheItemCollectableInstance)]
public sealed class CollectTheItemCollectableInstance : QBBlueprintBase, ITriggerBoxEventsHandler, IPickupStateHandler
{
    /// <summary>Seconds in which nobody takes up again what he has just let go.</summary>
    const float Pause = 0.5f;

    readonly CollectTheItemObject parts;
    readonly float timeCreated = Time.Now;
    UseInteractor? useInteractor;
    bool isTaken;

    public CollectTheItemCollectableInstance(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (CollectTheItemObject)Component!;
        parts.TriggerBoxEvents.TriggerEnter += OnEnter;
    }

    public QBCubeModelInstance? Model => GetChild("CollectableModel") as QBCubeModelInstance;

    /// <summary>An arrow shows its carrier the way.</summary>
    public bool HasArrowIndicator => BlueprintData.GetValueOrDefault("hasIndicator") is true;

    bool IsOriginal => !RunTimeData.ContainsKey(OriginalIdKey);

    CollectTheItemCollectable? Collectable => (IsOriginal
        ? this : QBGameControllerBase.WOCM.GetWorldObjectClient((int)RunTimeData[OriginalIdKey]!))?.Group as CollectTheItemCollectable;

    public override void Initialize()
    {
        base.Initialize();
        if (Model is { } model)
        {
            model.SceneObject.SetParent(parts.CullingObject);
            // Nobody runs against what he wants to take.
            model.SceneObject.SetLayerBelow(LayerUtil.GetLayerNumber(LayerFlags.Player));
            model.EnableCulling();
        }
        if (!IsOriginal)
            InteractionFlags &= ~InteractionFlags.Selectable;
        useInteractor = new(this, parts.Object, parts.TriggerBoxEvents, Ask) { CheckCanUse = user => !isTaken && !HasFreeHands(user) };
    }

    public override void Reset()
    {
        base.Reset();
        SetTaken(false);
    }

    public override void Destroy()
    {
        parts.TriggerBoxEvents.OrNone()?.TriggerEnter -= OnEnter;
        useInteractor?.Destroy();
        base.Destroy();
    }

    /// <summary>They belong together.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        !IsOriginal || Group?.Delete(registry, ref errorText) == true;

    /// <summary>The server gives it to somebody.</summary>
    /// <param name="instigator">His world object.</param>
    public void Enter(int instigator)
    {
        if (Collectable is { } collectable && QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.Get<QBEquipable>() is { } hands)
            hands.Equip(AvatarItemType.CollectTheItemCollectable, AvatarEquipableType.Weapon, new() { [PickupItemCollectTheItem.CollectableKey] = collectable.Id }, variantID: 0);
    }

    public void Exit()
    {
    }

    public void HandleStateChange(PickupItemState state)
    {
        if (state != PickupItemState.Counting)
            SetTaken(state == PickupItemState.Pickup);
    }

    void SetTaken(bool taken)
    {
        isTaken = taken;
        parts.VisualObject.ActiveSelf = !taken;
    }

    void OnEnter(int instigator)
    {
        if (HasFreeHands(instigator))
            Ask(instigator);
    }

    bool Ask(int instigator)
    {
        if (isTaken || Time.Now - timeCreated < Pause || QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.Get<QBInteractableBase>() is not { } body
            || body.HasModifierEffect(AvatarModifierEffect.DisablePickups) || body.HasModifierEffect(AvatarModifierEffect.DisableWeapons))
            return false;
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
        return true;
    }

    static bool HasFreeHands(int instigator) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.Get<QBPickupOwner>() is { } owner
        && owner.CurrentItem.OrNone() is null or { Type: AvatarItemType.Hand };
}

/// <summary>The parts of the item that is to be delivered.</summary>
public sealed class CollectTheItemObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    /// <summary>The item hangs below it.</summary>
    public SceneObject CullingObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;
}
