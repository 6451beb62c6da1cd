using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>For worlds with a single winning condition besides the time limit.</summary>
public static class SoleWinningCondition
{
    /// <summary>Returns false for objects that would add another kind of winning condition than the current one.</summary>
    public static bool IsItemAnAllowedWinningCondition(this WinningConditionManager conditions, WorldObjectType type) => type switch
    {
        WorldObjectType.Flag => conditions.CanPlaceWinningCondition<FlagReached>(),
        WorldObjectType.CollectibleItem => conditions.CanPlaceWinningCondition<AllCollectiblesCollected>(),
        WorldObjectType.KillLimit => conditions.CanPlaceWinningCondition<KillLimit>(),
        WorldObjectType.OculusKillLimit => conditions.CanPlaceWinningCondition<OculusKillLimit>(),
        _ => true,
    };

    public static bool CanPlaceWinningCondition<T>(this WinningConditionManager conditions) where T : WinningCondition
    {
        int count = 0;
        // The traversal starts at the root, which contains the whole tree.
        conditions.Traverse(root =>
        {
            count = ((WinningConditionGroup)root).Length;
            return true;
        });
        return count == 0 || conditions.GetSingletonWinnerConditionByType<T>() is not null
            || count == 1 && conditions.GetSingletonWinnerConditionByType<TimeLimit>() is not null;
    }

    /// <summary>Returns the world objects that define the winning condition, or null if there are none.</summary>
    public static IReadOnlyList<QBWorldObjectClient>? GetPlacedWinningConditions()
    {
        foreach (var type in (ReadOnlySpan<WorldObjectType>)[WorldObjectType.OculusKillLimit, WorldObjectType.KillLimit,
            WorldObjectType.CollectibleItem, WorldObjectType.Flag])
            if (QBGameControllerBase.WOCM.GetWorldObjectsByType(type) is { Count: > 0 } placed)
                return placed;
        return null;
    }
}
