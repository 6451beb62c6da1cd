using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Goals;

/// <summary>A carried item: a small copy in the player's hands, and an arrow above the target for the local player.</summary>
public sealed class PickupItemCollectTheItem : PickupItem
{
    /// <summary>The key of the carried item's id in the data that all clients receive.</summary>
    public const string CollectableKey = "CollectTheItemCollectableId";

    /// <summary>Seconds that the server has to confirm the delivery.</summary>
    const float MaxClaimSeconds = 3;

    const int NoticeLifetime = 7;

    SceneObject? pickup;
    ObjectiveArrow? arrow;
    float claimedUntil;
    bool isNew;

    /// <summary>The parent of the copy. Set by the template.</summary>
    public required SceneObject CubeModelAttachPoint { get; set; }

    /// <summary>Scale of the copy.</summary>
    public float PickupScale { get; set; } = 0.15f;

    /// <summary>The id of the <see cref="CollectTheItemCollectable"/> that the item belongs to.</summary>
    public int CollectableId { get; private set; } = -1;

    /// <summary>
    /// Whether the carrier has reached the target. The item isn't dropped then, unless the server doesn't confirm the delivery in time.
    /// </summary>
    public bool IsClaimed
    {
        get => Time.Now < claimedUntil;
        set => claimedUntil = value ? Time.Now + MaxClaimSeconds : 0;
    }

    public override AvatarItemType Type => AvatarItemType.CollectTheItemCollectable;

    public override bool IsAmmoDepleted => false;

    public override bool ActivateGunModeOnEquip => false;

    public override bool CanHolster => false;

    public override bool CanFire => false;

    CollectTheItemCollectable? Collectable => QBGameControllerBase.WOCM.GetWorldObjectClient(CollectableId) as CollectTheItemCollectable;

    public override void OnStateChanged(DataDictionary record)
    {
        int id = (record.GetValueOrDefault(HeldItem.ItemData) as DataDictionary)?.GetValueOrDefault(CollectableKey) as int? ?? -1;
        if (pickup != null && id == CollectableId)
            return;
        // The carrier may have switched to another item.
        LetGo();
        (CollectableId, IsClaimed) = (id, false);
        if (Collectable?.Original is not { Model: { } model } original)
        {
            if (Owner.IsLocal)
                ForceUnequipPickup();
            return;
        }
        pickup = CreateMeshClone(model);
        pickup.SetParent(CubeModelAttachPoint, keepWorldPose: false);
        pickup.Transform.LocalScale = new(PickupScale);
        isNew = true;
        if (!Owner.IsLocal || !original.HasArrowIndicator || Collectable.DropOff is not { } goal)
            return;
        arrow = TemplatePool.Instance.CollectTheItemDropOffArrowTemplate.Object.Copy().Get<ObjectiveArrow>()!;
        arrow.Initialize(Transform.Position + 2 * Transform.Forward, goal.Transform, Transform);
    }

    public override void OnUnequip() => LetGo();

    /// <summary>Items can't stay in an empty vehicle.</summary>
    public override void OnLeaveVehicleWithWeapon() => DropItem();

    /// <summary>Removes the item without dropping it, because it was delivered or no longer exists.</summary>
    public void ForceUnequipPickup()
    {
        IsClaimed = true;
        Owner.Object.Get<QBEquipable>()!.Unequip();
    }

    public override void UpdateWithDirection(Vector3 direction)
    {
        if (pickup == null || !Owner.IsLocal)
            return;
        if (Collectable?.DropOff is { IsUsedUp: false } goal)
        {
            // By now, the server has been notified that the player holds it.
            if (isNew && !IsClaimed)
                goal.OnItemReceived();
            isNew = false;
            return;
        }
        // The builder may have deleted the item, or another player may have delivered one that only counts once per round.
        if (Collectable?.DropOff is not null)
            NotificationController.PushNotification(TM._("A player has delivered the carried item!"), null, NoticeLifetime);
        ForceUnequipPickup();
    }

    protected override void OnDestroy() => arrow.OrNull()?.Object.Destroy();

    /// <summary>Drops the item where the carrier stands, unless it was delivered.</summary>
    void LetGo()
    {
        if (Owner.IsLocal && !IsClaimed && pickup != null && Collectable?.Original is { } original)
        {
            var requests = QBGameControllerBase.OperationRequests;
            requests.ReportPlace(Owner.WorldObjectParent!.Id);
            requests.CloneTempWorldObjectWithOriginalReference(original.Id, pickup.Transform.Position, Quaternion.Identity);
        }
        pickup.OrNull()?.Destroy();
        arrow.OrNull()?.Object.Destroy();
        (pickup, arrow) = (null, null);
    }

    /// <summary>A copy of the model's meshes, without colliders.</summary>
    static SceneObject CreateMeshClone(QBCubeModelInstance model)
    {
        var clone = SceneObject.Create(model.SceneObject.Name);
        foreach (var (_, chunk) in model.ChunkInstances)
        {
            var copy = chunk.SceneObject.Copy(clone);
            // The original is gray now and may be out of view.
            (copy.Get<MeshRenderer>()!.OverrideMaterial, copy.Get<MeshRenderer>()!.Enabled) = (null, true);
            foreach (var collider in copy.GetAllBelow<Collider>(includeInactive: true))
                collider.Enabled = false;
        }
        return clone;
    }
}
