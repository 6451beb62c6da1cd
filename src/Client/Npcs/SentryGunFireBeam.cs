namespace Pavuro.Client.Npcs;

/// <summary>A beam whose flames reach the target.</summary>
public sealed class SentryGunFireBeam : SentryGunBeam
{
    public ParticleSystem FireParticles { get; set; } = null!;
}
