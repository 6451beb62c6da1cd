/*
 * Decides what the local avatar may hold or absorb, and turns input into use of the held item.
 * Begin must run first, because it sets the avatar, the hands and the two skill flags that later
 * checks read. Items with an effect are applied to the body at once, while all others go through
 * Hold into the CurrentItem variable. Firing and pointing go to AvatarPickupOwner instead, whose
 * own CurrentItem is the item object in the hands.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Handles the local avatar's items: equips them, applies those that affect the body, and uses the held item.</summary>
public sealed class AvatarEquipable : QBEquipable, IPlayerHands, IAvatarPart
{
    QBAvatarLocal avatar = null!;
    AvatarPickupOwner hands = null!;
    bool isAbleToCollectPickups, isAbleToEquipWeapons;

    public AvatarEquipable() => LooksForParent = false;

    /// <summary>
    /// Unlike the other hand properties, this can be read before Begin and then gives null.
    /// </summary>
    public IFirstPersonItem? Item => hands.OrNull()?.CurrentItem.OrNull();

    public bool AreHolding => hands.PickupItemIsInHand;

    public bool AreAiming => hands.InGunMode;

    AvatarInteractable Body => avatar.InteractableLocal;

    QBRuntimeDataVariable CurrentItem => avatar.CurrentItem;

    public void Begin(QBAvatar avatar)
    {
        this.avatar = (QBAvatarLocal)avatar;
        FindWorldObjectParent();
        hands = Get<AvatarPickupOwner>()!;
        // The skills are read only here, so a later change to them has no effect on these flags.
        isAbleToCollectPickups = !this.avatar.Skills.HasSkill(AvatarAttributeSettingType.UnableToCollectPickups);
        isAbleToEquipWeapons = !this.avatar.Skills.HasSkill(AvatarAttributeSettingType.UnableToEquipWeapons);
        if (QBGameControllerBase.GameMode != QBGameMode.CharacterEditor)
            Object.Add(new PickupGUI()).Initialize(hands);
        hands.OnEquipItem += this.avatar.OnEquip;
        hands.OnHolsteredChanged += _ => this.avatar.OnHolsteredChanged();
        var size = this.avatar.RigidBody.GetSizeState;
        // EquipSlapGun writes CurrentItem directly, so the checks in Hold don't apply to it.
        size.EquipSlapGunEvent += (_, _) => EquipSlapGun();
        size.UnEquipSlapGunEvent += (_, _) => OnUnequip();
        Body.ModifierPackages.OnUnequipItemEvent += (_, _) => OnUnequip();
    }

    public void HandleInput(InputToInGameAction input)
    {
        if (hands.CurrentItem.OrNull() is not { } item)
            return;
        // Taken before the toggle below, so the press that draws an item can't also fire it.
        bool wasHolstered = item.IsHolstered;
        hands.HandleFire(input.Fire && !wasHolstered, avatar.IsFiring);
        hands.HandlePointing(input.Fire);
        if (item.Type == AvatarItemType.Hand || !avatar.HasFreeHands)
            return;
        if (item.CanHolster && input.Holster)
        {
            if (wasHolstered)
                Unholster();
            else
                Holster();
        }
        if (input.Drop && item.CanUnequip)
            Unequip();
    }

    /// <summary>
    /// Goes through the same call as normal input, so that the hands see the trigger released.
    /// </summary>
    public void CeaseFire() => hands.HandleFire(fireInput: false, avatar.IsFiring);

    public void Empty() => Unequip();

    public override bool CanEquip(AvatarItemType type) =>
        ItemKinds.Of(type).Effect is null ? IsAbleToHold(type) && !Body.HasModifierEffect(AvatarModifierEffect.DisableWeapons)
            : isAbleToCollectPickups;

    /// <summary>
    /// An effect depends only on the pickup skill; DisableWeapons blocks held items, not effects.
    /// </summary>
    public override bool Equip(AvatarItemType type, DataDictionary? itemData = null, int variantID = 0, int pickup = 0) =>
        ItemKinds.Of(type).Effect is { } effect ? isAbleToCollectPickups && Apply(effect, Body) : Hold(type, itemData, variantID, pickup);

    /// <summary>Equips the bare hand.</summary>
    public override void Unequip() => Hold(AvatarItemType.Hand, null, 0, 0);

    public override void Holster() => Ask(CurrentItem, HeldItem.Holster);

    public override void Unholster() => Ask(CurrentItem, HeldItem.Unholster);

    /// <summary>Enlarged hands can only slap.</summary>
    void EquipSlapGun() => CurrentItem.Value = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.SlapGun };

    /// <summary>Enlarged hands keep the slap gun.</summary>
    void OnUnequip()
    {
        // At scale 2 a slap gun stays and any other item gives way to the bare hand; at scale 1 or
        // less, the slap gun goes too.
        if (Body.HandleModifierEffect(AvatarModifierEffect.Scale, 1) <= 1
            || HeldItem.ReadType((DataDictionary)CurrentItem.Value!) != AvatarItemType.SlapGun)
            Unequip();
    }

    /// <summary>Some classes can't use weapons, but everybody can carry collectibles.</summary>
    bool IsAbleToHold(AvatarItemType type) =>
        isAbleToEquipWeapons || type is AvatarItemType.Hand or AvatarItemType.CollectTheItemCollectable;

    /// <summary>
    /// Returns false without touching CurrentItem if the class can't hold the type.
    /// </summary>
    bool Hold(AvatarItemType type, DataDictionary? itemData, int variantID, int pickup)
    {
        if (!IsAbleToHold(type))
            return false;
        if (Body.HasModifierEffect(AvatarModifierEffect.DisableWeapons))
        {
            // While weapons are disabled, every permitted request ends with the bare hand and
            // returns false, even a request for the hand itself.
            CurrentItem.Value = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.Hand, [HeldItem.VariantId] = 0 };
            return false;
        }
        // Taking the same type and variant again keeps a holstered item put away: with variant 2
        // holstered, variant 2 stays so, but variant 3 doesn't.
        TakeUp(CurrentItem, type, itemData, variantID, pickup, isPutAway: hands.CurrentItem.OrNull() is { IsHolstered: true } held
            && (held.Type, held.VariantID) == (type, variantID));
        return true;
    }
}
