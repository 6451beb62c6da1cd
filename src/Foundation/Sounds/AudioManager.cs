namespace Pavuro.Foundation;

/// <summary>
/// Plays one-shot sounds at positions in the world. They share a pool of 128 audio sources. If all are in use, new sounds are dropped.
/// </summary>
public sealed class AudioManager : Component
{
    const int MaxPooledSoundObjects = 128;

    const string IdleName = "PooledSoundObject";

    /// <summary>The settings for clips that are played without a source to copy.</summary>
    static readonly AudioSource plain = new() { PlaysOnStart = false, SpatialBlend = 1, Doppler = 0.13f, Rolloff = Rolloff.Linear };

    readonly List<Sound> activeSounds = new(MaxPooledSoundObjects);
    readonly List<Sound> pooledSounds = new(MaxPooledSoundObjects);

    /// <summary>The distance up to which a sound has its full volume.</summary>
    public static float GetMinDistanceFromRange(SoundRangeDistance range) => range switch
    {
        SoundRangeDistance.Short => 5,
        SoundRangeDistance.Medium => 7,
        _ => 10,
    };

    /// <summary>The distance from which a sound can't be heard.</summary>
    public static float GetMaxDistanceFromRange(SoundRangeDistance range) => range switch
    {
        SoundRangeDistance.Short => 20,
        SoundRangeDistance.Long => 50,
        _ => 30,
    };

    /// <summary>A random pitch for frequent sounds, so that repetitions don't sound identical.</summary>
    public static float GetVariedPitch() => 0.94f + 0.12f * Random.Shared.NextSingle();

    /// <summary>Returns null if no source is free. The name is only for debugging the scene.</summary>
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

    /// <summary>Plays a copy of a source at its current position. The original can be destroyed or play independently.</summary>
    public Sound? Play(string name, AudioSource source) => Play(name, source, source.Transform.Position);

    /// <inheritdoc cref="Play(string, AudioSource)"/>
    public Sound? Play(string name, AudioSource source, Vector3 position) =>
        Take(name, position, source) is { } sound ? Start(sound) : null;

    /// <summary>Plays a sound of the local player without positioning, so that it doesn't change when they move or look around.</summary>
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
        // It is started explicitly, and must not start a second time when it is activated.
        sound.Audio.PlaysOnStart = false;
        return sound;
    }

    static Sound Start(Sound sound)
    {
        sound.Go.SetActive(true);
        sound.Audio.Play();
        return sound;
    }

    /// <summary>One of the pooled sources. It is reused when its sound has ended.</summary>
    public sealed record Sound(SceneObject Go, AudioSource Audio);
}

/// <summary>The range in which a sound can be heard.</summary>
public enum SoundRangeDistance
{
    Short = 0,
    Medium = 1,
    Long = 2,
}
