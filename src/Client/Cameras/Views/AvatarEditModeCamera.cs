namespace Pavuro.Client.Cameras;

/// <summary>The builder's eyes in the character editor.</summary>
public sealed class AvatarEditModeCamera : JetPackCamera
{
    public override CameraType CameraType => CameraType.AvatarEditModeCamera;
}
