namespace Pavuro.Client.Social;

/// <summary>The player's friends. Being built here.</summary>
public sealed class FriendList;
