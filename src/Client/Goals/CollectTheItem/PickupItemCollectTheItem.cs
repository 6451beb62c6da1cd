using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Goals;

/// <summary>
/// The item on its way: a small copy of it in its carrier's hands, and an arrow for him over the place where it has to go.
/// </summary>
public sealed class PickupItemCollectTheItem : PickupItem
{
    /// <summary>Of the value that tells all clients what is carried.</summary>
    public const string CollectableKey = "CollectTheItemCollectableId";

    /// <summary>Seconds in which the server says whether it has been delivered.</summary>
    const float LongestClaim = 3;

    const int NoticeLifetime = 7;

    SceneObject? pickup;
    ObjectiveArrow? arrow;
    float claimedUntil;

    /// <summary>The template says where the copy hangs.</summary>
    public required SceneObject CubeModelAttachPoint { get; set; }

    /// <summary>How large the copy is.</summary>
    public float PickupScale { get; set; } = 0.15f;

    /// <summary>What it belongs to.</summary>
    public int CollectableId { get; private set; } = -1;

    /// <summary>Its carrier is at the right place: he won't leave it on the ground, unless the server never agrees.</summary>
    public bool IsClaimed
    {
        get => Time.Now < claimedUntil;
        set => claimedUntil = value ? Time.Now + LongestClaim : 0;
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
        // Its carrier may take something else in its place.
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
        if (!Owner.IsLocal || !original.HasArrowIndicator || Collectable.DropOff is not { } goal)
            return;
        arrow = TemplatePool.Instance.CollectTheItemDropOffArrowTemplate.Object.Copy().Get<ObjectiveArrow>()!;
        arrow.Initialize(Transform.Position + 2 * Transform.Forward, goal.Transform, Transform);
    }

    public override void OnUnequip() => LetGo();

    /// <summary>Nobody carries what stays behind in a vehicle.</summary>
    public override void OnLeaveVehicleWithWeapon() => DropItem();

    /// <summary>It is where it had to go, or there is no such thing any more: nothing is left of it.</summary>
    public void ForceUnequipPickup()
    {
        IsClaimed = true;
        Owner.Object.Get<QBEquipable>()!.Unequip();
    }

    public override void UpdateWithDirection(Vector3 direction)
    {
        // Its builder has deleted what it belongs to, or another player has brought one and no more are wanted in this round.
        if (pickup == null || !Owner.IsLocal || Collectable?.DropOff is { IsUsedUp: false })
            return;
        if (Collectable?.DropOff is not null)
            NotificationController.PushNotification(TM._("A player has delivered the carried item!"), null, NoticeLifetime);
        ForceUnequipPickup();
    }

    protected override void OnDestroy() => arrow.OrNone()?.Object.Destroy();

    /// <summary>A carrier who lets go of it leaves it behind.</summary>
    void LetGo()
    {
        if (Owner.IsLocal && !IsClaimed && pickup != null && Collectable?.Original is { } original)
            QBGameControllerBase.OperationRequests.CloneTempWorldObjectWithOriginalReference(original.Id, pickup.Transform.Position,
                Quaternion.Identity);
        pickup.OrNone()?.Destroy();
        arrow.OrNone()?.Object.Destroy();
        (pickup, arrow) = (null, null);
    }

    /// <summary>What a cube model looks like, without anything that can be touched.</summary>
    static SceneObject CreateMeshClone(QBCubeModelInstance model)
    {
        var clone = SceneObject.Create(model.SceneObject.Name);
        foreach (var (_, chunk) in model.ChunkInstances)
        {
            var copy = chunk.SceneObject.Copy(clone);
            // What he took is grey by now, and may be out of sight.
            (copy.Get<MeshRenderer>()!.Disguise, copy.Get<MeshRenderer>()!.Enabled) = (null, true);
            foreach (var collider in copy.GetAllBelow<Collider>(includeInactive: true))
                collider.Enabled = false;
        }
        return clone;
    }
}
