namespace Pavuro.Client.Avatar;

/// <summary>
/// What another area adds to avatars: a component in their templates that can do something or shows something. It sleeps until its avatar
/// stands in the world.
/// </summary>
public interface IAvatarPart
{
    /// <summary>Everything else of the avatar is there; nobody plays it yet.</summary>
    void Begin(QBAvatar avatar);
}
