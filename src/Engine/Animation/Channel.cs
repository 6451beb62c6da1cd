namespace Pavuro.Engine;

/// <summary>What a track changes of a bone, measured from its resting pose: shifts in units, turns in degrees, scales as factors.</summary>
public enum Channel
{
    X, Y, Z,
    Pitch, Yaw, Roll,
    ScaleX, ScaleY, ScaleZ,
}
