/*
 * Keeps at most one winning condition of each kind in step with the objects that stand for it in
 * the world. The public Follow picks the condition's class and limit by object type, and the
 * private one compares them with the manager's tree, then adds, removes or adjusts. Rewards and
 * kill limits are read from the objects' own data.
 */
namespace Pavuro.Model;

/// <summary>Creates and updates winning conditions from the objects in a world, on server and clients.</summary>
public static class ModeObjects
{
    /// <summary>
    /// The types that have a case in Follow; other types fall through its switch without effect.
    /// </summary>
    public static readonly WorldObjectType[] Types =
    [
        WorldObjectType.Flag, WorldObjectType.TimeAttackFlag, WorldObjectType.CollectibleItem, WorldObjectType.KillLimit,
        WorldObjectType.OculusKillLimit,
        WorldObjectType.RoundCube,
    ];

    /// <summary>Updates the conditions after objects of a type were added, removed or changed.</summary>
    /// <param name="things">All existing objects of that type.</param>
    public static void Follow(this WinningConditionManager conditions, WorldObjectType type, IReadOnlyList<QBWorldObject> things)
    {
        switch (type)
        {
            case WorldObjectType.Flag:
                conditions.Follow(things, place => new FlagReached(place), 0);
                break;
            case WorldObjectType.TimeAttackFlag:
                conditions.Follow(things, place => new TimeAttackFlagReached(place), 0);
                break;
            case WorldObjectType.CollectibleItem:
                // The limit is the number of stars: with three placed and one deleted, it drops
                // from 3 to 2.
                conditions.Follow(things, place => new AllCollectiblesCollected(place, things.Count), things.Count);
                break;
            case WorldObjectType.KillLimit:
                // The first object decides the limit. The lambda runs only when a condition is
                // created, so things[0] exists then, while the last argument is also computed for
                // an empty list and gives 0.
                conditions.Follow(things, place => new KillLimit(place, KillLimitOf(things[0])), KillLimitOf(things.FirstOrDefault()));
                break;
            case WorldObjectType.OculusKillLimit:
                conditions.Follow(things, place => new OculusKillLimit(place, KillLimitOf(things[0])),
                    KillLimitOf(things.FirstOrDefault()));
                break;
            case WorldObjectType.RoundCube:
                conditions.Follow(things, place => new TimeLimit(place), 0);
                break;
        }
    }

    /// <summary>The maximum number of crystals that a player can get from an object once.</summary>
    public static int GamePointsOf(QBWorldObject thing) => thing.WorldObjectType switch
    {
        WorldObjectType.GamePoint => 1,
        WorldObjectType.GamePointChest => thing.GetSetting<int>("gamePointAmount"),
        WorldObjectType.KillLimit or WorldObjectType.OculusKillLimit => RewardOf(thing) * KillLimitOf(thing),
        WorldObjectType.CollectibleItem or WorldObjectType.Flag or WorldObjectType.TimeAttackFlag => RewardOf(thing),
        _ => 0,
    };

    /// <summary>The crystals that the builder has set.</summary>
    public static int RewardOf(QBWorldObject? thing) => thing?.Data?.GetValueOrDefault("gamePointAmount") as int? ?? 0;

    /// <summary>
    /// 0 when the object, its data or the entry is missing, or the entry isn't an int.
    /// </summary>
    public static int KillLimitOf(QBWorldObject? limit) => limit?.Data?.GetValueOrDefault("killLimit") as int? ?? 0;

    /// <summary>
    /// Makes one change at most per call. A new condition gets its limit from its constructor, and
    /// an unchanged limit isn't set again, because SetLimit raises events up to the root, which set
    /// WinningConditionFound.
    /// </summary>
    static void Follow<T>(this WinningConditionManager conditions, IReadOnlyList<QBWorldObject> things,
        Func<ConditionContext, T> create, int limit)
        where T : WinningCondition
    {
        var condition = conditions.GetSingletonWinnerConditionByType<T>();
        if (things.Count == 0 && condition != null)
            conditions.RemoveWinnerCondition(condition.ID);
        else if (things.Count > 0 && condition == null)
            conditions.CreateWinnerCondition(create);
        else if (condition != null && condition.Limit != limit)
            condition.SetLimit(limit);
    }
}
