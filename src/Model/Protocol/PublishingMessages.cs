namespace Pavuro.Model;

/// <summary>A piece of something large. The answer asks for the next one.</summary>
/// <param name="Upload">The same for all pieces of a thing.</param>
[Operation(QBOperationCodes.UploadBytes)]
public sealed record UploadBytes([Key(191)] int Upload, [Key(245)] byte[] Data) : IAnsweredOperation;

/// <summary>Says what the last upload shows.</summary>
[Operation(QBOperationCodes.UploadScreenshot)]
public sealed record UploadScreenshot([Key(117)] ImageType Type) : IAnsweredOperation;

/// <summary>Gives players the world as it stands now.</summary>
/// <param name="HasNewPicture">Whether the last upload is a picture of it.</param>
[Operation(QBOperationCodes.PublishPlanet)]
public sealed record PublishPlanet([Key(64)] bool HasNewPicture) : IAnsweredOperation;

/// <summary>The world was published anew. The player is still in the former one, and finds the new one when he comes back.</summary>
[Event(116, Extension = true)]
public sealed record WorldRenewed : IEvent;

public sealed partial record JoinAnswer
{
    /// <summary>The level from which a player may publish.</summary>
    [Key(184)] public int PublishLevel { get; set; }

    [Key(82)] public bool IsPublished { get; set; }
}

/// <summary>What an uploaded picture shows.</summary>
public enum ImageType : byte
{
    Planet = 0,
    Avatar = 1,
    Item = 2,
}
