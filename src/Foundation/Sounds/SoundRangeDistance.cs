namespace Pavuro.Foundation;

/// <summary>How far a sound carries.</summary>
public enum SoundRangeDistance
{
    Short = 0,
    Medium = 1,
    Long = 2,
}
