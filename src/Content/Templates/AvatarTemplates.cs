using Pavuro.Client.Avatar;

namespace Pavuro.Content;

/// <summary>The figures by which players are in the world.</summary>
public static class AvatarTemplates
{
    /// <summary>The player's own: with cameras, led by mouse or finger.</summary>
    public static SceneObject Local(bool touch = false) => new("LocalAvatar")
    {
        Components = { new AvatarLocal { CamerasTemplate = touch ? CameraTemplates.Mobile() : CameraTemplates.Desktop() } },
        Children = { Somebody("#3B82F6") },
    };

    public static SceneObject Remote() => new("RemoteAvatar") { Children = { Somebody("#EF4444") } };

    /// <summary>Somebody plain, until players have bodies of their own.</summary>
    static SceneObject Somebody(Color shirt) => new("Somebody")
    {
        Components = { new MeshFilter { Mesh = CrowdScene.Figure("#F2C9A0", shirt, new(4)) }, new MeshRenderer { SharedMaterial = new("Lit") } },
    };
}
