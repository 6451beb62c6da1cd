using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A sound that is being played. It progresses even while the sound card has no free voice for it.</summary>
sealed class Playback
{
    const float SpeedOfSound = 343;

    float volume;
    bool hasBegun;
    Vector3 lastPosition;

    internal AudioSource Source { get; private set; } = null!;

    internal AudioClip Clip { get; private set; } = null!;

    /// <summary>Whether this is the source's own clip, not a sound from <see cref="AudioSource.PlayOnce"/>.</summary>
    internal bool IsMain { get; private set; }

    internal double Position { get; private set; }

    internal bool IsOver { get; private set; }

    /// <summary>The index of the voice that plays it, or -1.</summary>
    internal int Voice = -1;

    internal bool HasJumped;

    internal bool Loops => IsMain && Source.Loop;

    // The values that are sent to the voice.
    internal float Gain { get; private set; }

    internal float Pitch { get; private set; } = 1;

    internal float Spread { get; private set; }

    /// <summary>The direction of the sound, relative to the listener. Its length is 1.</summary>
    internal Vector3 Direction { get; private set; }

    internal void Begin(AudioSource source, AudioClip clip, float volume, bool isMain)
    {
        (Source, Clip, this.volume, IsMain) = (source, clip, volume, isMain);
        (lastPosition, Position, Pitch, Voice) = (source.Transform.Position, 0, 1, -1);
        hasBegun = HasJumped = IsOver = false;
    }

    /// <summary>Marks the sound as over and releases its references.</summary>
    internal void End() => (Source, Clip, IsOver) = (null!, null!, true);

    internal void Stop()
    {
        IsOver = true;
        Audio.Release(this);
    }

    internal void Seek(double position)
    {
        Position = Math.Clamp(position, 0, Clip.Length);
        HasJumped = true;
    }

    internal void Advance(float seconds)
    {
        // In the frame in which the sound starts, it is heard from its first sample.
        if (hasBegun)
            Position += seconds * Pitch;
        hasBegun = true;
        if (Position < Clip.Length)
            return;
        if (Loops)
            Position %= Clip.Length;
        // The voice first plays its last samples, and then ends the sound.
        else if (Voice < 0)
            IsOver = true;
        else
            Position = Clip.Length;
    }

    internal void Listen(in ListenerPose ears, float seconds)
    {
        var source = Source;
        float blend = Math.Clamp(source.SpatialBlend, 0, 1);
        var position = source.Transform.Position;
        var way = position - ears.Position;
        float distance = way.Length();
        var toward = distance > 1e-4f ? Vector3.Transform(way / distance, Quaternion.Conjugate(ears.Rotation)) : Vector3.UnitZ;

        float heard = source.Mute ? 0 : source.Volume * volume * (source.Group?.Volume ?? 1);
        Gain = MathF.Max(0, heard * Numbers.Lerp(1, Loudness(source, distance), blend));
        float pan = Math.Clamp(source.Pan, -1, 1);
        var flat = new Vector3(pan, 0, MathF.Sqrt(1 - pan * pan));
        Direction = blend >= 1 ? toward : Vectors.Normalize(Vectors.Lerp(flat, toward, blend));
        if (Direction == default)
            Direction = Vector3.UnitZ;
        // A sound very close to the listener has no direction, and a sound with a partial spatial blend only a vague one.
        float near = Math.Clamp(1 - distance * 2, 0, 1);
        Spread = blend <= 0 ? 0 : Numbers.Lerp(360, MathF.Max(Math.Clamp(source.Spread, 0, 360), near * 360), blend);

        Pitch = Math.Clamp(source.Pitch, 0.001f, 16);
        if (source.Doppler > 0 && blend > 0 && seconds > 0 && distance > 1e-4f)
        {
            float approach = Vector3.Dot(way / distance, (position - lastPosition) / seconds) * source.Doppler;
            float chase = Vector3.Dot(way / distance, ears.Velocity) * source.Doppler;
            // Above half the speed of sound, the object was teleported.
            if (MathF.Abs(approach) < SpeedOfSound / 2 && MathF.Abs(chase) < SpeedOfSound / 2)
                Pitch *= Numbers.Lerp(1, (SpeedOfSound + chase) / (SpeedOfSound + approach), blend);
        }
        lastPosition = position;
    }

    static float Loudness(AudioSource source, float distance)
    {
        float min = MathF.Max(0, source.MinDistance), max = MathF.Max(min + 1e-3f, source.MaxDistance);
        return source.Rolloff switch
        {
            Rolloff.Linear => 1 - Math.Clamp((distance - min) / (max - min), 0, 1),
            Rolloff.Custom when source.RolloffCurve is { } curve => Math.Clamp(curve.Evaluate(distance / max), 0, 1),
            _ => distance <= min ? 1 : distance >= max ? 0 : (1 / distance - 1 / max) / (1 / MathF.Max(min, 1e-3f) - 1 / max),
        };
    }
}
