using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>What a team has to pay for a flag that ends the round.</summary>
public static class FlagPrice
{
    /// <summary>In coins, for the cheapest; 0 where none costs anything.</summary>
    public static int Of(QBTeam team) => QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.Flag)
        .Where(flag => IsFor(team, flag))
        .Select(Of).DefaultIfEmpty().Min();

    /// <summary>Where there is only one team, nobody reaches a flag that belongs to one.</summary>
    public static bool IsFor(QBTeam team, QBWorldObjectClient flag) =>
        flag.Data?.GetValueOrDefault("team") is not int owner || owner == (int)QBTeam.None
            || owner == (int)team && QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    /// <summary>In coins; 0 for none.</summary>
    static int Of(QBWorldObjectClient flag) => flag.Data?.GetValueOrDefault("gameCoinAmount") as int? ?? 0;
}
