using Pavuro.Client.Session;

namespace Pavuro.Client.Roles;

/// <summary>Requests to the game server about classes.</summary>
public static class SpawnRoleRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Requests the class that a world object defines.</summary>
        public void CreateSpawnRole(int spawnerWoId, Action<Answer>? onAnswer = null) =>
            requests.Ask(new CreateSpawnRole(spawnerWoId), onAnswer);

        /// <param name="woId">Id of the new avatar.</param>
        public void SetActiveSpawnRole(int woId) => requests.Send(new SetActiveSpawnRole(woId));

        public void SetSpawnRoleBody(int creatorWoId, int bodyDbId) => requests.Send(new SetSpawnRoleBody(creatorWoId, bodyDbId));

        /// <summary>Requests all bodies that classes can have.</summary>
        public void GetAvatarBodies() => requests.Send(new GetAvatarBodies());
    }
}
