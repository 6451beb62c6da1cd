namespace Pavuro.Client.Avatar;

/// <summary>What the template of other players' avatars brings along.</summary>
public sealed class AvatarRemote : Avatar;
