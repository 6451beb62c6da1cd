using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A trigger volume of an oculus that collects the objects it touches in each frame.</summary>
public class AdvancedGhostTriggerBase : Component
{
    static readonly int playerLayer = LayerUtil.GetLayerNumber(LayerFlags.Player);

    /// <summary>Ids of world objects that can be hit.</summary>
    protected HashSet<int> AttackTargets { get; } = [];

    public void Reset() => AttackTargets.Clear();

    protected override void OnTriggerStay(Collider other)
    {
        if (Enabled && other.Object.Layer == playerLayer && QBWorldObjectClientManager.GetQBObject(other.Transform) is { } wo
            && wo.InteractionDataHandlerBase != null)
            AttackTargets.Add(wo.Id);
    }

    protected override void LateUpdate() => Reset();

    protected override void OnDisable() => Reset();
}

/// <summary>Pushes away players that touch the eye, without damage. Has no effect on players with spawn protection.</summary>
public sealed class AdvancedGhostEyeWeapon : AdvancedGhostTriggerBase
{
    const float ImpulseStrength = 2000, SecondsBetweenHits = 0.5f;

    readonly TimeoutMap recentlyHit = new(SecondsBetweenHits);

    /// <summary>Played with each push.</summary>
    public AudioSource? DoDamage { get; set; }

    protected override void Update()
    {
        recentlyHit.Update();
        foreach (int id in AttackTargets)
        {
            // The eye also touches the vehicle or jetpack of a seated avatar, and pushes both together.
            if (recentlyHit.Contains(id) || QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not { } wo
                || wo is QBAvatar { IsSeated: true }
                || wo.SceneObject.Get<QBRigidBody>() is not { } body
                || wo.SceneObject.Get<QBInteractableBase>()?.HasModifier(AvatarModifierPackageType.SpawnProtection) == true)
                continue;
            // Pushes from below, so that the target also moves upward.
            body.AddImpulse(Vectors.Normalize(wo.GetTargetPosition() - (Transform.Position - Vector3.UnitY)) * ImpulseStrength,
                suspendImpactDamage: false);
            recentlyHit.Add(id);
            DoDamage.OrNull()?.Play();
        }
    }
}
