namespace Pavuro.Client.Avatar;

/// <summary>What a body is to do in the next fixed step.</summary>
public interface IMotorAPI
{
    /// <summary>Where to in the world, level; its length is the share of the full speed.</summary>
    Vector3 Direction { get; set; }

    /// <summary>Where the body looks.</summary>
    Quaternion Rotation { get; set; }

    /// <summary>The button is held.</summary>
    bool Jump { get; }
}
