using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Requests about teams.</summary>
public static class GameModeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Ignored if the world doesn't have this team.</summary>
        public void SetTeam(QBTeam team)
        {
            if (requests.Game.TeamManager.IsTeamActive(team))
                requests.Send(new SetTeam(team));
        }
    }
}
