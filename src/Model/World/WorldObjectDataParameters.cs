namespace Pavuro.Model;

/// <summary>The keys of a world object in a parameter table.</summary>
public enum WorldObjectDataParameters : byte
{
    Id = 0,
    /// <summary>The id of its group.</summary>
    GroudId = 1,
    ItemId = 2,
    WorldObjectType = 3,
    Position = 4,
    Rotation = 5,
    Scale = 6,
    Data = 7,
    RuntimeData = 8,
    OwnerActorNumber = 9,
    PreviewOwnerProfileId = 10,
}
