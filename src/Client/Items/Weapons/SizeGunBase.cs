using Pavuro.Client.Avatar;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Makes people small or large for a while.</summary>
public abstract class SizeGunBase : RayGun
{
    protected override bool Affects(QBWorldObjectClient target) => target is QBAvatar;
}

/// <summary>Whoever it hits is as small as a mouse.</summary>
public sealed class PickupItemMouseGun : SizeGunBase
{
    public override AvatarItemType Type => AvatarItemType.MouseGun;
}

/// <summary>Whoever it hits grows.</summary>
public sealed class PickupItemGrowthGun : SizeGunBase
{
    public override AvatarItemType Type => AvatarItemType.GrowthGun;
}
