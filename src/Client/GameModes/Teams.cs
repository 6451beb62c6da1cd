using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Which players and objects are on a player's side, and where that side starts.</summary>
public static class Teams
{
    /// <summary>Nobody has a side where there are no teams to choose between.</summary>
    static bool AreThere => QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    extension(QBPlayer player)
    {
        public bool IsOnSameTeam(QBPlayer other) => AreThere && other.Team == player.Team;

        /// <summary>Whether an object belongs to the player's side.</summary>
        public bool IsOnSameTeam(QBWorldObjectClient wo)
        {
            if (!AreThere)
                return false;
            if (wo is ITeamInteractorNPC npc && wo.OwnerActorNr == 0)
                return npc.IsOnSameTeam(player.Team);
            return QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(wo.OwnerActorNr, out var owner)
                ? owner.Team == player.Team : wo.OwnerActorNr == player.ActorNr;
        }
    }

    extension(Styles)
    {
        /// <summary>With fewer than two teams in the world nobody wears a colour.</summary>
        public static Color GetTeamColor(QBTeam team, bool dark) =>
            Styles.GetColor(Styles.ColorOf(QBGameControllerBase.GameOrNone?.TeamManager is { TeamCount: > 1 } ? team : QBTeam.None, dark));

        /// <summary>For letters on dark ground.</summary>
        public static Color GetTeamTextColor(QBTeam team) => Color.Lerp(Styles.GetTeamColor(team, dark: false), Color.White, 0.3f);
    }

    extension(QBWorldObjectClientManager worldObjects)
    {
        /// <summary>Any of those where this player's team may start.</summary>
        public QBWorldObjectClient? GetValidSpawnPoint()
        {
            var spawnPoints = QBGameControllerBase.Game.TeamManager.GetOnlySpawnPointsForTeam(QBGameControllerBase.LocalPlayer.Team);
            if (spawnPoints.Count > 0)
                return spawnPoints[Random.Shared.Next(spawnPoints.Count)];
            Log.Error("No valid SpawnPoint on planet...");
            return null;
        }
    }
}

/// <summary>A creature or machine that takes a team's side by itself.</summary>
public interface ITeamInteractorNPC
{
    bool IsOnSameTeam(QBTeam team);
}
