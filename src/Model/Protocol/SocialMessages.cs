namespace Pavuro.Model;

/// <summary>Short news for everybody, such as who killed whom.</summary>
/// <param name="Message">Its keys depend on the type.</param>
[Operation(QBOperationCodes.PostGameMsg)]
public sealed record PostGameMsg([Key(87)] QBGameMsgType Type, [Key(88)] ParameterTable Message) : IOperation;

/// <inheritdoc cref="PostGameMsg"/>
[Event(QBEventCodes.PostGameMsgEvent)]
public readonly record struct GameMsgPosted([Key(87)] QBGameMsgType Type, [Key(88)] ParameterTable Message) : IEvent;

/// <summary>What a player has written: to all, to his team, or to those near by.</summary>
[Operation(QBOperationCodes.PostChatMsg)]
public sealed record PostChatMsg([Key(87)] QBGameMsgType Type, [Key(88)] ChatWords Words) : IOperation;

/// <summary>What a <see cref="QBGameMsgType.Chat"/> and its like tell.</summary>
/// <param name="Actor">Who says it. The server knows that better than his client.</param>
public sealed record ChatWords([Key(0)] int Actor, [Key(5)] string Text);

/// <summary>Whether the player is writing to those nearby.</summary>
/// <param name="Shown">Under "V".</param>
[Operation(QBOperationCodes.SetSayChatBubbleVisible)]
public sealed record SetSayChatBubbleVisible([Key(245)] DataDictionary Shown) : IOperation;

/// <inheritdoc cref="SetSayChatBubbleVisible"/>
[Event(QBEventCodes.SetSayChatBubbleVisible)]
public sealed record SayChatBubbleVisibleSet([Key(245)] DataDictionary Shown, [Key(254)] int Actor) : IEvent;

/// <summary>A notice on the screens of all others.</summary>
/// <param name="Data">Its keys depend on the type.</param>
[Operation(QBOperationCodes.Notification)]
public sealed record PostNotification([Key(199)] NotificationType Type, [Key(200)] ParameterTable Data) : IOperation;

/// <inheritdoc cref="PostNotification"/>
[Event(QBEventCodes.NotificationEvent)]
public readonly record struct NotificationPosted([Key(199)] NotificationType Type, [Key(200)] ParameterTable Data) : IEvent;

/// <summary>The player's friends and requests, by the numbers of the friendships.</summary>
[Event(QBEventCodes.RequestFriends)]
public sealed record FriendsListed([Key(51)] OrderedDictionary<int, FriendRecord>? Friends) : IEvent;

public sealed record FriendRecord([Key(0)] int ProfileId, [Key(26)] int FriendProfileId, [Key(28)] FriendStatus Status);

[Operation(QBOperationCodes.RequestFriendshipByProfileID)]
public sealed record RequestFriendship([Key(53)] int ProfileId) : IAnsweredOperation;

/// <param name="ProfileId">Who asks.</param>
[Event(QBEventCodes.FriendRequest)]
public sealed record FriendshipRequested([Key(52)] int Friendship, [Key(11)] int ProfileId, [Key(53)] int FriendProfileId) : IEvent;

/// <param name="Friendship">The number that the request came with.</param>
[Operation(QBOperationCodes.RequestAcceptFriendship)]
public sealed record AcceptFriendship([Key(52)] int Friendship) : IOperation;

/// <inheritdoc cref="AcceptFriendship"/>
[Operation(QBOperationCodes.RequestRejectFriendship)]
public sealed record RejectFriendship([Key(52)] int Friendship) : IOperation;

/// <param name="ProfileId">Who has asked.</param>
/// <param name="Name">The other player's, who may be elsewhere.</param>
[Event(QBEventCodes.FriendUpdate)]
public sealed record FriendshipUpdated([Key(52)] int Friendship, [Key(11)] int ProfileId, [Key(54)] FriendStatus Status,
    [Key(0, Extension = true)] string? Name = null) : IEvent;

/// <summary>Sends a player away. For administrators.</summary>
/// <param name="Hours">Of a ban.</param>
/// <param name="Guest">His number in the session, for guests have no profile. They can only be sent away for now.</param>
[Operation(QBOperationCodes.AdminOperation)]
public sealed record AdminOperation([Key(222)] byte Action, [Key(143)] int Hours, [Key(11)] int ProfileId,
    [Key(88)] string Reason, [Key(254, Extension = true)] int? Guest = null) : IOperation
{
    /// <summary>He may come back at once, after a ban, or never.</summary>
    public const byte Kick = 0, Ban = 1, Expel = 2;
}

/// <summary>For the owner of a world.</summary>
[Operation(QBOperationCodes.OwnerOperation)]
public sealed record OwnerOperation([Key(222)] byte Action, [Key(11)] int ProfileId) : IOperation
{
    /// <summary>The other may no longer build here.</summary>
    public const byte RevokeEditRights = 0;
}

/// <summary>The player has to go, or can't come in.</summary>
/// <param name="Reason">In the words of whoever has decided it.</param>
/// <param name="Hours">Until he may come back; 0 for a ban without an end.</param>
[Event(107, Extension = true)]
public sealed record PlayerRemoved([Key(222)] RemovalCause Cause, [Key(88)] string Reason, [Key(143)] int Hours) : IEvent;

public enum RemovalCause : byte
{
    Kicked,
    Banned,

    /// <summary>The owner doesn't let him build.</summary>
    NoBuilder,
}
