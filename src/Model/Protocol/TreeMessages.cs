using System.Numerics;

namespace Pavuro.Model;

/// <summary>Requests a new object of a built-in kind.</summary>
/// <param name="StaysOnLeave">Whether it stays when its owner leaves.</param>
[Operation(QBOperationCodes.RequestBuiltInItem, ExtensionResponse = true)]
public sealed record RequestBuiltInItem([Key(115)] BuiltInItem Kind, [Key(23)] int Group, [Key(245)] CubeModelOptions Look,
    [Key(20)] int Owner, [Key(39)] bool StaysOnLeave, [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation,
    [Key(31)] Vector3 Scale) : IAnsweredOperation;

/// <summary>The initial state of a new cube model. Not used for groups.</summary>
/// <param name="Scale">The size of its cubes.</param>
/// <param name="Material">The material of its first cube.</param>
public sealed record CubeModelOptions([Key(1)] float? Scale = null, [Key(2)] byte? Material = null, [Key(3)] int? ProfileId = null);

/// <summary>Adds an item from the inventory to the world.</summary>
/// <param name="IsPreview">Whether the player is testing the item before buying it.</param>
[Operation(QBOperationCodes.AddItemToWorld)]
public sealed record AddItemToWorld([Key(40)] int Item, [Key(23)] int Group, [Key(20)] int Owner, [Key(39)] bool StaysOnLeave,
    [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(125)] bool IsPreview) : IAnsweredOperation;

/// <summary>Adds a part of another world to this one.</summary>
[Operation(QBOperationCodes.AddPlanetToPlanet)]
public sealed record AddPlanetToPlanet([Key(86)] int World, [Key(22)] int Object) : IOperation;

/// <summary>Moves objects to another group.</summary>
[Operation(QBOperationCodes.TransferWorldObjectsToGroup)]
public sealed record TransferWorldObjectsToGroup([Key(22)] int Group, [Key(72)] int[] Objects) : IAnsweredOperation;

[Event(QBEventCodes.TransferWorldObjectsToGroup)]
public sealed record WorldObjectsTransferredToGroup([Key(22)] int Group, [Key(72)] int[] Objects) : IEvent;

/// <summary>Requests a copy of an object and its content.</summary>
/// <param name="ToRootGroup">If false, the copy is in the original's group.</param>
/// <param name="AsPreview">Whether the player is testing the object before buying it.</param>
[Operation(QBOperationCodes.CloneWorldObjectTree)]
public sealed record CloneWorldObjectTree([Key(22)] int Object, [Key(20)] int Owner, [Key(101)] bool ToRootGroup,
    [Key(127)] bool AsPreview) : IOperation<WorldObjectAnswer>;

/// <inheritdoc cref="CloneWorldObjectTree"/>
/// <param name="IsTemporary">Whether the copy is removed at the end of the round.</param>
[Operation(QBOperationCodes.CloneWorldObjectTreeWithPosition)]
public sealed record CloneWorldObjectTreeWithPosition([Key(22)] int Object, [Key(20)] int Owner, [Key(101)] bool ToRootGroup,
    [Key(127)] bool AsPreview, [Key(203)] bool IsTemporary, [Key(24)] Vector3 Position,
    [Key(27)] Quaternion Rotation) : IOperation<WorldObjectAnswer>;

/// <summary>Like <see cref="CloneWorldObjectTreeWithPosition"/>, but the copy stores the original's id.</summary>
[Operation(QBOperationCodes.CloneTempWorldObjectWithOriginalReference)]
public sealed record CloneTempWorldObjectWithOriginalReference([Key(22)] int Object, [Key(20)] int Owner, [Key(101)] bool ToRootGroup,
    [Key(127)] bool AsPreview, [Key(203)] bool IsTemporary, [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation) : IOperation;

/// <summary>
/// All clients create this copy themselves. They number its objects, links and object links consecutively, starting with the ids in this
/// message.
/// </summary>
public interface ITreeCloned
{
    int Owner { get; }

    bool ToRootGroup { get; }

    /// <summary>The profile id of the player who is testing it; 0 for nobody.</summary>
    int PreviewOwner { get; }

    /// <summary>The original and the copy.</summary>
    int[] Objects { get; }

    int FirstLink { get; }

    int FirstObjectLink { get; }
}

/// <inheritdoc cref="ITreeCloned"/>
[Event(QBEventCodes.CloneWorldObjectTree)]
public sealed record WorldObjectTreeCloned([Key(20)] int Owner, [Key(101)] bool ToRootGroup, [Key(128)] int PreviewOwner,
    [Key(72)] int[] Objects, [Key(58)] int FirstLink, [Key(92)] int FirstObjectLink) : IEvent, ITreeCloned;

/// <inheritdoc cref="ITreeCloned"/>
[Event(QBEventCodes.CloneWorldObjectTreeWithPosition)]
public sealed record WorldObjectTreeClonedWithPosition([Key(20)] int Owner, [Key(101)] bool ToRootGroup, [Key(128)] int PreviewOwner,
    [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(72)] int[] Objects, [Key(58)] int FirstLink,
    [Key(92)] int FirstObjectLink) : IEvent, ITreeCloned;

/// <inheritdoc cref="ITreeCloned"/>
[Event(QBEventCodes.CloneTempWorldObjectWithOriginalReferenceEvent)]
public sealed record TempWorldObjectCloned([Key(20)] int Owner, [Key(101)] bool ToRootGroup, [Key(128)] int PreviewOwner,
    [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(72)] int[] Objects, [Key(58)] int FirstLink,
    [Key(92)] int FirstObjectLink) : IEvent, ITreeCloned;

/// <summary>A part of the response to a query, or of new objects in the world.</summary>
public interface IQueryBatch
{
    byte[] Data { get; }

    /// <summary>The actor number of the player who sent the query.</summary>
    int Instigator { get; }

    QueryType Type { get; }

    /// <summary>The query's id. Null if there is only one part.</summary>
    int? Query { get; }

    bool? MoreFollow { get; }
}

/// <inheritdoc cref="IQueryBatch"/>
[Event(QBEventCodes.PendingByteDataBatch)]
public sealed record PendingByteDataBatch([Key(245)] byte[] Data, [Key(254)] int Instigator, [Key(133)] QueryType Type,
    [Key(99)] int? Query, [Key(100)] bool? MoreFollow) : IEvent, IQueryBatch;

/// <inheritdoc cref="IQueryBatch"/>
[Event(QBEventCodes.GetGameBatch)]
public sealed record GameBatch([Key(245)] byte[] Data, [Key(254)] int Instigator, [Key(133)] QueryType Type,
    [Key(99)] int? Query, [Key(100)] bool? MoreFollow) : IEvent, IQueryBatch;

/// <summary>A query has been sent completely.</summary>
[Event(QBEventCodes.GameQueryReady)]
public sealed record GameQueryReady([Key(99)] int Query) : IEvent;

/// <summary>The purpose of a data batch.</summary>
public enum QueryType : byte
{
    GameWorld = 0,
    Item = 1,
    AddToGameWorld = 2,
    AccessoryUserData = 3,
    Bodies = 4,
}
