namespace Pavuro.Model;

/// <summary>Fixed values of a kind of world object, which client and server know without telling each other.</summary>
public static class SharedWorldObjectValuesRepository
{
    /// <summary>The runtime value under which a temporary clone names the object that it was made from.</summary>
    public const string OriginalIdKey = "OriginalId";

    static readonly Dictionary<WorldObjectType, DataDictionary> values = new()
    {
        // In milliseconds.
        [WorldObjectType.AdvancedGhost] = new() { ["RespawnInterval"] = 15000 },
        [WorldObjectType.SentryGun] = new() { ["RespawnInterval"] = 15000 },
    };

    /// <summary>The caller's own copy of the kind's values; empty for most kinds.</summary>
    public static DataDictionary GetValues(WorldObjectType worldObjectType) =>
        values.TryGetValue(worldObjectType, out var found) ? HashtableFunctions.DeepCopyHashTable(found) : new();
}
