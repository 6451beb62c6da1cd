using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// Whoever can hold an item and use it: an avatar, or a vehicle's seat. What it holds and whether it fires are shared values of its world
/// object, which every client turns into the same item here.
/// </summary>
public abstract class QBPickupOwner : QBComponent
{
    /// <summary>Seconds between two messages about where it aims.</summary>
    const float UpdateLineOfFireInterval = 0.5f;

    /// <summary>In which others are seen to turn what they hold to where they aim now.</summary>
    const float AimSeconds = 0.1f;

    /// <summary>Items that were in its hand and will be again: whoever comes back to life takes up what he had.</summary>
    readonly List<PickupItem> kept = [];

    QBRuntimeDataVariable currentItem = null!;
    float prevUpdateLineOfFireTime = Time.Now;

    public event Action<PickupItem>? OnEquipItem;

    public event Action? OnUnequipItem;

    /// <summary>Whether it fires.</summary>
    public event Action<bool>? OnHandleFiring;

    /// <summary>Whether the item was put away, or taken out again.</summary>
    public event Action<bool>? OnHolsteredChanged;

    /// <summary>Of the player at this machine.</summary>
    public bool IsLocal { get; set; }

    public virtual bool HasUnlimitedAmmo => false;

    public PickupItem? CurrentItem { get; private set; }

    /// <summary>It aims.</summary>
    public bool InGunMode => CurrentItem.OrNone() is { IsHolstered: false, ActivateGunModeOnEquip: true };

    public bool PickupItemIsInHand => CurrentItem.OrNone() is { IsHolstered: false, Type: not AvatarItemType.Hand };

    public Vector3 LookOrigin { get; private set; } = Vector3.One;

    protected float LastLineOfFireTime { get; private set; } = float.NegativeInfinity;

    public Vector3 LookDirection => Vector3.Normalize(lookDirection);

    /// <summary>Where what it holds is seen to point: others say only now and then where they aim.</summary>
    public Vector3 AimDirection { get; private set; } = Vector3.UnitZ;

    /// <summary>Where that is to point.</summary>
    protected virtual Vector3 WantedDirection => LookDirection;

    /// <summary>What shots of this owner pass through.</summary>
    public virtual HashSet<int> IgnoreWOIDs => WorldObjectParent!.WorldIDsRecursive();

    /// <summary>Strikes with its whole body.</summary>
    /// <param name="hits">It meets somebody.</param>
    public virtual void Strike(bool hits)
    {
    }

    /// <summary>Longer than 1 by the speed with which its owner runs after his shots.</summary>
    Vector3 lookDirection = Vector3.One;

    protected void Init(QBRuntimeDataVariable currentItem, QBRuntimeDataVariable isFiring)
    {
        this.currentItem = currentItem;
        currentItem.OnChange += UpdateCurrentItem;
        isFiring.OnChange += firing => HandleFiring((bool)firing!);
        UpdateCurrentItem(currentItem.Value);
    }

    /// <summary>In each frame in which the player at this machine can fire.</summary>
    public void HandleFire(bool fireInput, QBRuntimeDataVariable isFiring)
    {
        SetLineOfFireLocal();
        bool firing = fireInput && CurrentItem.OrNone() is { CanFire: true };
        bool changes = firing != (bool)isFiring.Value!;
        // Many items fire when the button is let go: the others need to know the line of that moment.
        if (changes || firing && Time.Now > prevUpdateLineOfFireTime + UpdateLineOfFireInterval)
        {
            prevUpdateLineOfFireTime = Time.Now;
            QBGameControllerBase.OperationRequests.UpdateLineOfFire(WorldObjectParent!.Id, lookDirection, LookOrigin);
        }
        if (changes)
            isFiring.Set(firing);
    }

    /// <summary>It aims where the player looks.</summary>
    public void SetLineOfFireLocal()
    {
        var view = MainCameraManager.Instance;
        SetLineOfFire(view.FireOrigin, AddVelocity(Vector3.Normalize(view.FireDirection)));
    }

    public void SetLineOfFire(Vector3 origin, Vector3 direction) =>
        (LookOrigin, lookDirection, LastLineOfFireTime) = (origin, direction, Time.Now);

    /// <summary>Shots are as much faster as their owner is.</summary>
    public float GetAbsolutProjectileSpeed(float projectileSpeed) => (lookDirection - LookDirection).Length() + projectileSpeed;

    protected override void LateUpdate()
    {
        AimDirection = IsLocal
            ? WantedDirection
            : Vectors.Normalize(Vector3.Lerp(AimDirection, WantedDirection, MathF.Min(1, Time.Delta / AimSeconds)));
        if (CurrentItem.OrNone() is { IsHolstered: false } item)
            Point(item);
    }

