using Pavuro.Client.Avatar;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>An avatar's hands.</summary>
public sealed class AvatarPickupOwner : QBPickupOwner
{
    const float Height = 0.6f;

    QBAvatar avatar = null!;
    bool hasUnlimitedAmmo;

    /// <summary>Of what it wears.</summary>
    public HashSet<int>? AdditionalIgnoreWOIDS { get; set; }

    public override bool HasUnlimitedAmmo => hasUnlimitedAmmo;

    public override HashSet<int> IgnoreWOIDs
    {
        get
        {
            var ids = base.IgnoreWOIDs;
            ids.UnionWith(AdditionalIgnoreWOIDS ?? []);
            return ids;
        }
    }

    /// <param name="skills">None for other players' avatars.</param>
    public void Init(QBRuntimeDataVariable currentItem, QBRuntimeDataVariable isFiring, QBAvatar avatar, WorldObjectSkillDataManager? skills)
    {
        this.avatar = avatar;
        hasUnlimitedAmmo = skills?.HasSkill(AvatarAttributeSettingType.EndlessAmmo) == true;
        Init(currentItem, isFiring);
    }

    /// <summary>Who fires with nothing in his hand points.</summary>
    public void HandlePointing(bool fireInput)
    {
        if (fireInput && (CurrentItem.OrNone() is { Type: AvatarItemType.Hand } or { IsHolstered: true }))
            avatar.LimbManager?.StartPointing();
    }

    protected override void Equip(AvatarItemType type, int variantId) => Hold(type, variantId, Object, new(0, Height, 0));
}
