using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A gun that shoots at players by itself.</summary>
[Kind(WorldObjectType.SentryGun)]
public sealed class QBSentryGun(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);

/// <summary>A sentry gun with the tower that it stands on.</summary>
[Kind(BlueprintType.SentryGun)]
public sealed class QBSentryGunBlueprint(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);

/// <summary>The parts of a sentry gun.</summary>
public sealed class QBSentryGunObject : ObjectTemplate
{
    public SentryGunScript SentryGunScript { get; set; } = null!;

    /// <summary>The sound of the beam.</summary>
    public AudioSource AudioSource { get; set; } = null!;
}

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

/// <summary>The beam from a sentry gun to one of its targets.</summary>
public class SentryGunBeam : Component
{
    public LineRenderer LineRenderer { get; set; } = null!;
}

/// <summary>A beam whose flames reach the target.</summary>
public sealed class SentryGunFireBeam : SentryGunBeam
{
    public ParticleSystem FireParticles { get; set; } = null!;
}
