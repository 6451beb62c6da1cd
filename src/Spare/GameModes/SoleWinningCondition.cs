using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>For worlds that are played for one thing, besides the end of their time.</summary>
public static class SoleWinningCondition
{
    /// <summary>False for what wins a game in another way than the world's present one.</summary>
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
        // The whole tree hangs on its root, which is asked first.
        conditions.Traverse(root =>
        {
            count = ((WinningConditionGroup)root).Length;
            return true;
        });
        return count == 0 || conditions.GetSingletonWinnerConditionByType<T>() is not null
            || count == 1 && conditions.GetSingletonWinnerConditionByType<TimeLimit>() is not null;
    }

    /// <summary>The things that say how this world is won; null where it can't be.</summary>
    public static IReadOnlyList<QBWorldObjectClient>? GetPlacedWinningConditions()
    {
        foreach (var type in (ReadOnlySpan<WorldObjectType>)[WorldObjectType.OculusKillLimit, WorldObjectType.KillLimit,
            WorldObjectType.CollectibleItem, WorldObjectType.Flag])
            if (QBGameControllerBase.WOCM.GetWorldObjectsByType(type) is { Count: > 0 } placed)
                return placed;
        return null;
    }
}
