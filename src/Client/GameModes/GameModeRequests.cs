using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>What the client tells the game server about teams.</summary>
public static class GameModeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Changes to a team that the world has.</summary>
        public void SetTeam(QBTeam team)
        {
            if (requests.Game.TeamManager.IsTeamActive(team))
                requests.Send(new SetTeam(team));
        }
    }
}
