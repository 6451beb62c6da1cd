using Pavuro.Client.Cameras;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// An item that is held by an avatar or a vehicle. Every client runs the items of all players, so that all see the same shots. Only the
/// owner's client reports hits.
/// </summary>
public abstract class PickupItem : Component, IFirstPersonItem
{
    SceneObject? originalParent;
    Vector3 originalPos, originalScale;
    Quaternion originalRot;

    // Set by the template.

    /// <summary>The point where shots leave the item.</summary>
    public Transform? MuzzlePoint { get; set; }

    /// <summary>The point by which the item hangs in its holster.</summary>
    public Transform? HolsterTransformOffset { get; set; }

    /// <summary>The item's pose in first-person view; null for items without one.</summary>
    public Transform? FirstPersonTransform { get; set; }

    public Transform[] Grips { get; set; } = [];

    /// <summary>The pivot for aiming up and down.</summary>
    public Transform? Center { get; set; }

    /// <summary>Objects that appear with each shot: bullets or visible rays. Null for items that don't shoot.</summary>
    public Pool Ammunition { get; set; } = null!;

    public QBPickupOwner Owner { get; internal set; } = null!;

    /// <summary>Distinguishes items of the same type that work differently. 0 is the default.</summary>
    public int VariantID { get; set; }

    public abstract AvatarItemType Type { get; }

    /// <summary>The effects of the item on its targets.</summary>
    protected Weapon Weapon => (Weapon)ItemKinds.Of(Type);

    /// <inheritdoc cref="ItemKind.Magazine"/>
    protected int Magazine => ItemKinds.Of(Type).Magazine;

    /// <summary>Number of shots left.</summary>
    public virtual int Quantity => 0;

    /// <summary>The ammo in the item's own unit: shots or seconds.</summary>
    internal virtual float Ammo
    {
        get => 0;
        set { }
    }

    /// <summary>Always false for other players' items, because their own clients put these away.</summary>
    public virtual bool IsAmmoDepleted => Quantity < 1 && Owner.IsLocal && !HasUnlimitedAmmo;

    public virtual bool HasUnlimitedAmmo => Owner.HasUnlimitedAmmo;

    public virtual Color CrossHairColor => new(0, 1, 0);

    /// <summary>From 0 to 1, for items that must be charged.</summary>
    public virtual float ChargeState => 0;

    /// <summary>Whether the owner aims while holding the item.</summary>
    public virtual bool ActivateGunModeOnEquip => true;

    /// <summary>Whether the item needs both arms.</summary>
    public virtual bool IsForBothHands => false;

    public virtual bool CanHolster => true;

    public virtual bool CanUnequip => true;

    public virtual bool CanFire => true;

    /// <summary>Whether the item is reset each time it is equipped. Its owner can then reuse the instance.</summary>
    public virtual bool IsKept => false;

    public bool IsHolstered { get; private set; }

    public bool FirstPersonCapable => FirstPersonTransform is not null;

    public virtual bool IsForNear => false;

    public bool IsInFirstPersonMode => FirstPersonCapable && !IsHolstered;

    protected bool FiredThisFrame { get; set; }

    /// <summary>Creates an item as it is held; null for items that can't be held.</summary>
    public static PickupItem? InstantiateAvatarItemType(AvatarItemType type, int variantId = 0) =>
        (TemplatePool.HeldItemLUT.GetValueOrDefault((type, variantId)) ?? TemplatePool.HeldItemLUT.GetValueOrDefault((type, 0)))
            .OrNull()?.Object.Copy().Get<PickupItem>();

    /// <summary>Called when the fire button is pressed.</summary>
    /// <param name="instigator">Id of the world object that holds the item.</param>
    public virtual void TriggerBegin(int instigator)
    {
    }

    public virtual void TriggerEnd()
    {
    }

    /// <param name="record">The shared state sent by the owner.</param>
    public virtual void OnStateChanged(DataDictionary record)
    {
    }

