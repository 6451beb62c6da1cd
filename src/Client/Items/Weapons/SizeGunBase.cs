using Pavuro.Client.Avatars;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Temporarily shrinks or enlarges avatars. Jetpacks pass these hits on to their wearers.</summary>
public abstract class SizeGunBase : RayGun
{
    protected override bool Affects(QBWorldObjectClient target) =>
        target is QBAvatar || target is QBGroup group and IVehicle { LeavesHandsFree: true } && group.GetChild<QBAvatar>() is not null;
}

/// <summary>Shrinks avatars to the size of a mouse.</summary>
public sealed class PickupItemMouseGun : SizeGunBase
{
    public override AvatarItemType Type => AvatarItemType.MouseGun;
}

/// <summary>Enlarges avatars.</summary>
public sealed class PickupItemGrowthGun : SizeGunBase
{
    public override AvatarItemType Type => AvatarItemType.GrowthGun;
}
