/*
 * Offers a first-person and a third-person camera to the base class; both must be assigned before
 * SteeredCameras is read.
 */
namespace Pavuro.Client.Cameras;

/// <summary>For keyboard and mouse.</summary>
public sealed class AvatarCamerasDesktop : PlayCameras
{
    public DesktopFirstPersonCamera FirstPersonDesktopCamera { get; set; } = null!;

    public ThirdPersonCamera ThirdPersonDesktopCamera { get; set; } = null!;

    protected override IEnumerable<AvatarCamera> SteeredCameras => [FirstPersonDesktopCamera, ThirdPersonDesktopCamera];
}
