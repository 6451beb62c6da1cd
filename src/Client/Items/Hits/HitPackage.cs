using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// What a hit does: it hurts, changes its target for a while, and pushes. Who has just come into the world feels nothing.
/// </summary>
/// <param name="cause">What kills, if it does. Null for a hit that doesn't hurt, none for one that names its cause itself.</param>
/// <param name="pushes">As strongly as the hit says.</param>
public sealed class HitPackage(PlayerKilledByType? cause = null, AvatarModifierPackageType modifier = AvatarModifierPackageType.None,
    bool pushes = false) : InteractionPackage
{
    const int Nobody = -1;

    static readonly Dictionary<InteractionPackageType, HitPackage> others = new()
    {
        [InteractionPackageType.SentryTowerFire] = new(modifier: AvatarModifierPackageType.Fire, pushes: true),
        [InteractionPackageType.SentryTowerIce] = new(modifier: AvatarModifierPackageType.Frozen, pushes: true),
        [InteractionPackageType.AdvancedGhostBodyRotateWeaponPackage] = new(PlayerKilledByType.AdvancedGhost, pushes: true),
        // Rockets, but also explosives, fire and ghosts.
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
