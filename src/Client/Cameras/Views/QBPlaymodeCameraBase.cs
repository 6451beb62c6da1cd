namespace Pavuro.Client.Cameras;

/// <summary>A camera of somebody who plays: it trembles with the speed.</summary>
public abstract class QBPlaymodeCameraBase : AvatarCamera
{
    /// <summary>How far it may tremble, as a share of the room around it: no wall comes that near.</summary>
    const float ShakeShare = 0.35f;

    /// <summary>None for a steady camera.</summary>
    public CameraShake? CameraShake { get; set; }

    protected Vector3 ShakeOffset { get; private set; }

    protected void Shake(float speed) =>
        ShakeOffset = Vectors.ClampLength(CameraShake.OrNone()?.Shake(speed) ?? Vector3.Zero, CameraRadius * ShakeShare);
}
