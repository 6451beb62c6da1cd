namespace Pavuro.Client.Avatars;

/// <summary>
/// A component that another module adds to the templates of avatars. It is inactive until its avatar exists in the world.
/// </summary>
public interface IAvatarPart
{
    /// <summary>Called when the avatar is complete, but before a player controls it.</summary>
    void Begin(QBAvatar avatar);
}
