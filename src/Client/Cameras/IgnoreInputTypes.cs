namespace Pavuro.Client.Cameras;

/// <summary>Input that belongs to somebody else for now, an editor tool for example. Cameras heed <see cref="MouseMovement"/>.</summary>
[Flags]
public enum IgnoreInputTypes
{
    None = 0,
    MouseMovement = 1,
    MouseLeft = 2,
    MouseRight = 4,
    MouseScroll = 8,
    Keys = 16,
    Avatar = 32,
    AvatarIgnoreY = 64,
}
