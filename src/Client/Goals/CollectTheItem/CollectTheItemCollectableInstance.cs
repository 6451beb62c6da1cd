using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Goals;

/// <summary>
/// One instance of the item. Players with free hands take it by walking into it, others with the use button. The server decides which
/// player gets it.
/// </summary>
[Kind(WorldObjectType.CollectTheItemCollectableInstance)]
public sealed class CollectTheItemCollectableInstance : QBBlueprintBase, ITriggerBoxEventsHandler, IPickupStateHandler
{
    /// <summary>Seconds until a dropped item can be picked up.</summary>
    const float Pause = 0.5f;

    /// <summary>Seconds until a dropped item starts flashing. It disappears soon after.</summary>
    const float TimeBeforeBlink = 3;

    const float CullingRadius = 2;

    readonly CollectTheItemObject parts;
    UseInteractor? useInteractor;
    CollectTheItemDropOff? dropOff;
    bool isTaken, isFresh;

    /// <summary>The id of the local player's object while it touches the item.</summary>
    int? visitor;

    /// <summary>The number of the player who had the item last. The player who dropped a copy owns it.</summary>
    int lastCarrier;

    public CollectTheItemCollectableInstance(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (CollectTheItemObject)Component!;
        lastCarrier = OwnerActorNr;
        PlayInteractionType = PlayInteractionType.ExcludeFromInteraction;
        parts.TriggerBoxEvents.TriggerEnter += OnEnter;
        parts.TriggerBoxEvents.TriggerExit += OnExit;
    }

    public QBCubeModelInstance? Model => GetChild("CollectableModel") as QBCubeModelInstance;

    /// <summary>Lets builders edit the cubes.</summary>
    public EditableCubeModelWrapper? EditableModel { get; private set; }

    /// <summary>The item rotates until a player takes it.</summary>
    public override bool MovesMembers => true;

    /// <summary>Whether an arrow shows the carrier the target.</summary>
    public bool HasArrowIndicator => BlueprintData.GetValueOrDefault("hasIndicator") is true;

    bool IsOriginalInstance => !RunTimeData.ContainsKey(OriginalIdKey);

    CollectTheItemCollectable? Collectable => (IsOriginalInstance
        ? this : QBGameControllerBase.WOCM.GetWorldObjectClient((int)RunTimeData[OriginalIdKey]!))?.Group as CollectTheItemCollectable;

    public override void Initialize()
    {
        base.Initialize();
        // Items must not block players, and shots must hit players who stand at them.
        int layer = SceneObject.Layer = LayerUtil.GetLayerNumber(LayerFlags.Player);
        if (Model is { } model)
        {
            model.PlayInteractionType = PlayInteractionType.ExcludeFromInteraction;
            model.SceneObject.SetParent(parts.CullingObject);
            model.SceneObject.SetLayerBelow(layer);
            model.EnableCulling();
            // Small items must also be found from a distance.
            model.SetCullDistanceBand(CullingApiWrapper.GetDistanceBand(CullingRadius));
            model.ChunksChanged += _ => ShowState();
            if (QBGameControllerBase.GameMode == QBGameMode.Edit && IsOriginalInstance)
                EditableModel = MakeEditable("CollectableModel", model);
        }
        if (!IsOriginalInstance)
        {
            InteractionFlags &= ~InteractionFlags.Selectable;
            parts.StartRoutine(LieThere());
        }
        dropOff = Collectable?.DropOff;
        dropOff?.OnPickupCollected += ShowState;
        // Players who join later may find that it was already delivered.
        ShowState();
        useInteractor = new(this, parts.Object, parts.TriggerBoxEvents,
            SendEnterEvent) { CheckCanUse = user => CanBeTakenBy(user) && !CanPickupWithoutUse(user) };
    }

    public override void Reset()
    {
        base.Reset();
        SetTaken(false);
    }

    public override void Destroy()
    {
        dropOff?.OnPickupCollected -= ShowState;
        parts.TriggerBoxEvents.OrNull()?.TriggerEnter -= OnEnter;
        parts.TriggerBoxEvents.OrNull()?.TriggerExit -= OnExit;
        useInteractor?.Destroy();
        base.Destroy();
    }

    /// <summary>Deletes the whole group, because the item and its target depend on each other.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        !IsOriginalInstance || Group?.Delete(registry, ref errorText) == true;

