using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The price that teams pay for a flag that ends the round.</summary>
public static class FlagPrice
{
    /// <summary>The lowest price in coins; 0 if a flag is free or there is none.</summary>
    public static int Of(QBTeam team) => QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.Flag)
        .Where(flag => IsFor(team, flag))
        .Select(Of).DefaultIfEmpty().Min();

    /// <summary>In worlds with only one team, players can't reach flags that belong to a team.</summary>
    public static bool IsFor(QBTeam team, QBWorldObjectClient flag) =>
        flag.Data?.GetValueOrDefault("team") is not int owner || owner == (int)QBTeam.None
            || owner == (int)team && QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    /// <summary>In coins; 0 if it is free.</summary>
    static int Of(QBWorldObjectClient flag) => flag.Data?.GetValueOrDefault("gameCoinAmount") as int? ?? 0;
}
