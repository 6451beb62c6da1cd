using Pavuro.Client.Avatars;

namespace Pavuro.Client.Items;

/// <summary>The hands of an avatar.</summary>
public sealed class AvatarPickupOwner : QBPickupOwner, IAvatarHands, IAvatarPart
{
    /// <summary>Height of the item above the torso bone, or above the feet of an avatar without a body.</summary>
    const float Height = 0.25f, HeightWithoutBody = 0.6f;

    /// <summary>Other players send their aim only while they fire. Their items are lowered this many seconds later.</summary>
    const float RaisedSeconds = 1.5f;

    QBAvatar avatar = null!;
    HashSet<int>? own;
    HashSet<int> ownAndWorn = [];
    bool hasUnlimitedAmmo;

    public AvatarPickupOwner() => LooksForParent = false;

    /// <summary>Ids of worn accessories.</summary>
    public HashSet<int>? AdditionalIgnoreWOIDS
    {
        get;
        set => (field, own) = (value, null);
    }

    public override bool HasUnlimitedAmmo => hasUnlimitedAmmo;

    public override HashSet<int> IgnoreWOIDs
    {
        get
        {
            if (AdditionalIgnoreWOIDS is not { } worn)
                return base.IgnoreWOIDs;
            if (own != base.IgnoreWOIDs)
            {
                own = base.IgnoreWOIDs;
                ownAndWorn = [.. own, .. worn];
            }
            return ownAndWorn;
        }
    }

    public Vector3? HeldDirection => PickupItemIsInHand ? AimDirection : null;

    public bool AreBothHolding => CurrentItem.OrNull() is { IsForBothHands: true };

    /// <summary>Skills of other players aren't known here. Their own clients put away empty items.</summary>
    public void Begin(QBAvatar avatar)
    {
        this.avatar = avatar;
        FindWorldObjectParent();
        if (avatar is QBAvatarLocal own)
            (IsLocal, hasUnlimitedAmmo) = (true, own.Skills.HasSkill(AvatarAttributeSettingType.EndlessAmmo));
        Init(avatar.CurrentItem, avatar.IsFiring);
    }

    /// <summary>Points at something when the player fires without a ready item.</summary>
    public void HandlePointing(bool fireInput)
    {
        if (fireInput && (CurrentItem.OrNull() is { Type: AvatarItemType.Hand } or { IsHolstered: true }))
            avatar.LimbManager?.StartPointing();
    }

    /// <summary>Moves the held item to the avatar's new body.</summary>
    public void OnBodyChanged()
    {
        if (CurrentItem.OrNull() is not { } item)
            return;
        bool isHolstered = item.IsHolstered;
        item.UnholsterPickup();
        item.ChangePlace(Place.Object, Place.Position);
        if (isHolstered && GetTargetHolsterTransform() is { } holster)
            item.HolsterPickup(holster);
    }

    public override void Strike(bool hits) => avatar.LimbManager?.Trunk.Strike(hits);

    protected override Vector3 WantedDirection =>
        IsLocal || Time.Now < LastLineOfFireTime + RaisedSeconds ? LookDirection : Transform.Forward;

    protected override void Equip(AvatarItemType type, int variantId) => Hold(type, variantId, Place.Object, Place.Position);

    protected override Transform? GetTargetHolsterTransform() => avatar.Body?.BodyData.GetPartBone(BodyData.PartIndex.Holster);

    (SceneObject Object, Vector3 Position) Place => avatar.Body is { } body
        ? (body.BodyData.GetPartBone(BodyData.PartIndex.Torso).Object, new(0, Height, 0)) : (Object, new(0, HeightWithoutBody, 0));
}
