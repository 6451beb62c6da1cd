namespace Pavuro.Client.Avatars;

/// <summary>The input for a body in the next fixed step.</summary>
public interface IMotorAPI
{
    /// <summary>Horizontal direction in world space. Its length is the fraction of the full speed.</summary>
    Vector3 Direction { get; set; }

    /// <summary>Where the body faces.</summary>
    Quaternion Rotation { get; set; }

    /// <summary>Whether the jump button is held.</summary>
    bool Jump { get; }
}
