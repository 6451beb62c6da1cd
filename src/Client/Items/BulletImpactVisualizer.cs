using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// Shows on an avatar or a vehicle that it was hit: the worse it is, the more flies from there. The shooter sees and hears that he has hit.
/// </summary>
public sealed class BulletImpactVisualizer : Component
{
    /// <summary>Metres before one's own eyes in which it would hide who is shooting.</summary>
    const float BeforeEyes = 1.5f;

    /// <summary>The effect, from the pools.</summary>
    public PoolEnums Kind { get; set; }

    public float ParticlesPerPointOfDamage { get; set; } = 1;

    /// <summary>None for things that show no hits.</summary>
    public static BulletImpactVisualizer? Of(QBWorldObjectClient? target) =>
        target is IShowsBulletImpact other ? other.BulletImpactVisualizer : target?.SceneObject.Get<BulletImpactVisualizer>();

    /// <summary>Nothing is seen of a hit that does nothing.</summary>
    /// <param name="lineOfFire">The way that the shot came.</param>
    /// <param name="shooter">Actor of whoever fired it.</param>
    public void VisualizeBulletImpact(QBWorldObjectClient target, VoxelHit hit, Ray lineOfFire, int shooter, float damage)
    {
        if (!QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(shooter, out var player) || player.IsOnSameTeam(target)
            || target is IShowsBulletImpact { IsDead: true }
            || target is QBAvatar avatar
                && (avatar.IsInMode(SpawnRoleModeType.Dead) || avatar.Avatar.HasModifierEffect(AvatarModifierEffect.Invulnerable)))
            return;
        if (!IsBeforeEyes(target, hit.Point)
            && OneShotPooledParticleSystem.Instantiate(Kind, hit.Point, Rotations.Look(-lineOfFire.Direction)).OrNone() is { } particles)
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

/// <summary>A world object on which hits are shown by a part of it.</summary>
public interface IShowsBulletImpact
{
    BulletImpactVisualizer BulletImpactVisualizer { get; }

    /// <summary>Nothing is to be seen of hits any more.</summary>
    bool IsDead { get; }
}
