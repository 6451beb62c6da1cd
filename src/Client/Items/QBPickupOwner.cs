using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// An object that can hold and use an item: an avatar or the seat of a vehicle. The held item and whether it fires are runtime values of
/// the world object, from which every client creates the same item.
/// </summary>
public abstract class QBPickupOwner : QBComponent
{
    /// <summary>Seconds between messages about the aim.</summary>
    const float UpdateLineOfFireInterval = 0.5f;

    /// <summary>Seconds in which other players' items turn to their current aim.</summary>
    const float AimSeconds = 0.1f;

    /// <summary>Items that are reused when they are equipped again, for example after the avatar respawns.</summary>
    readonly List<PickupItem> kept = [];

    /// <summary>The ammo that the player's items had when they were replaced or reloaded, in case the server rejects that.</summary>
    readonly Dictionary<AvatarItemType, float> formerAmmo = [];

    QBRuntimeDataVariable currentItem = null!, isFiring = null!;

    /// <summary>Whether the item was notified that its owner fires. Not yet if they were already firing when this client joined.</summary>
    bool isTriggered;

    float prevUpdateLineOfFireTime = Time.Now;

    public event Action<PickupItem>? OnEquipItem;

    public event Action? OnUnequipItem;

    /// <summary>Raised when the owner starts or stops firing.</summary>
    public event Action<bool>? OnHandleFiring;

    /// <summary>Raised when the item is put away or taken out again.</summary>
    public event Action<bool>? OnHolsteredChanged;

    /// <summary>Whether it belongs to the local player.</summary>
    public bool IsLocal { get; set; }

    public virtual bool HasUnlimitedAmmo => false;

    public PickupItem? CurrentItem { get; private set; }

    /// <summary>Whether the owner is aiming.</summary>
    public bool InGunMode => CurrentItem.OrNull() is { IsHolstered: false, ActivateGunModeOnEquip: true };

    public bool PickupItemIsInHand => CurrentItem.OrNull() is { IsHolstered: false, Type: not AvatarItemType.Hand };

    /// <summary>Whether the held item can be put away. Vehicles have no place for it.</summary>
    public bool CanHolster => CurrentItem.OrNull() is { CanHolster: true } && GetTargetHolsterTransform() is not null;

    public Vector3 LookOrigin { get; private set; } = Vector3.One;

    protected float LastLineOfFireTime { get; private set; } = float.NegativeInfinity;

    public Vector3 LookDirection => Vectors.Normalize(lookDirection);

    /// <summary>The visible direction of the held item. It lags behind for other players, who send their aim only now and then.</summary>
    public Vector3 AimDirection { get; private set; } = Vector3.UnitZ;

    /// <summary>The direction in which the held item should point.</summary>
    protected virtual Vector3 WantedDirection => LookDirection;

    /// <summary>Ids of objects that this owner's shots pass through.</summary>
    public virtual HashSet<int> IgnoreWOIDs => WorldObjectParent!.WorldIDsRecursive();

    /// <summary>
    /// Returns the owner for items that an object of the local player touches: the hands of an avatar, also with a jetpack, or the mount of
    /// a vehicle. Null if it can't hold items.
    /// </summary>
    public static QBPickupOwner? Of(SceneObject visitor) =>
        visitor.Get<QBPickupOwner>() ?? (visitor.Get<QBEquipableProxy>() == null ? null : visitor.GetBelow<QBPickupOwner>());

    /// <summary>Strikes with the whole body.</summary>
    /// <param name="hits">Whether the strike hits a target.</param>
    public virtual void Strike(bool hits)
    {
    }

    /// <summary>The direction multiplied by 1 plus the owner's speed along it.</summary>
    Vector3 lookDirection = Vector3.One;

    protected void Init(QBRuntimeDataVariable currentItem, QBRuntimeDataVariable isFiring)
    {
        (this.currentItem, this.isFiring) = (currentItem, isFiring);
        currentItem.OnChange += UpdateCurrentItem;
        currentItem.Receiver = Receive;
        isFiring.OnChange += firing => HandleFiring((bool)firing!);
        UpdateCurrentItem(currentItem.Value);
    }

    /// <summary>Aims where the player looks, and fires. Called every frame while the local player can fire.</summary>
    public void HandleFire(bool fireInput, QBRuntimeDataVariable isFiring)
    {
        var view = MainCameraManager.Instance;
        SetLineOfFire(view.FireOrigin, AddVelocity(Vector3.Normalize(view.FireDirection)));
        bool firing = fireInput && CurrentItem.OrNull() is { CanFire: true };
        bool changes = firing != (bool)isFiring.Value!;
        // Many items fire when the button is released, so the other clients need the aim at that moment.
        if (changes || firing && Time.Now > prevUpdateLineOfFireTime + UpdateLineOfFireInterval)
        {
            prevUpdateLineOfFireTime = Time.Now;
            // The server checks whether the player can see the target from here.
            QBGameControllerBase.OperationRequests.ReportPlace(WorldObjectParent!.Id);
            QBGameControllerBase.OperationRequests.UpdateLineOfFire(WorldObjectParent!.Id, lookDirection, LookOrigin);
        }
        if (changes)
            isFiring.Set(firing);
    }

    public void SetLineOfFire(Vector3 origin, Vector3 direction)
    {
        (LookOrigin, lookDirection, LastLineOfFireTime) = (origin, direction, Time.Now);
        if (!isTriggered && isFiring.Get<bool>())
            HandleFiring(true);
    }

