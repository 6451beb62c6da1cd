using System.Text.Json;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The XP rewards for the tiers of a game. The owner sets them, within limits.</summary>
static class TierRewards
{
    static readonly GamePassProgressionDataObjectSharedValidator limits = JsonText.Read<GamePassProgressionDataObjectSharedValidator>(
        (string)ObjectKinds.Of(WorldObjectType.GamePassProgressionDataObject)
            .GetRuntimeVariables()[GamePassProgressionDataObjectShared.ValidationKey]!);

    /// <param name="data">The game's settings for tiers.</param>
    public static IReadOnlyDictionary<GamePassTier, int> Of(DataDictionary data) =>
        limits.Validate(data.GetValueOrDefault(GamePassProgressionDataObjectShared.Key) is string text
            ? JsonText.Read<GamePassProgressionDataObjectShared>(text)
            : new(), false)
            .XpTierRewards.XpTierRewards;

    /// <inheritdoc cref="Of"/>
    public static bool AreGood(DataDictionary data)
    {
        try
        {
            return Of(data).Count > 0;
        }
        catch (Exception exception) when (exception is JsonException or ArgumentException or KeyNotFoundException)
        {
            return false;
        }
    }
}
