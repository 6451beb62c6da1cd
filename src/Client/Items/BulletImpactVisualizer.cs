using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// Shows hits on an avatar or a vehicle with particles, more for higher damage. The shooter also gets a sound and a hit marker.
/// </summary>
public sealed class BulletImpactVisualizer : Component
{
    /// <summary>Distance in meters from the first-person camera within which particles would block the view.</summary>
    const float BeforeEyes = 1.5f;

    /// <summary>The pooled effect.</summary>
    public PoolEnums Kind { get; set; }

    public float ParticlesPerPointOfDamage { get; set; } = 1;

    /// <summary>Returns the visualizer of an object; null for objects that show no hits.</summary>
    public static BulletImpactVisualizer? Of(QBWorldObjectClient? target) =>
        target is IShowsBulletImpact other ? other.BulletImpactVisualizer : target?.SceneObject.Get<BulletImpactVisualizer>();

    /// <summary>Shows a hit, unless it has no effect.</summary>
    /// <param name="lineOfFire">The path of the shot.</param>
    /// <param name="shooter">Actor number of the shooter.</param>
    public void VisualizeBulletImpact(QBWorldObjectClient target, VoxelHit hit, Ray lineOfFire, int shooter, float damage)
    {
        if (!QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(shooter, out var player) || player.IsOnSameTeam(target)
            || target is IShowsBulletImpact { IsDead: true }
            || target is QBAvatar avatar
                && (avatar.IsInMode(SpawnRoleModeType.Dead) || avatar.Avatar.HasModifierEffect(AvatarModifierEffect.Invulnerable)))
            return;
        if (!IsBeforeEyes(target, hit.Point)
            && OneShotPooledParticleSystem.Instantiate(Kind, hit.Point, Rotations.Look(-lineOfFire.Direction)).OrNull() is { } particles)
        {
            particles.Bursts = [new(0, (int)(ParticlesPerPointOfDamage * damage))];
            particles.Play();
        }
        (target as QBAvatar)?.LimbManager?.Trunk.Flinch(lineOfFire.Direction, damage);
        if (player != QBGameControllerBase.LocalPlayer)
            return;
        MainCameraManager.Instance.PlayPlingSound();
        QBGameControllerBase.PlayModeUI?.GetCrossHair()?.ShowHasHitEffect();
    }

    static bool IsBeforeEyes(QBWorldObjectClient target, Vector3 place) =>
        target is QBAvatarLocal && MainCameraManager.Instance.CurrentCamera is FirstPersonCamera
        && Vector3.Distance(place, MainCameraManager.Instance.ProtectedTransform.Position) < BeforeEyes;
}

/// <summary>A world object that shows hits on one of its parts.</summary>
public interface IShowsBulletImpact
{
    BulletImpactVisualizer BulletImpactVisualizer { get; }

    /// <summary>Whether hits are no longer shown.</summary>
    bool IsDead { get; }
}
