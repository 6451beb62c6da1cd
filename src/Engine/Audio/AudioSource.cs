namespace Pavuro.Engine;

/// <summary>Plays sounds at its object's position. Silent without a clip and on inactive objects.</summary>
public sealed class AudioSource : Component
{
    Playback? last;

    Playback? Main => last is { IsOver: false, IsMain: true } && ReferenceEquals(last.Source, this) ? last : null;

    public AudioClip? Clip { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>The playback speed, which also changes the pitch.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }

    public bool Mute { get; set; }

    /// <summary>Whether the clip plays whenever the object becomes active.</summary>
    public bool PlaysOnStart { get; set; } = true;

    /// <summary>From 0 (always heard) to 255 (muted first if too many sounds play at the same time).</summary>
    public int Priority { get; set; } = 128;

    /// <summary>From -1 (left) to 1 (right), for sounds without a position.</summary>
    public float Pan { get; set; }

    /// <summary>From 0 (the same everywhere) to 1 (heard from the object's position).</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Up to this distance, the sound has its full volume.</summary>
    public float MinDistance { get; set; } = 1;

    public float MaxDistance { get; set; } = 500;

    public Rolloff Rolloff { get; set; } = Rolloff.Natural;

    public Curve? RolloffCurve { get; set; }

    /// <summary>How strongly the pitch changes when the source or the listener moves fast.</summary>
    public float Doppler { get; set; } = 1;

    /// <summary>The angle in degrees over which the sound is spread around its direction.</summary>
    public float Spread { get; set; }

    /// <summary>How much of the sound is sent to the listener's reverb.</summary>
    public float ReverbMix { get; set; } = 1;

    /// <summary>Whether the sound ignores the listener's filters.</summary>
    public bool BypassesFilters { get; set; }

    /// <summary>Whether the sound ignores the listener's reverb.</summary>
    public bool BypassesReverb { get; set; }

    public AudioGroup? Group { get; set; }

    /// <summary>Whether the clip or a sound from <see cref="PlayOnce"/> is playing.</summary>
    public bool IsPlaying => Audio.IsPlaying(this);

    /// <summary>The position in the clip in seconds, or 0 if it isn't playing. Can be set to jump.</summary>
    public float Time
    {
        get => (float)(Main?.Position ?? 0);
        set => Main?.Seek(value);
    }

    /// <summary>Like <see cref="Time"/>, in samples.</summary>
    public int Sample
    {
        get => (int)(Time * (Main?.Clip.Frequency ?? 0));
        set
        {
            if (Main is { } main)
                Time = (float)value / main.Clip.Frequency;
        }
    }

    /// <summary>Plays the clip from the start, even if it is already playing.</summary>
    public void Play()
    {
        Main?.Stop();
        last = Start(Clip, 1, isMain: true);
    }

    /// <summary>Plays a sound with this source's settings, in addition to other sounds that it plays.</summary>
    public void PlayOnce(AudioClip? clip, float volume = 1) => Start(clip, volume, isMain: false);

    public void Stop() => Audio.Stop(this);

    /// <summary>Copies all settings of another source, including the clip.</summary>
    public void CopySettings(AudioSource other)
    {
        (Clip, Volume, Pitch, Loop, Mute, PlaysOnStart) =
            (other.Clip, other.Volume, other.Pitch, other.Loop, other.Mute, other.PlaysOnStart);
        (Priority, Pan, SpatialBlend, MinDistance, MaxDistance) =
            (other.Priority, other.Pan, other.SpatialBlend, other.MinDistance, other.MaxDistance);
        (Rolloff, RolloffCurve, Doppler, Spread, ReverbMix) =
            (other.Rolloff, other.RolloffCurve, other.Doppler, other.Spread, other.ReverbMix);
        (BypassesFilters, BypassesReverb, Group) = (other.BypassesFilters, other.BypassesReverb, other.Group);
    }

    protected internal override void OnEnable()
    {
        if (PlaysOnStart)
            Play();
    }

    protected internal override void OnDisable() => Stop();

    Playback? Start(AudioClip? clip, float volume, bool isMain) =>
        IsActiveAndEnabled && clip.OrNull() is { SampleCount: > 0 } sound ? Audio.Start(this, sound, volume, isMain) : null;
}

/// <summary>Sounds with a common volume.</summary>
public sealed class AudioGroup(string name)
{
    public string Name { get; } = name;

    public float Volume { get; set; } = 1;
}

/// <summary>How the volume decreases between the minimum and the maximum distance.</summary>
public enum Rolloff
{
    /// <summary>Linearly, to silence.</summary>
    Linear,

    /// <summary>Halves with each doubling of the distance, as in nature, but reaches silence at the maximum distance.</summary>
    Natural,

    /// <summary>Follows <see cref="AudioSource.RolloffCurve"/>: volume over distance, where 1 is the maximum distance.</summary>
    Custom,
}
