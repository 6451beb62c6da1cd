using Pavuro.Client.Session;

namespace Pavuro.Client.Avatars;

/// <summary>Plays the sounds of the local player's jumps, falls and injuries.</summary>
public sealed class AvatarSound : Component
{
    const float Volume = 0.3f, CryVolume = 0.7f;

    /// <summary>Minimum speed in meters per second for the sound of a hard landing.</summary>
    const float HardLanding = 14;

    /// <summary>Speed in meters per second at which the wind is loudest.</summary>
    const float Storm = 70;

    float nextCry;
    bool isFlying;

    public required AudioClip SoundTouchParkeur { get; set; }

    public required AudioClip SoundTouchBouncy { get; set; }

    public required AudioClip SoundJump { get; set; }

    public required AudioClip SoundLand { get; set; }

    public required AudioClip SoundLandHard { get; set; }

    public required AudioClip SoundHurt { get; set; }

    /// <summary>Loops while the avatar flies through the air.</summary>
    public required AudioSource Wind { get; set; }

    public void HandleWallJump() => Play("Parkeur jump", SoundTouchParkeur);

    public void HandleActiveBounce() => Play("Bounchy jump", SoundTouchBouncy);

    public void HandleJump() => Play("Jump", SoundJump, pitch: AudioManager.GetVariedPitch());

    /// <param name="speed">Downward speed in meters per second.</param>
    public void HandleLanding(float speed) =>
        Play("Landing", speed > HardLanding ? SoundLandHard : SoundLand, pitch: AudioManager.GetVariedPitch());

    /// <param name="speed">Speed through the air in meters per second; 0 for avatars that stand, swim or are dead.</param>
    public void HandleFlight(float speed)
    {
        float share = Math.Clamp((speed - HardLanding) / (Storm - HardLanding), 0, 1);
        bool isHeard = share > 0;
        if (isHeard)
            (Wind.Volume, Wind.Pitch) = (share, 0.8f + 0.6f * share);
        if (isHeard == isFlying)
            return;
        isFlying = isHeard;
        if (isHeard)
            Wind.Play();
        else
            Wind.Stop();
    }

    /// <summary>Plays the sound less often for continuous damage such as fire than for hits.</summary>
    public void HandleDamage(float amount)
    {
        const float Hit = 3;
        if (Time.Now < nextCry)
            return;
        nextCry = Time.Now + (amount < Hit ? 1.5f : 0.6f);
        Play("Hurt", SoundHurt, CryVolume, AudioManager.GetVariedPitch());
    }

    void Play(string name, AudioClip? clip, float volume = Volume, float pitch = 1) =>
        QBGameControllerBase.AudioManager.OrNull()?.Play(name, clip, Transform.Position, volume, SoundRangeDistance.Short, pitch);
}
