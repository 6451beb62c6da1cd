/*
 * Stores item templates in two groups: what lies in the world, typed as QBPickupItemBaseObject,
 * and what an avatar holds, typed as SceneObject. Nothing here links the groups; the bazooka, for
 * example, appears as AvatarBazookaTemplate and as AvatarItemBazooka, and both need assigning. The
 * groups do not match one to one and their order differs, so pair them by name and not by
 * position.
 */
using Pavuro.Client.Items;

namespace Pavuro.Client.World;

public sealed partial class TemplatePool
{
    // What lies in the world to be picked up.

    public QBPickupItemBaseObject AvatarCenterGunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarImpulseGunTemplate { get; set; } = null!;

    /// <summary>
    /// Has no held counterpart below, nor do the mutant, ninja run, mouse pack and growth pack
    /// pickups.
    /// </summary>
    public QBPickupItemBaseObject AvatarHealthTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarBazookaTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarRailGunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarMutantTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarShotgunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarSwordTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarFlamethrowerTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarCubeGunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarNinjaRunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarSixShooterTemplate { get; set; } = null!;

    /// <summary>
    /// A slot of its own beside AvatarSixShooterTemplate; nothing here derives the double one from
    /// the single.
    /// </summary>
    public QBPickupItemBaseObject AvatarDoubleSixShooterTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarThrowingStarTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarMultiThrowingStarTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarMouseGunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarGrowthGunTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarMousePackTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarGrowthPackTemplate { get; set; } = null!;

    public QBPickupItemBaseObject AvatarHealRayTemplate { get; set; } = null!;

    // What an avatar holds in its hand.

    public SceneObject AvatarItemCenterGun { get; set; } = null!;

    public SceneObject AvatarItemImpulseGun { get; set; } = null!;

    /// <summary>
    /// Has no pickup template above, and the same goes for the hand, the slap gun and
    /// AvatarItemCollectTheItem.
    /// </summary>
    public SceneObject AvatarItemLaserPointer { get; set; } = null!;

    public SceneObject AvatarItemBazooka { get; set; } = null!;

    public SceneObject AvatarItemHand { get; set; } = null!;

    public SceneObject AvatarItemRailGun { get; set; } = null!;

    public SceneObject AvatarItemSword { get; set; } = null!;

    public SceneObject AvatarItemShotgun { get; set; } = null!;

    public SceneObject AvatarItemFlamethrower { get; set; } = null!;

    public SceneObject AvatarItemCubeGun { get; set; } = null!;

    public SceneObject AvatarItemSixShooter { get; set; } = null!;

    public SceneObject AvatarItemDoubleSixShooter { get; set; } = null!;

    public SceneObject AvatarItemThrowingStar { get; set; } = null!;

    /// <summary>
    /// Single and multi throwing stars are assigned separately, for the hand as for the pickup.
    /// </summary>
    public SceneObject AvatarItemMultiThrowingStar { get; set; } = null!;

    public SceneObject AvatarItemGrowthGun { get; set; } = null!;

    public SceneObject AvatarItemMouseGun { get; set; } = null!;

    public SceneObject AvatarItemSlapGun { get; set; } = null!;

    public SceneObject AvatarItemCollectTheItem { get; set; } = null!;

    /// <summary>
    /// Null until assigned, like the rest, so a missing one shows only when it is used.
    /// </summary>
    public SceneObject AvatarItemHealRay { get; set; } = null!;
}
