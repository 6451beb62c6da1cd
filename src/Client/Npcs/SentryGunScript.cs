namespace Pavuro.Client.Npcs;

/// <summary>The look of a sentry gun.</summary>
public sealed class SentryGunScript : Component
{
    public MeshRenderer SentryRenderer { get; set; } = null!;

    public Transform GlowPlane { get; set; } = null!;

    public MeshRenderer GlowPlaneRenderer { get; set; } = null!;

    public Material MaterialFireBeam { get; set; } = null!;

    public Material MaterialIceBeam { get; set; } = null!;

    public AudioClip AudioClipFireBeam { get; set; } = null!;

    public AudioClip AudioClipIceBeam { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public Material BlinkDamageMaterial { get; set; } = null!;

    public ParticleSystem SmokeEffect { get; set; } = null!;

    /// <summary>Its width shows the health that is left.</summary>
    public Transform HealthPivot { get; set; } = null!;
}