    /// <summary>Called when the item was put into the hand.</summary>
    public virtual void OnEquip()
    {
        originalParent = Object.Parent;
        (originalPos, originalRot, originalScale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        FiredThisFrame = false;
        ResetAmmo();
    }

    public virtual void OnUnequip()
    {
    }

    public virtual void ResetAmmo()
    {
    }

    /// <summary>Called when the owner has left the vehicle that carries this weapon.</summary>
    public virtual void OnLeaveVehicleWithWeapon()
    {
    }

    public virtual void OnEnterVehicleWithWeapon()
    {
    }

    /// <summary>Hides the item until it is needed again.</summary>
    internal void PutAway()
    {
        RevertToOriginalTransform();
        IsHolstered = false;
        Object.SetActive(false);
    }

    /// <summary>Changes where the item is attached to its owner.</summary>
    internal void ChangePlace(SceneObject parent, Vector3 position)
    {
        bool isInView = Object.Parent != originalParent;
        (originalParent, originalPos) = (parent, position);
        if (!isInView)
            RevertToOriginalTransform();
    }

    public void HolsterPickup(Transform holster)
    {
        if (IsHolstered)
            return;
        var offset = HolsterTransformOffset ?? Transform;
        Object.SetParent(originalParent, keepWorldPose: false);
        Transform.LocalRotation = offset.LocalRotation * holster.LocalRotation;
        Transform.Position += holster.Position - offset.Position;
        Transform.LocalScale = offset.LocalScale;
        IsHolstered = true;
        TriggerEnd();
    }

    public void UnholsterPickup()
    {
        if (!IsHolstered)
            return;
        RevertToOriginalTransform();
        IsHolstered = false;
    }

    public void EnterFirstPersonView(QBCameraBase camera)
    {
        if (!IsHolstered && FirstPersonTransform is { } pose)
            HangBelow(camera.Object, pose.LocalPosition, pose.LocalRotation, pose.LocalScale);
    }

    public void LeaveFirstPersonView()
    {
        if (!IsHolstered)
            RevertToOriginalTransform();
    }

    /// <summary>Aims the item up or down.</summary>
    public virtual void UpdateWithDirection(Vector3 direction)
    {
        var forward = Transform.Forward;
        var right = Vectors.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        Center?.LocalRotation =
            Rotations.FromAngles(MathFunctions.SignedAngle(Vectors.Normalize(direction), forward, -right) * (180 / MathF.PI), 0, 0);
    }

    public bool GetAndResetFiredThisFrame()
    {
        bool fired = FiredThisFrame;
        FiredThisFrame = false;
        return fired;
    }

    /// <summary>Where shots visibly start. If the muzzle is stuck in a wall, this is in front of the wall.</summary>
    protected Vector3 Muzzle
    {
        get
        {
            var (eyes, muzzle) = (Owner.LookOrigin, MuzzlePoint!.Position);
            var way = muzzle - eyes;
            return Shots.Find(new(eyes, Vectors.Normalize(way)), way.Length(), Owner.IgnoreWOIDs, out var hit)
                ? hit.Point + hit.Normal * 0.05f
                : muzzle;
        }
    }

    /// <summary>Makes the owner drop the item, for example because it is empty.</summary>
    protected void DropItem() => Owner.Object.Get<QBEquipable>()?.Unequip();

    protected void PlayAtMuzzle(string name, AudioSource sound)
    {
        sound.Pitch = AudioManager.GetVariedPitch();
        if (Owner.IsLocal)
            QBGameControllerBase.AudioManager.OrNull()?.PlayOwn(name, sound);
        else
            QBGameControllerBase.AudioManager.OrNull()?.Play(name, sound, (MuzzlePoint ?? Transform).Position);
    }

    /// <summary>Shows the player a tip on how to use the item.</summary>
    protected static void Explain(string text) => NotificationController.PushNotification(NotificationType.PlayerTip,
        new ParameterTable { [NotificationKey.Text] = text }, NotificationLifetime.High);

    /// <summary>Applies the player's ammo booster.</summary>
    protected static int GetAmmoMultiplier(int defaultAmmo) =>
        QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(BoostType.AmmoIntMultiplier, out _)
            ? 2 * defaultAmmo
            : defaultAmmo;

    void RevertToOriginalTransform() => HangBelow(originalParent, originalPos, originalRot, originalScale);

    void HangBelow(SceneObject? parent, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Object.SetParent(parent, keepWorldPose: false);
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (position, rotation, scale);
    }
}
