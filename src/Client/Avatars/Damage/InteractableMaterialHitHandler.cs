using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatars;

/// <summary>Shows particles where a body touches a material that affects it.</summary>
public sealed class InteractableMaterialHitHandler
{
    /// <summary>Minimum distance in meters between two contacts that are shown.</summary>
    const float DeadzoneDist = 1;

    readonly Dictionary<AvatarModifierPackageType, ParticleSystem> particles = [];
    AvatarModifierPackageType currentMoveHitParticleType;
    ParticleSystem? currentParticleSystem;
    Vector3 prevPos;

    /// <param name="parent">The body.</param>
    /// <param name="packages">The effects to show, by modifier type.</param>
    public void Initialize(SceneObject parent, params ReadOnlySpan<MaterialHitPackage> packages)
    {
        foreach (var (type, template) in packages)
        {
            var shown = template.Copy();
            shown.SetParent(parent);
            particles[type] = shown.Get<ParticleSystem>()!;
            particles[type].Stop();
        }
    }

    public void HandleHit(in QBControllerColliderHit hit)
    {
        var type = hit.Material.ModifierPackageType;
        if (type != currentMoveHitParticleType)
        {
            currentParticleSystem.OrNull()?.Stop();
            (currentMoveHitParticleType, currentParticleSystem) = (type, particles.GetValueOrDefault(type));
            prevPos = new(float.PositiveInfinity);
        }
        if (currentParticleSystem == null || currentParticleSystem.IsPlaying || Vector3.Distance(prevPos, hit.Hit.Point) <= DeadzoneDist)
            return;
        prevPos = hit.Hit.Point;
        currentParticleSystem.Transform.Position = prevPos;
        currentParticleSystem.Transform.LookAt(prevPos + hit.Hit.Normal);
        currentParticleSystem.Play();
    }
}

/// <summary>The particles for contacts with materials that have this modifier.</summary>
/// <param name="ParticleTemplate">Contains a <see cref="ParticleSystem"/>.</param>
public readonly record struct MaterialHitPackage(AvatarModifierPackageType PackageType, SceneObject ParticleTemplate);