    /// <summary>The server has given the item to a player. They may have died or left their vehicle since.</summary>
    /// <param name="instigator">The player's world object.</param>
    public void Enter(int instigator)
    {
        lastCarrier = QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.OwnerActorNr ?? 0;
        if (Collectable is { } collectable && QBGameControllerBase.LocalPlayer.IsAlive
            && QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.Get<QBEquipable>() is { } hands
            && (hands is not VehicleEquipable || QBReachable.HasPlayer(instigator)))
            hands.Equip(AvatarItemType.CollectTheItemCollectable, new() { [PickupItemCollectTheItem.CollectableKey] = collectable.Id });
    }

    public void Exit()
    {
    }

    public void HandleStateChange(PickupItemState state)
    {
        if (state == PickupItemState.Counting)
            return;
        SetTaken(state == PickupItemState.Pickup);
        OfferToVisitor();
    }

    /// <summary>Starts the rotation, or stops it and resets the item's orientation.</summary>
    public void SetRotationEnabled(bool turns)
    {
        parts.Rotator.Enabled = turns;
        parts.VisualObject.Transform.LocalRotation = Quaternion.Identity;
    }

    void SetTaken(bool taken)
    {
        isTaken = taken;
        ShowState();
    }

    /// <summary>The item is gray while a player carries it. If it can't be delivered again in this round, only builders see it.</summary>
    void ShowState()
    {
        bool isUsedUp = dropOff is { IsUsedUp: true };
        parts.VisualObject.ActiveSelf = !isUsedUp || QBGameControllerBase.GameMode == QBGameMode.Edit;
        if (isTaken || isUsedUp)
            parts.GreyOutObject.GreyOut();
        else
            parts.GreyOutObject.GreyIn();
    }

    IEnumerator LieThere()
    {
        isFresh = true;
        yield return Wait.Seconds(Pause);
        isFresh = false;
        OfferToVisitor();
        yield return Wait.Seconds(TimeBeforeBlink - Pause);
        parts.Blinker.Blink(BlinkType.AboutToExpire, float.PositiveInfinity);
    }

    /// <summary>A waiting player gets the item as soon as it is available, except the one who has just dropped or delivered it.</summary>
    void OfferToVisitor()
    {
        if (visitor is { } waiting && lastCarrier != QBGameControllerBase.LocalPlayer.ActorNr)
            OnEnter(waiting);
    }

    void OnEnter(int instigator)
    {
        visitor = instigator;
        if (CanPickupWithoutUse(instigator))
            SendEnterEvent(instigator);
    }

    void OnExit(int instigator) => visitor = visitor == instigator ? null : visitor;

    bool SendEnterEvent(int instigator)
    {
        if (isFresh || !CanBeTakenBy(instigator))
            return false;
        QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
        return true;
    }

    bool CanBeTakenBy(int instigator) => !isTaken && dropOff is not { IsUsedUp: true } && QBReachable.HasPlayer(instigator)
        && QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.Get<QBInteractableBase>() is { } body
        && !body.HasModifierEffect(AvatarModifierEffect.DisablePickups) && !body.HasModifierEffect(AvatarModifierEffect.DisableWeapons);

    /// <summary>
    /// Players with a jetpack use their own hands. Other vehicles have a slot for one weapon, which takes every item, unless the vehicle or
    /// its driver already carries one.
    /// </summary>
    static bool CanPickupWithoutUse(int instigator)
    {
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.OrNull() is not { } visitor)
            return false;
        var owner = QBPickupOwner.Of(visitor);
        return owner is VehiclePickupOwner
            ? !visitor.GetAllBelow<QBPickupOwner>().Exists(holder => holder.CurrentItem.OrNull() is PickupItemCollectTheItem)
            : owner != null && owner.CurrentItem.OrNull() is null or { Type: AvatarItemType.Hand };
    }
}

public sealed class CollectTheItemObject : ObjectTemplate
{
    public required SceneObject VisualObject { get; set; }

    public required RotateLocal Rotator { get; set; }

    public required GreyOutObjectScript GreyOutObject { get; set; }

    public required CollectTheItemBlinker Blinker { get; set; }

    /// <summary>The parent of the item's model.</summary>
    public required SceneObject CullingObject { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }
}
