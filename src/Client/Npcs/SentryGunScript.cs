/*
 * Draws what QBSentryGun decides: the gun's material, glow, health bar and damage blinking, and
 * the beams to its targets. The gun script mostly changes when it is told to, and only blinking
 * and facing the camera run in its own LateUpdate. Beams are separate objects that count down by
 * themselves. The gun extends their time with RefreshTime at each hit, so a beam that it has
 * dropped needs no cleanup.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>The visuals of a sentry gun. It glows while it is on, and brighter while it shoots.</summary>
public sealed class SentryGunScript : Component
{
    /// <summary>
    /// A blink lasts half of each cycle, so damage shows for two cycles of 0.25 seconds, each lit
    /// for 0.125.
    /// </summary>
    const float FullHealth = 300, BlinkSeconds = 0.5f, BlinksPerSecond = 4;

    float blinksUntil;

    public required MeshRenderer SentryRenderer { get; set; }

    public required Transform GlowPlane { get; set; }

    public required MeshRenderer GlowPlaneRenderer { get; set; }

    public required Material MaterialFireBeam { get; set; }

    public required Material MaterialIceBeam { get; set; }

    public required AudioClip AudioClipFireBeam { get; set; }

    public required AudioClip AudioClipIceBeam { get; set; }

    public required AudioSource AudioSource { get; set; }

    public required Material BlinkDamageMaterial { get; set; }

    public required ParticleSystem SmokeEffect { get; set; }

    /// <summary>Its width shows the remaining health.</summary>
    public required Transform HealthPivot { get; set; }

    /// <summary>The point from which it sees and shoots.</summary>
    public Vector3 Eye => SentryRenderer.Transform.Position;

    public void Explode() => SharedWorldObjectGameplayFunctions.DustEfffect(TemplatePool.Instance.ParticleExplosion, Eye, radius: 1);

    /// <summary>
    /// Another hit restarts the half second instead of adding to it.
    /// </summary>
    public void BlinkDamage() => blinksUntil = Time.Now + BlinkSeconds;

    /// <summary>
    /// A health of 150 gives half the width.
    /// </summary>
    public void SetHealth(float value) => HealthPivot.LocalScale = HealthPivot.LocalScale with { X = value / FullHealth };

    /// <summary>
    /// Takes the gun's color, so the glow matches the current beam type. Only the alpha varies.
    /// </summary>
    public void SetGlowFactor(float glow) => GlowPlaneRenderer.Material.Color = SentryRenderer.Material.Color.WithAlpha(glow);

    public void UpdateAnimation() => SentryRenderer.Material.SetTextureOffset(new(Time.Now % 1, 0));

    /// <summary>
    /// Each call adds another indicator, so call it once per gun.
    /// </summary>
    public void SetLaserRange(float range) =>
        TemplatePool.Instance.RangeVisualizationObject.Object.Copy(Object).Get<SphereVolumeIndicator>()!.SetRadius(range);

    public void SetSentryGunBeamType(SentryGunBeamType beamType)
    {
        // Any value other than IceBeam looks and sounds like fire.
        bool isIce = beamType == SentryGunBeamType.IceBeam;
        SentryRenderer.SharedMaterial = isIce ? MaterialIceBeam : MaterialFireBeam;
        AudioSource.Clip = isIce ? AudioClipIceBeam : AudioClipFireBeam;
    }

    protected override void LateUpdate()
    {
        if (Camera.Main.OrNull() is { } camera)
            GlowPlane.Rotation = camera.Transform.Rotation;
        // Draws the gun's mesh once more with the blink material, for this frame only, so no
        // material has to be restored afterwards.
        if (Time.Now < blinksUntil && Time.Now * BlinksPerSecond % 1 < 0.5f && SentryRenderer.Get<MeshFilter>()?.Mesh.OrNull() is { } mesh)
            Graphics.DrawMesh(mesh, SentryRenderer.Transform.LocalToWorld, BlinkDamageMaterial);
    }
}

/// <summary>The beam from a sentry gun to one of its targets. It disappears a while after the gun has lost the target.</summary>
public class SentryGunBeam : Component
{
    const float Timeout = 1;

    /// <summary>
    /// Starts full, so a new beam lives for a second even without a refresh.
    /// </summary>
    float deleteTimer = Timeout;

    public LineRenderer LineRenderer { get; set; } = null!;

    protected float Length { get; private set; }

    public static SentryGunBeam Create(SentryGunBeamType beamType, Vector3 start)
    {
        var template = beamType == SentryGunBeamType.IceBeam ? TemplatePool.Instance.IceBeamObject : TemplatePool.Instance.FireBeamObject;
        return template.Object.Copy(start, Quaternion.Identity).Get<SentryGunBeam>()!;
    }

    public void RefreshTime() => deleteTimer = Timeout;

    public void SetBeamPositions(Vector3 start, Vector3 end)
    {
        Length = Vector3.Distance(start, end);
        // If both points coincide there is no direction, and dividing by the length would give an
        // invalid rotation. The old pose then stays.
        if (Length > 0)
            Transform.SetPose(start, Rotations.Look((end - start) / Length));
        LineRenderer.Connect(start, end);
    }

    protected override void Update()
    {
        deleteTimer -= Time.Delta;
        if (deleteTimer <= 0)
            Object.Destroy();
    }
}

/// <summary>A beam with flames that reach the target.</summary>
public sealed class SentryGunFireBeam : SentryGunBeam
{
    public required ParticleSystem FireParticles { get; set; }

    protected override void Update()
    {
        // Longer beams get faster flames: with a length of 10 and a top speed of 5, the factor is
        // 2. The length is 0 until the beam is first aimed, so the flames stand still until then.
        FireParticles.SpeedFactor = Length / FireParticles.Speed.Max;
        base.Update();
    }
}
