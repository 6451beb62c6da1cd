namespace Pavuro.Model;

/// <summary>Uploads a part of a large file. The response requests the next part.</summary>
/// <param name="Upload">The same for all parts of a file.</param>
[Operation(QBOperationCodes.UploadBytes)]
public sealed record UploadBytes([Key(191)] int Upload, [Key(245)] byte[] Data) : IAnsweredOperation;

/// <summary>Sets the subject of the last uploaded image.</summary>
[Operation(QBOperationCodes.UploadScreenshot)]
public sealed record UploadScreenshot([Key(117)] ImageType Type) : IAnsweredOperation;

/// <summary>Publishes the world in its current state.</summary>
/// <param name="HasNewPicture">Whether the last upload is a new image of the world.</param>
[Operation(QBOperationCodes.PublishPlanet)]
public sealed record PublishPlanet([Key(64)] bool HasNewPicture) : IAnsweredOperation;

/// <summary>A new version of the world was published. The player stays in the old version, and gets the new one when rejoining.</summary>
[Event(116, Extension = true)]
public sealed record WorldRepublished : IEvent;

public sealed partial record JoinAnswer
{
    /// <summary>The minimum level for publishing.</summary>
    [Key(184)] public int PublishLevel { get; set; }

    [Key(82)] public bool IsPublished { get; set; }
}

/// <summary>The subject of an uploaded image.</summary>
public enum ImageType : byte
{
    Planet = 0,
    Avatar = 1,
    Item = 2,
}
