namespace Pavuro.Engine;

/// <summary>Plays sounds where its object is. Silent without a clip and on inactive objects.</summary>
public sealed class AudioSource : Component
{
    Playback? last;

    Playback? Main => last is { IsOver: false, IsMain: true } && ReferenceEquals(last.Source, this) ? last : null;

    public AudioClip? Clip { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>Speed, and so height.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }

    public bool Mute { get; set; }

    /// <summary>Starts whenever the object becomes active.</summary>
    public bool PlaysOnStart { get; set; } = true;

    /// <summary>From 0, heard always, to 255, the first to fall silent when too many sound at once.</summary>
    public int Priority { get; set; } = 128;

    /// <summary>From -1, left, to 1, right, for sounds without a place.</summary>
    public float Pan { get; set; }

    /// <summary>From 0, the same everywhere, to 1, from the object's place.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>As loud as can be up to here.</summary>
    public float MinDistance { get; set; } = 1;

    public float MaxDistance { get; set; } = 500;

    public Rolloff Rolloff { get; set; } = Rolloff.Natural;

    public Curve? RolloffCurve { get; set; }

    /// <summary>How much of the change of height is heard when it or the listener moves fast.</summary>
    public float Doppler { get; set; } = 1;

    /// <summary>Degrees over which the sound is spread around its direction.</summary>
    public float Spread { get; set; }

    /// <summary>Its share in the listener's reverb.</summary>
    public float ReverbMix { get; set; } = 1;

    /// <summary>Heard without the listener's filters.</summary>
    public bool BypassesFilters { get; set; }

    /// <summary>Heard without the listener's reverb.</summary>
    public bool BypassesReverb { get; set; }

    public AudioGroup? Group { get; set; }

    /// <summary>The clip, or a sound played over it, is being heard.</summary>
    public bool IsPlaying => Audio.IsPlaying(this);

    /// <summary>Seconds into the clip; 0 when it doesn't play. Set it to jump.</summary>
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

    /// <summary>From the start; a clip that plays already starts again.</summary>
    public void Play()
    {
        Main?.Stop();
        last = Start(Clip, 1, isMain: true);
    }

    /// <summary>Plays a sound with this source's settings over whatever it plays.</summary>
    public void PlayOnce(AudioClip? clip, float volume = 1) => Start(clip, volume, isMain: false);

    public void Stop() => Audio.Stop(this);

    /// <summary>Takes over every setting of another source, the clip among them.</summary>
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
        IsActiveAndEnabled && clip.OrNone() is { SampleCount: > 0 } sound ? Audio.Start(this, sound, volume, isMain) : null;
}

/// <summary>Sounds that are turned up and down together.</summary>
public sealed class AudioGroup(string name)
{
    public string Name { get; } = name;

    public float Volume { get; set; } = 1;
}

/// <summary>How a sound grows quieter between its nearest and its farthest distance.</summary>
public enum Rolloff
{
    /// <summary>Evenly, to silence.</summary>
    Linear,

    /// <summary>
    /// Half as loud at each doubling, as in nature, and a little less toward the farthest distance, from which on it is silent.
    /// </summary>
    Natural,

    /// <summary>By <see cref="AudioSource.RolloffCurve"/>: loudness over distance, which counts from 0 to 1 (the farthest).</summary>
    Custom,
}
