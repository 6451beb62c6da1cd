namespace Pavuro.Client.Cameras;

/// <summary>A camera that belongs to one avatar.</summary>
public abstract class AvatarCamera : QBCameraBase
{
    /// <summary>Set by the avatar's camera set before anything else happens.</summary>
    protected IFollowedAvatar AvatarLocal { get; private set; } = null!;

    /// <summary>Ids of objects that don't count as obstacles: the avatar itself.</summary>
    protected HashSet<int> IgnoreAvatarId { get; } = [];

    public virtual void Initialize(IFollowedAvatar avatarLocal)
    {
        AvatarLocal = avatarLocal;
        IgnoreAvatarId.Clear();
        IgnoreAvatarId.Add(avatarLocal.Id);
    }
}

/// <summary>The builder's view in the character editor.</summary>
public sealed class AvatarEditModeCamera : JetPackCamera
{
    public override CameraType CameraType => CameraType.AvatarEditModeCamera;
}
