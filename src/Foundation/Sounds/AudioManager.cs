namespace Pavuro.Foundation;

/// <summary>
/// Plays sounds that need nobody to hold on to them, from places in the world. There are 128 sources for all of them, made once;
/// when all are busy, a sound is dropped.
/// </summary>
public sealed class AudioManager : Component
{
    const int MaxPooledSoundObjects = 128;

    const string IdleName = "PooledSoundObject";

    /// <summary>What a clip is played with unless a source is given to copy.</summary>
    static readonly AudioSource plain = new() { PlaysOnStart = false, SpatialBlend = 1, Doppler = 0.13f, Rolloff = Rolloff.Linear };

    readonly List<Sound> activeSounds = new(MaxPooledSoundObjects);
    readonly List<Sound> pooledSounds = new(MaxPooledSoundObjects);

    /// <summary>Up to here a sound is as loud as can be.</summary>
    public static float GetMinDistanceFromRange(SoundRangeDistance range) => range switch
    {
        SoundRangeDistance.Short => 5,
        SoundRangeDistance.Medium => 7,
        _ => 10,
    };

    /// <summary>From here on it isn't heard.</summary>
    public static float GetMaxDistanceFromRange(SoundRangeDistance range) => range switch
    {
        SoundRangeDistance.Short => 20,
        SoundRangeDistance.Long => 50,
        _ => 30,
    };

    /// <summary>For what is heard so often that no two in a row may sound quite alike.</summary>
    public static float GetVariedPitch() => 0.94f + 0.12f * Random.Shared.NextSingle();

    /// <summary>Null when nothing can be heard of it. The name is for those who look at the scene.</summary>
    public Sound? Play(string name, AudioClip? clip, Vector3 position, float volume, SoundRangeDistance range, float pitch)
    {
        if (Take(name, position, plain) is not { } sound)
            return null;
        sound.Audio.Clip = clip;
        sound.Audio.Volume = volume;
        sound.Audio.Pitch = pitch;
        sound.Audio.MinDistance = GetMinDistanceFromRange(range);
        sound.Audio.MaxDistance = GetMaxDistanceFromRange(range);
        return Start(sound);
    }

    /// <summary>Plays what a source would play, where it is now; the source may go, or play on by itself.</summary>
    public Sound? Play(string name, AudioSource source) => Play(name, source, source.Transform.Position);

    /// <inheritdoc cref="Play(string, AudioSource)"/>
    public Sound? Play(string name, AudioSource source, Vector3 position) =>
        Take(name, position, source) is { } sound ? Start(sound) : null;

    /// <summary>Plays what the player himself does: it stays with him, wherever he runs and looks meanwhile.</summary>
    public Sound? PlayOwn(string name, AudioSource source)
    {
        if (Take(name, source.Transform.Position, source) is not { } sound)
            return null;
        sound.Audio.SpatialBlend = 0;
        return Start(sound);
    }

    protected override void OnCreate()
    {
        var pool = SceneObject.Create("SoundPool", Object);
        for (int i = 0; i < MaxPooledSoundObjects; i++)
        {
            var go = SceneObject.Create(IdleName, pool);
            go.SetActive(false);
            pooledSounds.Add(new(go, go.Add<AudioSource>()));
        }
    }

    protected override void Update()
    {
        for (int i = activeSounds.Count - 1; i >= 0; i--)
        {
            var sound = activeSounds[i];
            if (sound.Audio.IsPlaying)
                continue;
            sound.Go.SetActive(false);
            activeSounds.RemoveAt(i);
            pooledSounds.Add(sound);
        }
    }

    Sound? Take(string name, Vector3 position, AudioSource settings)
    {
        if (pooledSounds.Count == 0)
            return null;
        var sound = pooledSounds[^1];
        pooledSounds.RemoveAt(pooledSounds.Count - 1);
        activeSounds.Add(sound);
        sound.Go.Name = name;
        sound.Go.Transform.Position = position;
        sound.Audio.CopySettings(settings);
        // It is started below, and not a second time by waking up.
        sound.Audio.PlaysOnStart = false;
        return sound;
    }

    static Sound Start(Sound sound)
    {
        sound.Go.SetActive(true);
        sound.Audio.Play();
        return sound;
    }

    /// <summary>One of the sources. When its sound has ended it serves for others.</summary>
    public sealed record Sound(SceneObject Go, AudioSource Audio);
}

/// <summary>How far a sound carries.</summary>
public enum SoundRangeDistance
{
    Short = 0,
    Medium = 1,
    Long = 2,
}
