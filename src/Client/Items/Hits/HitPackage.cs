using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Applies a hit: damage, a temporary modifier and an impulse. Has no effect on players with spawn protection.</summary>
/// <param name="cause">The cause of death if the hit is deadly. Null for hits without damage, None if the hit itself contains the
/// cause.</param>
/// <param name="pushes">Whether the hit applies the impulse that it contains.</param>
public sealed class HitPackage(PlayerKilledByType? cause = null, AvatarModifierPackageType modifier = AvatarModifierPackageType.None,
    bool pushes = false) : InteractionPackage
{
    const int Nobody = -1;

    static readonly Dictionary<InteractionPackageType, HitPackage> others = new()
    {
        [InteractionPackageType.SentryTowerFire] = new(modifier: AvatarModifierPackageType.Fire, pushes: true),
        [InteractionPackageType.SentryTowerIce] = new(modifier: AvatarModifierPackageType.Frozen, pushes: true),
        [InteractionPackageType.AdvancedGhostBodyRotateWeaponPackage] = new(PlayerKilledByType.AdvancedGhost, pushes: true),
        // Used by rockets, explosives, fire and ghosts.
        [InteractionPackageType.ProximityDamageAndImpulse] = new(PlayerKilledByType.None, pushes: true),
    };

    public override void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer? shooter, InteractionData data)
    {
        if (target.SceneObject.Get<QBInteractableBase>() is { } interactable)
        {
            if (interactable.HasModifier(AvatarModifierPackageType.SpawnProtection))
                return;
            if (cause is { } killer)
                interactable.TakeDamage(data.Damage, shooter, killer == PlayerKilledByType.None ? data.PlayerKilledByType : killer);
            if (modifier != AvatarModifierPackageType.None)
                interactable.AddModifier(modifier, shooter?.ActorNr ?? Nobody);
        }
        if (pushes)
            target.SceneObject.Get<QBRigidBody>()?.AddImpulse(shooter, data.Impulse, suspendImpactDamage: true);
    }

    internal static void Register()
    {
        foreach (var weapon in ItemKinds.Weapons)
            AvatarPackages.Set(weapon.Hit, new HitPackage(weapon.Damage > 0 ? weapon.Cause : null, weapon.Modifier, weapon.Staggers));
        foreach (var (type, package) in others)
            AvatarPackages.Set(type, package);
    }
}
