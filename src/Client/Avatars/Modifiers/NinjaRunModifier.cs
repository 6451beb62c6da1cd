/*
 * Measures the avatar's speed from its positions in successive frames to set the sound's volume,
 * and keeps the trail in proportion to the avatar's scale. OnActivated takes the first position,
 * Update continues from there, and OnDeactivated mutes the sound and starts LeaveTrail, which
 * calls End only after the trail's lifetime.
 */
using System.Collections;

namespace Pavuro.Client.Avatars;

/// <summary>The ribbon and the wind behind an avatar with increased speed.</summary>
public sealed class NinjaRunModifier : AvatarModifier
{
    /// <summary>Minimum distance in meters per 1/30 second at which other players hear the sound, and its volume.</summary>
    const float MinRemoteSpeed = 0.1f, RemoteVolume = 0.5f;

    Vector3 oldPosition;
    float oldScale, initialVolume;

    public required TrailRenderer TrailRenderer { get; set; }

    /// <summary>In meters, for an avatar of size 1.</summary>
    public float StartWidth { get; set; }

    public float EndWidth { get; set; }

    public float TrailHeight { get; set; }

    public required AudioSource SoundEffect { get; set; }

    protected override void OnCreate() => initialVolume = SoundEffect.Volume;

    protected override void OnActivated()
    {
        oldPosition = Owner.Transform.Position;
        FitTrail();
    }

    protected override void Update()
    {
        // The speed below is divided by the frame time, so a frame without elapsed time is
        // skipped.
        if (!IsActivated || Time.Delta <= 0)
            return;
        TrailRenderer.Enabled = !IsBeforeEyes;
        if (Owner.Transform.LocalScale.X != oldScale)
            FitTrail();
        // Scaled to 1/30 second: 0.1 m in 1/60 second gives 0.2, so the local player hears 0.2 of
        // the initial volume and others hear 0.5.
        float way = Vector3.Distance(Owner.Transform.Position, oldPosition) / Time.Delta * TunedFrame.Seconds;
        SoundEffect.Volume = initialVolume * (Owner.IsLocal ? MathF.Min(1, way) : way > MinRemoteSpeed ? RemoteVolume : 0);
        oldPosition = Owner.Transform.Position;
    }

    protected override void OnDeactivated()
    {
        SoundEffect.Volume = 0;
        StartRoutine(LeaveTrail());
    }

    IEnumerator LeaveTrail()
    {
        // Without a parent, the trail no longer follows the avatar during its remaining lifetime.
        TrailRenderer.Object.SetParent(null);
        TrailRenderer.Object.Destroy(TrailRenderer.Lifetime);
        yield return Wait.Seconds(TrailRenderer.Lifetime);
        End();
    }

    void FitTrail()
    {
        oldScale = Owner.Transform.LocalScale.X;
        (TrailRenderer.StartWidth, TrailRenderer.EndWidth) = (StartWidth * oldScale, EndWidth * oldScale);
        TrailRenderer.Transform.LocalPosition = TrailRenderer.Transform.LocalPosition with { Y = TrailHeight };
    }
}
