namespace Pavuro.Client.Cameras;

/// <summary>A camera for playing, which shakes at high speed.</summary>
public abstract class QBPlaymodeCameraBase : AvatarCamera
{
    /// <summary>Maximum shake as a fraction of the camera's radius, which keeps it out of walls.</summary>
    const float ShakeShare = 0.35f;

    /// <summary>Null for a camera that doesn't shake.</summary>
    public CameraShake? CameraShake { get; set; }

    protected Vector3 ShakeOffset { get; private set; }

    protected void Shake(float speed) =>
        ShakeOffset = Vectors.ClampLength(CameraShake.OrNull()?.Shake(speed) ?? Vector3.Zero, CameraRadius * ShakeShare);
}
