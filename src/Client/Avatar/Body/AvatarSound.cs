using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>What is heard of the player's own leaps and wounds.</summary>
public sealed class AvatarSound : Component
{
    const float Volume = 0.3f, CryVolume = 0.7f;

    /// <summary>Metres a second from which on the ground is hit hard.</summary>
    const float HardLanding = 14;

    /// <summary>Metres a second at which the wind of a fall is loudest.</summary>
    const float Storm = 70;

    float nextCry;
    bool isFlying;

    public required AudioClip SoundTouchParkeur { get; set; }

    public required AudioClip SoundTouchBouncy { get; set; }

    public required AudioClip SoundJump { get; set; }

    public required AudioClip SoundLand { get; set; }

    public required AudioClip SoundLandHard { get; set; }

    public required AudioClip SoundHurt { get; set; }

    /// <summary>Loops in the ears of who flies through the air.</summary>
    public required AudioSource Wind { get; set; }

    public void HandleWallJump() => Play("Parkeur jump", SoundTouchParkeur);

    public void HandleActiveBounce() => Play("Bounchy jump", SoundTouchBouncy);

    public void HandleJump() => Play("Jump", SoundJump, pitch: AudioManager.GetVariedPitch());

    /// <param name="speed">Metres a second downwards.</param>
    public void HandleLanding(float speed) =>
        Play("Landing", speed > HardLanding ? SoundLandHard : SoundLand, pitch: AudioManager.GetVariedPitch());

    /// <param name="speed">Metres a second through the air; 0 for who stands, swims or is dead.</param>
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

    /// <summary>Who burns cries less often than who is hit.</summary>
    public void HandleDamage(float amount)
    {
        const float Hit = 3;
        if (Time.Now < nextCry)
            return;
        nextCry = Time.Now + (amount < Hit ? 1.5f : 0.6f);
        Play("Hurt", SoundHurt, CryVolume, AudioManager.GetVariedPitch());
    }

    void Play(string name, AudioClip? clip, float volume = Volume, float pitch = 1) =>
        QBGameControllerBase.AudioManager.OrNone()?.Play(name, clip, Transform.Position, volume, SoundRangeDistance.Short, pitch);
}
