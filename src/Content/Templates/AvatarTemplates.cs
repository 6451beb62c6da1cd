using Pavuro.Client.Avatar;
using Pavuro.Client.Foundation;

namespace Pavuro.Content;

/// <summary>What hangs on avatars besides their bodies, which come with the world.</summary>
public static class AvatarTemplates
{
    static readonly int player = LayerUtil.GetLayerNumber(LayerFlags.Player);

    public static SceneObject Local(bool touch = false) => new("LocalAvatar")
    {
        Layer = player,
        Components =
        {
            new CapsuleCollider { Radius = 0.45f, Height = 1.9f, Center = new(0, 0.95f, 0) },
            new AvatarLocal { AvatarCameras = touch ? CameraTemplates.Mobile() : CameraTemplates.Desktop() },
        },
    };

    public static SceneObject LocalBuildMode() => new("LocalBuilder")
    {
        Layer = player,
        Components = { new AvatarLocalBuildMode { AvatarCameras = CameraTemplates.BuildMode() } },
    };
}
