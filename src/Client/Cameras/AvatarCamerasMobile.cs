/*
 * Passes the two touch cameras to the base class through SteeredCameras, which contains nulls
 * until both properties are assigned.
 */
namespace Pavuro.Client.Cameras;

/// <summary>For fingers.</summary>
public sealed class AvatarCamerasMobile : PlayCameras
{
    public AndroidFirstPersonCamera FirstPersonMobileCamera { get; set; } = null!;

    public AndroidThirdPersonCamera ThirdPersonMobileCamera { get; set; } = null!;

    protected override IEnumerable<AvatarCamera> SteeredCameras => [FirstPersonMobileCamera, ThirdPersonMobileCamera];
}
