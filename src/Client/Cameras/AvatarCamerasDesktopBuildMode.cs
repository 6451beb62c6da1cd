/*
 * Prepares both building cameras for one avatar and registers them as a set; the properties must
 * be assigned before Initialize.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>The cameras of a builder.</summary>
public sealed class AvatarCamerasDesktopBuildMode : AvatarCameras
{
    public JetPackCamera JetPackCamera { get; set; } = null!;

    public AvatarEditModeCamera AvatarEditModeCamera { get; set; } = null!;

    public void Initialize(QBWorldObjectClient avatarLocal)
    {
        JetPackCamera[] cameras = [JetPackCamera, AvatarEditModeCamera];
        foreach (var camera in cameras)
            camera.Initialize(avatarLocal);
        // Comes last because it can activate the set immediately.
        Register(cameras);
    }
}
