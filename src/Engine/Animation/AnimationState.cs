namespace Pavuro.Engine;

/// <summary>How far one player is in one of its clips.</summary>
public sealed class AnimationState
{
    internal float FadeSpeed;

    /// <summary>Where each track of the clip goes: the number of its bone in the player, or -1.</summary>
    internal int[] Bones = [];

    internal AnimationState(AnimationClip clip)
    {
        Clip = clip;
        Loops = clip.Loops;
    }

    public AnimationClip Clip { get; }

    public string Name => Clip.Name;

    public float Length => Clip.Length;

    /// <summary>Takes part in the pose. Ends by itself when a clip that doesn't loop is over.</summary>
    public bool Enabled { get; set; }

    public bool Loops { get; set; }

    /// <summary>Seconds since the clip's start; goes on growing while it loops.</summary>
    public float Time { get; set; }

    /// <summary>0 freezes it.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Its share of the pose beside the other enabled clips.</summary>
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
