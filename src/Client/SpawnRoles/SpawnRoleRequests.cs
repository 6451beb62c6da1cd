using Pavuro.Client.Session;

namespace Pavuro.Client.SpawnRoles;

/// <summary>What the client asks of the game server about roles.</summary>
public static class SpawnRoleRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Asks for the role that an object of the world describes.</summary>
        public void CreateSpawnRole(int spawnerWoId) => requests.Send(new CreateSpawnRole(spawnerWoId));

        /// <param name="woId">The avatar that the player becomes.</param>
        public void SetActiveSpawnRole(int woId) => requests.Send(new SetActiveSpawnRole(woId));

        public void SetSpawnRoleBody(int creatorWoId, int bodyDbId) => requests.Send(new SetSpawnRoleBody(creatorWoId, bodyDbId));

        /// <summary>Asks for all bodies that roles can have.</summary>
        public void GetAvatarBodies() => requests.Send(new GetAvatarBodies());
    }
}
