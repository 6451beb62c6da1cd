namespace Pavuro.Client.World;

public sealed partial class TemplatePool
{
    // What is copied to show a blast or broken cubes. Particle systems sit on these objects or below; the copies go by themselves.

    public SceneObject ParticleExplosion { get; set; } = null!;

    /// <summary>Of cubes that were hit, or of many that broke.</summary>
    public SceneObject ParticleCubeDust { get; set; } = null!;

    /// <summary>Of a single cube that broke.</summary>
    public SceneObject ParticleCubeDustDestroyed { get; set; } = null!;

    /// <summary>With a <see cref="Cubes.MaterialButtonTextureGenerator"/>.</summary>
    public SceneObject MaterialButtonTextureGenerator { get; set; } = null!;
}
