using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Objects of one kind in the world that players can only take or use with a certain tier.</summary>
/// <param name="Team">The team that can use them; QBTeam.None for all teams. Null if teams don't matter.</param>
public sealed record TierItems(QBTeam? Team, List<QBWorldObjectClient> Things)
{
    /// <summary>Items and vehicles that players can take.</summary>
    public static List<TierItems> LootOf(GamePassTier tier) =>
        [.. Of(tier).Where(static kind => IsLoot(kind.Value[0])).Select(static kind => new TierItems(null, kind.Value))];

    /// <summary>Triggers and teleporters that give players access to other places.</summary>
    public static List<TierItems> AccessOf(GamePassTier tier) =>
    [
        .. Of(tier).Where(static kind => IsAccess(kind.Key, kind.Value[0])).SelectMany(static kind => kind.Value.GroupBy(TeamOf))
            .Select(static things => new TierItems(things.Key, [.. things])),
    ];

    static IEnumerable<KeyValuePair<QBWorldObjectDocumentationType, List<QBWorldObjectClient>>> Of(GamePassTier tier) =>
        QBGameControllerBase.Game.GameTierShopRepository.GetTierItemData(tier)
            ?? Enumerable.Empty<KeyValuePair<QBWorldObjectDocumentationType, List<QBWorldObjectClient>>>();

    static bool IsLoot(QBWorldObjectClient thing) => thing is QBPickupItemBase or QBWorldObjectSpawnerVehicle;

    static bool IsAccess(QBWorldObjectDocumentationType type, QBWorldObjectClient thing) =>
        type is QBWorldObjectDocumentationType.PressurePlate or QBWorldObjectDocumentationType.Lever || thing is QBTeleporter;

    static QBTeam TeamOf(QBWorldObjectClient thing) => thing.Data?.GetValueOrDefault("team") is int team ? (QBTeam)team : QBTeam.None;
}
