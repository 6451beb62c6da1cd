using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>What is heard of the player's own leaps and wounds.</summary>
public sealed class AvatarSound : Component
{
    const float Volume = 0.3f;

    /// <summary>Metres a second from which on the ground is hit hard.</summary>
    const float HardLanding = 14;

    float nextCry;

    public AudioClip? SoundTouchParkeur { get; set; }

    public AudioClip? SoundTouchBouncy { get; set; }

    public AudioClip? SoundJump { get; set; }

    public AudioClip? SoundLand { get; set; }

    public AudioClip? SoundLandHard { get; set; }

    public AudioClip? SoundHurt { get; set; }

    public AudioClip? SoundDeath { get; set; }

    public void HandleWallJump() => Play("Parkeur jump", SoundTouchParkeur);

    public void HandleActiveBounce() => Play("Bounchy jump", SoundTouchBouncy);

    public void HandleJump() => Play("Jump", SoundJump);

    /// <param name="speed">Metres a second downwards.</param>
    public void HandleLanding(float speed) => Play("Landing", speed > HardLanding ? SoundLandHard : SoundLand);

    public void HandleDamage()
    {
        if (Time.Now < nextCry)
            return;
        nextCry = Time.Now + 0.6f;
        Play("Hurt", SoundHurt);
    }

    public void HandleDeath() => Play("Death", SoundDeath);

    void Play(string name, AudioClip? clip) => QBGameControllerBase.AudioManager.OrNone()?.Play(name, clip, Transform.Position, Volume, SoundRangeDistance.Short, 1);
}
