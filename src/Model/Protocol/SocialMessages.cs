namespace Pavuro.Model;

/// <summary>A short message to everybody, for example about a kill.</summary>
/// <param name="Message">The keys depend on the type.</param>
[Operation(QBOperationCodes.PostGameMsg)]
public sealed record PostGameMsg([Key(87)] QBGameMsgType Type, [Key(88)] ParameterTable Message) : IOperation;

/// <inheritdoc cref="PostGameMsg"/>
[Event(QBEventCodes.PostGameMsgEvent)]
public readonly record struct GameMsgPosted([Key(87)] QBGameMsgType Type, [Key(88)] ParameterTable Message) : IEvent;

/// <summary>A chat message to all players, the player's team, or nearby players.</summary>
[Operation(QBOperationCodes.PostChatMsg)]
public sealed record PostChatMsg([Key(87)] QBGameMsgType Type, [Key(88)] ChatMessageData Words) : IOperation;

/// <summary>The content of <see cref="QBGameMsgType.Chat"/> and similar messages.</summary>
/// <param name="Actor">The speaker, which is set by the server and not by the client.</param>
public sealed record ChatMessageData([Key(0)] int Actor, [Key(5)] string Text);

/// <summary>Whether the player is writing a message to nearby players.</summary>
/// <param name="Shown">The value has the key "V".</param>
[Operation(QBOperationCodes.SetSayChatBubbleVisible)]
public sealed record SetSayChatBubbleVisible([Key(245)] DataDictionary Shown) : IOperation;

/// <inheritdoc cref="SetSayChatBubbleVisible"/>
[Event(QBEventCodes.SetSayChatBubbleVisible)]
public sealed record SayChatBubbleVisibleSet([Key(245)] DataDictionary Shown, [Key(254)] int Actor) : IEvent;

/// <summary>A notification to all other players.</summary>
/// <param name="Data">The keys depend on the type.</param>
[Operation(QBOperationCodes.Notification)]
public sealed record PostNotification([Key(199)] NotificationType Type, [Key(200)] ParameterTable Data) : IOperation;

/// <inheritdoc cref="PostNotification"/>
[Event(QBEventCodes.NotificationEvent)]
public readonly record struct NotificationPosted([Key(199)] NotificationType Type, [Key(200)] ParameterTable Data) : IEvent;

/// <summary>The player's friends and friend requests, by friendship id.</summary>
[Event(QBEventCodes.RequestFriends)]
public sealed record FriendsListed([Key(51)] OrderedDictionary<int, FriendRecord>? Friends) : IEvent;

public sealed record FriendRecord([Key(0)] int ProfileId, [Key(26)] int FriendProfileId, [Key(28)] FriendStatus Status);

[Operation(QBOperationCodes.RequestFriendshipByProfileID)]
public sealed record RequestFriendship([Key(53)] int ProfileId) : IAnsweredOperation;

/// <param name="ProfileId">The player who sent the request.</param>
[Event(QBEventCodes.FriendRequest)]
public sealed record FriendshipRequested([Key(52)] int Friendship, [Key(11)] int ProfileId, [Key(53)] int FriendProfileId) : IEvent;

/// <param name="Friendship">The id from the request.</param>
[Operation(QBOperationCodes.RequestAcceptFriendship)]
public sealed record AcceptFriendship([Key(52)] int Friendship) : IOperation;

/// <inheritdoc cref="AcceptFriendship"/>
[Operation(QBOperationCodes.RequestRejectFriendship)]
public sealed record RejectFriendship([Key(52)] int Friendship) : IOperation;

/// <param name="ProfileId">The player who sent the request.</param>
/// <param name="Name">The other player's name. This player may be in another world.</param>
[Event(QBEventCodes.FriendUpdate)]
public sealed record FriendshipUpdated([Key(52)] int Friendship, [Key(11)] int ProfileId, [Key(54)] FriendStatus Status,
    [Key(0, Extension = true)] string? Name = null) : IEvent;

/// <summary>Kicks or bans a player. Only for administrators.</summary>
/// <param name="Hours">The duration of a ban.</param>
/// <param name="Guest">A guest's actor number, because guests have no profile. Guests can only be kicked.</param>
[Operation(QBOperationCodes.AdminOperation)]
public sealed record AdminOperation([Key(222)] byte Action, [Key(143)] int Hours, [Key(11)] int ProfileId,
    [Key(88)] string Reason, [Key(254, Extension = true)] int? Guest = null) : IOperation
{
    /// <summary>The player can rejoin immediately, after the ban, or never.</summary>
    public const byte Kick = 0, Ban = 1, Expel = 2;
}

/// <summary>An action of a world's owner.</summary>
[Operation(QBOperationCodes.OwnerOperation)]
public sealed record OwnerOperation([Key(222)] byte Action, [Key(11)] int ProfileId) : IOperation
{
    /// <summary>Removes the other player's permission to build here.</summary>
    public const byte RevokeEditRights = 0;
}

/// <summary>The player was kicked, or can't join.</summary>
/// <param name="Reason">As written by the person who decided it.</param>
/// <param name="Hours">The remaining duration of a ban; 0 for a permanent one.</param>
[Event(107, Extension = true)]
public sealed record PlayerRemoved([Key(222)] RemovalCause Cause, [Key(88)] string Reason, [Key(143)] int Hours) : IEvent;

public enum RemovalCause : byte
{
    Kicked,
    Banned,

    /// <summary>The owner doesn't allow the player to build.</summary>
    NoBuilder,
}
