/*
 * Declares the messages that add and remove two kinds of link. A request to add names just the two
 * ends; the event that follows also carries the link's id under key 58, which a request to remove
 * must give.
 */
namespace Pavuro.Model;

/// <summary>Links the output of one object to the input of another.</summary>
[Operation(QBOperationCodes.AddLink)]
public sealed record AddLink([Key(57)] int Output, [Key(56)] int Input) : IOperation;

[Event(QBEventCodes.AddLink)]
public sealed record LinkAdded([Key(57)] int Output, [Key(56)] int Input, [Key(58)] int Link) : IEvent;

/// <summary>
/// Has no response, being a plain IOperation; LinkRemoved announces the removal.
/// </summary>
[Operation(QBOperationCodes.RemoveLink)]
public sealed record RemoveLink([Key(58)] int Link) : IOperation;

[Event(QBEventCodes.RemoveLink)]
public sealed record LinkRemoved([Key(58)] int Link) : IEvent;

/// <summary>Links an object connector to the object that it affects.</summary>
[Operation(QBOperationCodes.AddObjectLink)]
public sealed record AddObjectLink([Key(57)] int Connector, [Key(56)] int Object) : IOperation;

/// <summary>
/// Uses the same keys as LinkAdded, so the message code alone tells the two kinds apart.
/// </summary>
[Event(QBEventCodes.AddObjectLink)]
public sealed record ObjectLinkAdded([Key(57)] int Connector, [Key(56)] int Object, [Key(58)] int Link) : IEvent;

[Operation(QBOperationCodes.RemoveObjectLink)]
public sealed record RemoveObjectLink([Key(58)] int Link) : IOperation;

[Event(QBEventCodes.RemoveObjectLink)]
public sealed record ObjectLinkRemoved([Key(58)] int Link) : IEvent;