    /// <summary>Adds the owner's speed to that of a projectile.</summary>
    public float GetAbsolutProjectileSpeed(float projectileSpeed) => (lookDirection - LookDirection).Length() + projectileSpeed;

    protected override void LateUpdate()
    {
        AimDirection = IsLocal
            ? WantedDirection
            : Vectors.Normalize(Vector3.Lerp(AimDirection, WantedDirection, MathF.Min(1, Time.Delta / AimSeconds)));
        if (CurrentItem.OrNull() is { IsHolstered: false } item)
            Point(item);
    }

    /// <summary>Turns the item to where its owner aims.</summary>
    protected virtual void Point(PickupItem item) => item.UpdateWithDirection(AimDirection);

    /// <summary>Sends a value to the copies of the item on other clients.</summary>
    internal void Tell(string key, object value)
    {
        if (!IsLocal || currentItem.Value is not DataDictionary record)
            return;
        // The ammo was already reset. The other flags must stay, so that players who join later know that the item is put away.
        record[HeldItem.UpdateItemState] = HeldItem.ReadNumber(record, HeldItem.UpdateItemState) & ~HeldItem.ResetAmmo;
        record[key] = value;
        currentItem.Value = record;
    }

    protected abstract void Equip(AvatarItemType type, int variantId);

    protected virtual void Unequip()
    {
        if (CurrentItem.OrNull() is not { } item)
            return;
        formerAmmo[item.Type] = item.Ammo;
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

    /// <summary>Replaces the held item. Uses the bare hand for invalid items, which only modified clients request.</summary>
    protected void Hold(AvatarItemType type, int variantId, SceneObject place, Vector3 position)
    {
        var item = FindKept(type, variantId).OrNull() ?? PickupItem.InstantiateAvatarItemType(type, variantId);
        if (item == null)
        {
            Log.Error($"Item {type} can't be held");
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
            // It may have been destroyed with the body that it was attached to.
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

    /// <summary>Gets where holstered items are attached; null for owners without a holster.</summary>
    protected virtual Transform? GetTargetHolsterTransform() => null;

    void UpdateCurrentItem(object? value)
    {
        var record = (DataDictionary)value!;
        if (HeldItem.ReadType(record) is not { } type)
        {
            Unequip();
            return;
        }
        int variantId = HeldItem.ReadNumber(record, HeldItem.VariantId), request = HeldItem.ReadNumber(record, HeldItem.UpdateItemState);
        if (CurrentItem.OrNull() is not { } held || held.Type != type || held.VariantID != variantId)
            Equip(type, variantId);
        else if ((request & HeldItem.ResetAmmo) != 0)
        {
            formerAmmo[type] = held.Ammo;
            held.ResetAmmo();
        }
        if (CurrentItem.OrNull() is not { } item)
            return;
        if (item.CanHolster)
            Holster(item, request);
        item.OnStateChanged(record);
    }

    /// <summary>Handles a value from the owner's client, or from the server if it has rejected the local player's item.</summary>
    void Receive(object? value)
    {
        var record = (DataDictionary)value!;
        if (!record.Remove(HeldItem.Rejected, out object? content) || !IsLocal)
        {
            currentItem.Value = record;
            return;
        }
        var (rejected, shown) = ((DataDictionary)content!, (DataDictionary)currentItem.Value!);
        int pickup = HeldItem.ReadNumber(rejected, HeldItem.Pickup);
        // Changes that the player has made to the item since, such as putting it away, are rejected too.
        if ((HeldItem.ReadNumber(rejected, HeldItem.UpdateItemState) & HeldItem.ResetAmmo) != 0)
            (QBGameControllerBase.WOCM.GetWorldObjectClient(pickup) as QBPickupItemBase)?.OnRejected();
        // The player has taken another item since.
        if ((HeldItem.ReadType(rejected), pickup) != (HeldItem.ReadType(shown), HeldItem.ReadNumber(shown, HeldItem.Pickup)))
            return;
        float ammo = 0;
        bool isKnown = HeldItem.ReadType(record) is { } type && formerAmmo.TryGetValue(type, out ammo);
        currentItem.Value = record;
        if (isKnown && CurrentItem.OrNull() is { } item)
            item.Ammo = ammo;
    }

    void Holster(PickupItem item, int request)
    {
        if ((request & HeldItem.Holster) != 0 && !item.IsHolstered && GetTargetHolsterTransform() is { } holster)
        {
            item.HolsterPickup(holster);
            OnHolsteredChanged?.Invoke(true);
        }
        if ((request & HeldItem.Unholster) != 0 && item.IsHolstered)
        {
            item.UnholsterPickup();
            OnHolsteredChanged?.Invoke(false);
        }
    }

    void HandleFiring(bool isFiring)
    {
        isTriggered = isFiring;
        OnHandleFiring?.Invoke(isFiring);
        if (isFiring)
            CurrentItem.OrNull()?.TriggerBegin(WorldObjectParent!.Id);
        else
            CurrentItem.OrNull()?.TriggerEnd();
    }

    Vector3 AddVelocity(Vector3 direction)
    {
        if (QBWorldObjectClientManager.GetEnabledEngineComponentHighestInHierarchy<QBRigidBody>(Object).OrNull() is not { } body)
            return direction;
        float along = Vector3.Dot(body.Velocity, LookDirection);
        return along > 0 ? direction * (1 + along) : direction;
    }
}
