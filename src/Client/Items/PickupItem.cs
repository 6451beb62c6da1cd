using Pavuro.Client.Cameras;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// An item that somebody holds. All clients run it for all who hold one, so that everybody sees the same shots; only its owner's client
/// says what they hit.
/// </summary>
public abstract class PickupItem : Component, IFirstPersonItem
{
    SceneObject? originalParent;
    Vector3 originalPos, originalScale;
    Quaternion originalRot;

    // The template names these.

    /// <summary>Where shots leave it.</summary>
    public Transform? MuzzlePoint { get; set; }

    /// <summary>The point by which it hangs while it is put away.</summary>
    public Transform? HolsterTransformOffset { get; set; }

    /// <summary>The pose before the eyes of its owner; none for an item that isn't looked along.</summary>
    public Transform? FirstPersonTransform { get; set; }

    public Transform[] Grips { get; set; } = [];

    /// <summary>About this it is aimed up and down.</summary>
    public Transform? Center { get; set; }

    /// <summary>What leaves it with each shot: bullets, or the sight of a ray. None for what shoots nothing.</summary>
    public Pool Ammunition { get; set; } = null!;

    /// <summary>Whoever holds it.</summary>
    public QBPickupOwner Owner { get; internal set; } = null!;

    /// <summary>Pickups of one item may give such as work in another way. 0 for the usual one.</summary>
    public int VariantID { get; set; }

    public abstract AvatarItemType Type { get; }

    /// <summary>What it can do to others.</summary>
    protected Weapon Weapon => (Weapon)ItemKinds.Of(Type);

    /// <inheritdoc cref="ItemKind.Magazine"/>
    protected int Magazine => ItemKinds.Of(Type).Magazine;

    /// <summary>Shots that are left.</summary>
    public virtual int Quantity => 0;

    /// <summary>Other players' items never are: their owners put them away.</summary>
    public virtual bool IsAmmoDepleted => Quantity < 1 && Owner.IsLocal && !HasUnlimitedAmmo;

    public virtual bool HasUnlimitedAmmo => Owner.HasUnlimitedAmmo;

    public virtual Color CrossHairColor => new(0, 1, 0);

    /// <summary>From 0 to 1, for items that are charged.</summary>
    public virtual float ChargeState => 0;

    /// <summary>Who holds it aims.</summary>
    public virtual bool ActivateGunModeOnEquip => true;

    /// <summary>It takes both arms to hold it.</summary>
    public virtual bool IsForBothHands => false;

    public virtual bool CanHolster => true;

    public virtual bool CanUnequip => true;

    public virtual bool CanFire => true;

    /// <summary>Once it is taken into the hand again it is like new: its owner may keep it for the next time.</summary>
    public virtual bool IsKept => false;

    public bool IsHolstered { get; private set; }

    public bool FirstPersonCapable => FirstPersonTransform is not null;

    public virtual bool IsForNear => false;

    public bool IsInFirstPersonMode => FirstPersonCapable && !IsHolstered;

    protected bool FiredThisFrame { get; set; }

    /// <summary>A new item as it is held; null for what nobody can hold.</summary>
    public static PickupItem? InstantiateAvatarItemType(AvatarItemType type, int variantId = 0) =>
        (TemplatePool.HeldItemLUT.GetValueOrDefault((type, variantId)) ?? TemplatePool.HeldItemLUT.GetValueOrDefault((type, 0)))
            .OrNone()?.Object.Copy().Get<PickupItem>();

    /// <summary>The fire button goes down.</summary>
    /// <param name="instigator">The world object that holds it.</param>
    public virtual void TriggerBegin(int instigator)
    {
    }

    public virtual void TriggerEnd()
    {
    }

    /// <param name="record">What its owner tells of it.</param>
    public virtual void OnStateChanged(DataDictionary record)
    {
    }

    /// <summary>It is in the hand now.</summary>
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

    /// <summary>Its owner has left the vehicle whose weapon it is.</summary>
    public virtual void OnLeaveVehicleWithWeapon()
    {
    }

    public virtual void OnEnterVehicleWithWeapon()
    {
    }

    /// <summary>Nobody sees it until it is needed again.</summary>
    internal void PutAway()
    {
        RevertToOriginalTransform();
        IsHolstered = false;
        Object.SetActive(false);
    }

    /// <summary>From now on its owner holds it there.</summary>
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

    /// <summary>Aims it up or down.</summary>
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

    /// <summary>Where shots are seen to begin: not behind a wall that the muzzle is stuck in.</summary>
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

    /// <summary>Its owner lets it go: it is empty, for example.</summary>
    protected void DropItem() => Owner.Object.Get<QBEquipable>()?.Unequip();

    protected void PlayAtMuzzle(string name, AudioSource sound)
    {
        sound.Pitch = AudioManager.GetVariedPitch();
        if (Owner.IsLocal)
            QBGameControllerBase.AudioManager.OrNone()?.PlayOwn(name, sound);
        else
            QBGameControllerBase.AudioManager.OrNone()?.Play(name, sound, (MuzzlePoint ?? Transform).Position);
    }

    /// <summary>Tells the player how it is used.</summary>
    protected static void Explain(string text) => NotificationController.PushNotification(NotificationType.PlayerTip,
        new ParameterTable { [NotificationKey.Text] = text }, NotificationLifetime.High);

    /// <summary>As much as its owner's booster makes of it.</summary>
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