    /// <summary>Turns it to where it aims.</summary>
    protected virtual void Point(PickupItem item) => item.UpdateWithDirection(AimDirection);

    /// <summary>The item tells its copies on the other clients something.</summary>
    internal void Tell(string key, object value)
    {
        if (!IsLocal || currentItem.Value is not DataDictionary record)
            return;
        // It is loaded once, but who comes later has to hear that it is put away.
        record[HeldItem.UpdateItemState] = HeldItem.ReadNumber(record, HeldItem.UpdateItemState) & ~HeldItem.ResetAmmo;
        record[key] = value;
        currentItem.Value = record;
    }

    protected abstract void Equip(AvatarItemType type, int variantId);

    protected virtual void Unequip()
    {
        if (CurrentItem.OrNone() is not { } item)
            return;
        item.OnUnequip();
        if (item.IsKept)
        {
            item.PutAway();
            kept.Add(item);
        }
        else
        {
            item.Object.Destroy();
        }
        CurrentItem = null;
        OnUnequipItem?.Invoke();
    }

    /// <summary>
    /// Puts a new item in the place of the one that is held. A bare hand for one that there isn't: only who cheats asks for that.
    /// </summary>
    protected void Hold(AvatarItemType type, int variantId, SceneObject place, Vector3 position)
    {
        var item = FindKept(type, variantId).OrNone() ?? PickupItem.InstantiateAvatarItemType(type, variantId);
        if (item == null)
        {
            Log.Error($"{type} can't be held.");
            item = PickupItem.InstantiateAvatarItemType(AvatarItemType.Hand)!;
        }
        item.Object.SetParent(place, keepWorldPose: false);
        (item.Transform.LocalPosition, item.Transform.LocalRotation) = (position, Quaternion.Identity);
        (item.VariantID, item.Owner) = (variantId, this);
        Unequip();
        CurrentItem = item;
        item.OnEquip();
        OnEquipItem?.Invoke(item);
    }

    PickupItem? FindKept(AvatarItemType type, int variantId)
    {
        for (int i = kept.Count - 1; i >= 0; i--)
        {
            var item = kept[i];
            // It may have gone with the body on which it hung.
            if (item != null && (item.Type, item.VariantID) != (type, variantId))
                continue;
            kept.RemoveAt(i);
            if (item == null)
                continue;
            item.Object.SetActive(true);
            return item;
        }
        return null;
    }

    /// <summary>Where an item hangs that is put away; none for somebody who can't.</summary>
    protected virtual Transform? GetTargetHolsterTransform() => null;

    void UpdateCurrentItem(object? value)
    {
        var record = (DataDictionary)value!;
        if (HeldItem.ReadType(record) is not { } type)
        {
            Unequip();
            return;
        }
        int variantId = HeldItem.ReadNumber(record, HeldItem.VariantId), wish = HeldItem.ReadNumber(record, HeldItem.UpdateItemState);
        if (CurrentItem.OrNone() is not { } held || held.Type != type || held.VariantID != variantId)
            Equip(type, variantId);
        else if ((wish & HeldItem.ResetAmmo) != 0)
            held.ResetAmmo();
        if (CurrentItem.OrNone() is not { } item)
            return;
        if (item.CanHolster)
            Holster(item, wish);
        item.OnStateChanged(record);
    }

    void Holster(PickupItem item, int wish)
    {
        if ((wish & HeldItem.Holster) != 0 && !item.IsHolstered && GetTargetHolsterTransform() is { } holster)
        {
            item.HolsterPickup(holster);
            OnHolsteredChanged?.Invoke(true);
        }
        if ((wish & HeldItem.Unholster) != 0 && item.IsHolstered)
        {
            item.UnholsterPickup();
            OnHolsteredChanged?.Invoke(false);
        }
    }

    void HandleFiring(bool isFiring)
    {
        OnHandleFiring?.Invoke(isFiring);
        if (isFiring)
            CurrentItem.OrNone()?.TriggerBegin(WorldObjectParent!.Id);
        else
            CurrentItem.OrNone()?.TriggerEnd();
    }

    Vector3 AddVelocity(Vector3 direction)
    {
        if (QBWorldObjectClientManager.GetEnabledEngineComponentHighestInHierarchy<QBRigidBody>(Object).OrNone() is not { } body)
            return direction;
        float along = Vector3.Dot(body.Velocity, LookDirection);
        return along > 0 ? direction * (1 + along) : direction;
    }
}
