using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>What a hit does: it hurts, changes its target for a while, and pushes. Who has just come into the world feels nothing.</summary>
/// <param name="Cause">What kills, if it does. Null for a hit that doesn't hurt, none for one that names its cause itself.</param>
/// <param name="Pushes">As strongly as the hit says.</param>
public sealed class HitPackage(PlayerKilledByType? Cause = null, AvatarModifierPackageType Modifier = AvatarModifierPackageType.None, bool Pushes = false) : InteractionPackage
{
    const int nobody = -1;

    static readonly Dictionary<InteractionPackageType, HitPackage> all = new()
    {
        [InteractionPackageType.ImpulseGunHit] = new(Modifier: AvatarModifierPackageType.NoFriction, Pushes: true),
        [InteractionPackageType.RailGunHit] = new(PlayerKilledByType.RailGun),
        [InteractionPackageType.SwordHit] = new(PlayerKilledByType.Sword, AvatarModifierPackageType.NoFriction, Pushes: true),
        [InteractionPackageType.MutantHit] = new(PlayerKilledByType.Mutant),
        [InteractionPackageType.ShotgunHit] = new(PlayerKilledByType.Shotgun, Pushes: true),
        [InteractionPackageType.FlamethrowerHit] = new(Modifier: AvatarModifierPackageType.FlamerBurn),
        [InteractionPackageType.CenterGun] = new(PlayerKilledByType.CenterGun, Pushes: true),
        [InteractionPackageType.SentryTowerFire] = new(Modifier: AvatarModifierPackageType.Fire, Pushes: true),
        [InteractionPackageType.SentryTowerIce] = new(Modifier: AvatarModifierPackageType.Frozen, Pushes: true),
        [InteractionPackageType.AdvancedGhostBodyRotateWeaponPackage] = new(PlayerKilledByType.AdvancedGhost, Pushes: true),
        [InteractionPackageType.ProximityDamageAndImpulse] = new(PlayerKilledByType.None, Pushes: true),
        [InteractionPackageType.SixShooterHit] = new(PlayerKilledByType.SixShooter, Pushes: true),
        [InteractionPackageType.ThrowingStarHit] = new(PlayerKilledByType.ThrowingStar, Pushes: true),
        [InteractionPackageType.MouseGunHit] = new(Modifier: AvatarModifierPackageType.Shrunken),
        [InteractionPackageType.GrowthGunHit] = new(Modifier: AvatarModifierPackageType.Enlarged),
        [InteractionPackageType.MultiThrowingStarHit] = new(PlayerKilledByType.MultiThrowingStar, Pushes: true),
        [InteractionPackageType.DoubleSixShooterHit] = new(PlayerKilledByType.DoubleSixShooter, Pushes: true),
        [InteractionPackageType.SlapGunHit] = new(PlayerKilledByType.SlapGun, Pushes: true),
        [InteractionPackageType.HealRayHit] = new(Modifier: AvatarModifierPackageType.RayHeal),
    };

    public override void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer? shooter, InteractionData data)
    {
        if (target.SceneObject.Get<QBInteractableBase>() is { } interactable)
        {
            if (interactable.HasModifier(AvatarModifierPackageType.SpawnProtection))
                return;
            if (Cause is { } cause)
                interactable.TakeDamage(data.Damage, shooter, cause == PlayerKilledByType.None ? data.PlayerKilledByType : cause);
            if (Modifier != AvatarModifierPackageType.None)
                interactable.AddModifier(Modifier, shooter?.ActorNr ?? nobody);
        }
        if (Pushes)
            target.SceneObject.Get<QBRigidBody>()?.AddImpulse(shooter, data.Impulse, suspendImpactDamage: true);
    }

    internal static void Register()
    {
        foreach (var (type, package) in all)
            AvatarPackages.Set(type, package);
    }
}
