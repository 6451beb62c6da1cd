namespace Pavuro.Client.Cameras;

/// <summary>The rotation that a camera turns to, and how fast it follows. There is no roll.</summary>
public sealed class TargetRotation : Component
{
    /// <summary>At this rate and above, the camera turns immediately.</summary>
    public const float AtOnce = 30;

    /// <summary>Rate per second at which the camera approaches its target.</summary>
    public float LerpSpeedX { get; set; } = 15;

    /// <inheritdoc cref="LerpSpeedX"/>
    public float LerpSpeedY { get; set; } = 15;

    /// <summary>Pitch and yaw in degrees.</summary>
    public Vector3 EulerAngles { get; private set; }

    public void SetTargetRotation(Vector2 pitchYaw) => SetTargetRotation(pitchYaw.X, pitchYaw.Y);

    public void SetTargetRotation(float pitch, float yaw) => EulerAngles = new(pitch, yaw, 0);

    public void SetTargetRotation(Quaternion rotation)
    {
        var angles = Rotations.ToAngles(rotation);
        SetTargetRotation(angles.X, angles.Y);
    }

    /// <summary>Gets the rotation for this frame.</summary>
    public Quaternion GetLerpRotation(Quaternion from)
    {
        var angles = Rotations.ToAngles(from);
        return Rotations.FromAngles(
            Numbers.LerpAngle(angles.X, EulerAngles.X, TunedFrame.Share(LerpSpeedX)),
            Numbers.LerpAngle(angles.Y, EulerAngles.Y, TunedFrame.Share(LerpSpeedY)),
            0);
    }
}
