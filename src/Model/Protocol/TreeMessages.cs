using System.Numerics;

namespace Pavuro.Model;

/// <summary>Asks for a new object of a kind that everybody has.</summary>
/// <param name="StaysOnLeave">Whether it stays when its owner leaves.</param>
[Operation(QBOperationCodes.RequestBuiltInItem, ExtensionResponse = true)]
public sealed record RequestBuiltInItem([Key(115)] BuiltInItem Kind, [Key(23)] int Group, [Key(245)] CubeModelWish Look,
    [Key(20)] int Owner, [Key(39)] bool StaysOnLeave, [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation,
    [Key(31)] Vector3 Scale) : IAnsweredOperation;

/// <summary>How a new cube model begins; a group needs nothing of it.</summary>
/// <param name="Scale">The size of its cubes.</param>
/// <param name="Material">Of its first cube.</param>
public sealed record CubeModelWish([Key(1)] float? Scale = null, [Key(2)] byte? Material = null, [Key(3)] int? ProfileId = null);

/// <summary>Puts an item of the inventory into the world.</summary>
/// <param name="IsPreview">The player tries out what he hasn't bought.</param>
[Operation(QBOperationCodes.AddItemToWorld)]
public sealed record AddItemToWorld([Key(40)] int Item, [Key(23)] int Group, [Key(20)] int Owner, [Key(39)] bool StaysOnLeave,
    [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(125)] bool IsPreview) : IAnsweredOperation;

/// <summary>Puts a part of another world into this one.</summary>
[Operation(QBOperationCodes.AddPlanetToPlanet)]
public sealed record AddPlanetToPlanet([Key(86)] int World, [Key(22)] int Object) : IOperation;

/// <summary>Moves objects into another group.</summary>
[Operation(QBOperationCodes.TransferWorldObjectsToGroup)]
public sealed record TransferWorldObjectsToGroup([Key(22)] int Group, [Key(72)] int[] Objects) : IAnsweredOperation;

[Event(QBEventCodes.TransferWorldObjectsToGroup)]
public sealed record WorldObjectsTransferredToGroup([Key(22)] int Group, [Key(72)] int[] Objects) : IEvent;

/// <summary>Asks for a copy of an object with all that is in it.</summary>
/// <param name="ToRootGroup">Else the copy stands in the group of the original.</param>
/// <param name="AsPreview">The player tries out what he hasn't bought.</param>
[Operation(QBOperationCodes.CloneWorldObjectTree)]
public sealed record CloneWorldObjectTree([Key(22)] int Object, [Key(20)] int Owner, [Key(101)] bool ToRootGroup,
    [Key(127)] bool AsPreview) : IOperation<WorldObjectAnswer>;

/// <inheritdoc cref="CloneWorldObjectTree"/>
/// <param name="IsTemporary">The copy goes with the round.</param>
[Operation(QBOperationCodes.CloneWorldObjectTreeWithPosition)]
public sealed record CloneWorldObjectTreeWithPosition([Key(22)] int Object, [Key(20)] int Owner, [Key(101)] bool ToRootGroup,
    [Key(127)] bool AsPreview, [Key(203)] bool IsTemporary, [Key(24)] Vector3 Position,
    [Key(27)] Quaternion Rotation) : IOperation<WorldObjectAnswer>;

/// <summary>As <see cref="CloneWorldObjectTreeWithPosition"/>; the copy knows what it was copied from.</summary>
[Operation(QBOperationCodes.CloneTempWorldObjectWithOriginalReference)]
public sealed record CloneTempWorldObjectWithOriginalReference([Key(22)] int Object, [Key(20)] int Owner, [Key(101)] bool ToRootGroup,
    [Key(127)] bool AsPreview, [Key(203)] bool IsTemporary, [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation) : IOperation;

/// <summary>
/// A copy that everybody makes by itself: objects, links and object links in it are numbered upwards from the first ones, which stand here.
/// </summary>
public interface ITreeCloned
{
    int Owner { get; }

    bool ToRootGroup { get; }

    /// <summary>The profile of the player who tries it out; 0 for none.</summary>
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

/// <summary>A piece of what somebody has asked for, or of objects that are new to the world.</summary>
public interface IQueryBatch
{
    byte[] Data { get; }

    /// <summary>The actor who asked.</summary>
    int Instigator { get; }

    QueryType Type { get; }

    /// <summary>The number of the query; none when it comes in one piece.</summary>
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

/// <summary>Nothing more follows for this query.</summary>
[Event(QBEventCodes.GameQueryReady)]
public sealed record GameQueryReady([Key(99)] int Query) : IEvent;

/// <summary>What a batch of game data belongs to.</summary>
public enum QueryType : byte
{
    GameWorld = 0,
    Item = 1,
    AddToGameWorld = 2,
    AccessoryUserData = 3,
    Bodies = 4,
}
