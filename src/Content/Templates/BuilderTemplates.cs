using Pavuro.Client.Avatar;

namespace Pavuro.Content;

/// <summary>The figures by which builders are in the world.</summary>
public static class BuilderTemplates
{
    /// <summary>The player's own: with cameras.</summary>
    public static SceneObject Local() => new("LocalBuilder") { Components = { new AvatarLocalBuildMode { CamerasTemplate = CameraTemplates.BuildMode() } } };
}
