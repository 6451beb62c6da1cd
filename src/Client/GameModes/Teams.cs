using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Finds the players, objects and spawn points of a player's team.</summary>
public static class Teams
{
    /// <summary>With fewer than two teams, players have no team.</summary>
    static bool AreThere => QBGameControllerBase.Game.TeamManager.TeamCount > 1;

    extension(QBPlayer player)
    {
        public bool IsOnSameTeam(QBPlayer other) => AreThere && other.Team == player.Team;

        /// <summary>Whether an object belongs to the player's team.</summary>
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
        /// <summary>Worlds with fewer than two teams don't use team colors.</summary>
        public static Color GetTeamColor(QBTeam team, bool dark) =>
            Styles.GetColor(Styles.ColorOf(QBGameControllerBase.GameOrNull?.TeamManager is { TeamCount: > 1 } ? team : QBTeam.None, dark));

        /// <summary>For text on a dark background.</summary>
        public static Color GetTeamTextColor(QBTeam team) => Color.Lerp(Styles.GetTeamColor(team, dark: false), Color.White, 0.3f);
    }

    extension(QBWorldObjectClientManager worldObjects)
    {
        /// <summary>A random spawn point for the local player's team.</summary>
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

/// <summary>An NPC that belongs to a team.</summary>
public interface ITeamInteractorNPC
{
    bool IsOnSameTeam(QBTeam team);
}
