using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Npcs;
using Pavuro.Client.Progression;

namespace Pavuro.Client.World;

public sealed partial class TemplatePool
{
    // Particle systems sit on these objects or below. One-shot effects go by themselves.

    public SceneObject ParticleExplosion { get; set; } = null!;

    /// <summary>Of cubes that were hit, or of many that broke.</summary>
    public SceneObject ParticleCubeDust { get; set; } = null!;

    /// <summary>Of a single cube that broke.</summary>
    public SceneObject ParticleCubeDustDestroyed { get; set; } = null!;

    /// <summary>Goes on until it is stopped, as do <see cref="PoisonParticles"/> and <see cref="HealingParticles"/>.</summary>
    public SceneObject ParticleFluffySmoke { get; set; } = null!;

    public SceneObject PoisonParticles { get; set; } = null!;

    public SceneObject HealingParticles { get; set; } = null!;

    public SceneObject CollectTheItemParticles { get; set; } = null!;

    public SceneObject GoldExplosion { get; set; } = null!;

    /// <summary>Where a vehicle appears.</summary>
    public SceneObject ParticleFX_GroundAura { get; set; } = null!;

    public AvatarModifier ShieldModifier { get; set; } = null!;

    // What is shown on, over and between world objects.

    public SentryGunBeam FireBeamObject { get; set; } = null!;

    public SentryGunBeam IceBeamObject { get; set; } = null!;

    public ObjectiveArrow CollectTheItemDropOffArrowTemplate { get; set; } = null!;

    public StarDisplayObject StarDisplayTemplate { get; set; } = null!;

    public GameCoinDisplayObject GameCoinDisplayTemplate { get; set; } = null!;

    public LevelDisplayCube LevelDisplayTemplate { get; set; } = null!;

    public GameRankDisplayObject GameRankDisplayTemplate { get; set; } = null!;

    public Material GhostMarkerMaterial { get; set; } = null!;

    /// <summary>Of a model that an enabler has switched off.</summary>
    public Material ObjectHiddenMaterial { get; set; } = null!;

    /// <summary>Laid over what is to be noticed.</summary>
    public Material BlinkerDefaultMaterial { get; set; } = null!;
}
