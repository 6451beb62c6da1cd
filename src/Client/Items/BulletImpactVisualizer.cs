using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>Shows that bullets hit something: the worse it is, the more flies from there.</summary>
public sealed class BulletImpactVisualizer : Component
{
    /// <summary>The effect, from the pools.</summary>
    public PoolEnums Kind { get; set; }

    public float ParticlesPerPointOfDamage { get; set; } = 1;

    /// <param name="lineOfFire">The way that the bullet came.</param>
    public void VisualizeBulletImpact(VoxelHit hit, Ray lineOfFire, float damage)
    {
        var particles = OneShotPooledParticleSystem.Instantiate(Kind, hit.Point, Rotations.Look(-lineOfFire.Direction));
        if (particles == null)
            return;
        particles.Bursts = [new(0, (int)(ParticlesPerPointOfDamage * damage))];
        particles.Play();
    }
}
