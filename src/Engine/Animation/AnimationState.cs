namespace Pavuro.Engine;

/// <summary>The playback state of one clip in one player.</summary>
public sealed class AnimationState
{
    internal float FadeSpeed;

    /// <summary>The index of each track's bone in the player, or -1.</summary>
    internal int[] Bones = [];

    internal AnimationState(AnimationClip clip)
    {
        Clip = clip;
        Loops = clip.Loops;
    }

    public AnimationClip Clip { get; }

    public string Name => Clip.Name;

    public float Length => Clip.Length;

    /// <summary>Whether the clip contributes to the pose. Becomes false when a clip that doesn't loop ends.</summary>
    public bool Enabled { get; set; }

    public bool Loops { get; set; }

    /// <summary>Seconds since the clip's start. Keeps growing while the clip loops.</summary>
    public float Time { get; set; }

    /// <summary>0 pauses the clip.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>The clip's share of the pose, relative to the other enabled clips.</summary>
    public float Weight { get; set; } = 1;

    internal float TimeInClip
    {
        get
        {
            if (!Loops || Length <= 0)
                return Math.Clamp(Time, 0, Length);
            float time = Time % Length;
            return time < 0 ? time + Length : time;
        }
    }
}
