using Pavuro.Client.Avatar;

namespace Pavuro.Content;

/// <summary>The figures by which players are in the world.</summary>
public static class AvatarTemplates
{
    /// <summary>The player's own: with cameras.</summary>
    public static SceneObject Local() => new("LocalAvatar") { Components = { new AvatarLocal { CamerasTemplate = CameraTemplates.Desktop() } } };

    /// <summary>Somebody plain, for scenes without a world of players.</summary>
    public static SceneObject Somebody() => new("Somebody")
    {
        Components = { new MeshFilter { Mesh = CrowdScene.Figure("#F2C9A0", "#3B82F6", new(4)) }, new MeshRenderer { SharedMaterial = new("Lit") } },
    };
}
