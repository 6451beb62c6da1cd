namespace Pavuro.Engine;

/// <summary>What a <see cref="DrawList"/> is about.</summary>
enum DrawnThings
{
    Seen,

    /// <summary>What throws shadows and stays where it is.</summary>
    StillCasters,
    MovingCasters,
}
