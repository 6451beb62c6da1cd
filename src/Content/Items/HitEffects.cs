/*
 * Fills the pool with the particle effects shown at points of impact, one for each kind of hit.
 * Burst makes a single spray of sparks, and Impact adds a puff of dust to it. All of them carry a
 * OneShotPooledParticleSystem, which is what the pool is given.
 */
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Effects where shots hit.</summary>
static class HitEffects
{
    internal static void Fill(TemplatePool pool)
    {
        pool.Keep(PoolEnums.NormalBulletSparks, 12, Impact("#9CE8FF", count: 9, speed: 5, size: 0.1f));
        pool.Keep(PoolEnums.StrongBulletSparks, 20, Impact("#FFD080", count: 12, speed: 7, size: 0.12f));
        pool.Keep(PoolEnums.VehicleBulletImpact, 8, Burst("spark", "#FFB060", count: 14, speed: 8, size: 0.09f));
        pool.Keep(PoolEnums.AvatarBulletImpact, 20, Burst("star", "#FFE9A0", count: 6, speed: 4, size: 0.24f));
        // Unlike the others, this is a stream with a rate, so the pooled component is added here
        // and not by Burst.
        pool.Keep(PoolEnums.HealRaySparks, 4, Effects.Stream("plus", "#3AFF85", rate: 16, size: 0.2f, rises: 0.8f,
            spread: 0.15f).Object.Add(new OneShotPooledParticleSystem()));
    }

    static OneShotPooledParticleSystem Burst(string texture, Color color, int count, float speed, float size) =>
        new SceneObject("") { Components = { Effects.Sparks(texture, color, count, speed, size) } }.Add(new OneShotPooledParticleSystem());

    /// <summary>Sparks, and a puff of dust that stands out against walls and sand alike.</summary>
    static OneShotPooledParticleSystem Impact(Color color, int count, float speed, float size)
    {
        var impact = Burst("spark", color, count, speed, size);
        // Rate 0 leaves the burst as the sole source of dust. The puffs grow from 0.5 to 1.3 of
        // their size while they fade out.
        var puff = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/dust") }, StartColor = "#EDE6D8D0", Rate = 0,
            Bursts = [new(0, 4)], Duration = 0.5f, Loops = false, PlaysOnStart = false,
            Angle = 35, Speed = new(0.4f, 1.6f), Drag = 2, Lifetime = new(0.3f, 0.5f), Size = new(0.25f, 0.45f), Turn = new(0, 360),
            SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.3f)), AlphaOverLife = Curve.Linear((0, 1), (0.5f, 0.9f), (1, 0)),
        };
        // As a child of the sparks, the dust moves with them and needs no pool entry of its own.
        impact.Object.Children.Add(new SceneObject("Puff") { Components = { puff } });
        return impact;
    }
}
