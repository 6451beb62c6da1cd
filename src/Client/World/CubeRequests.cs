using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>What the client asks of the game server about cubes, and what breaks them.</summary>
public static class CubeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Changed cubes.</summary>
        public void UpdatePrototype(int prototypeId, byte[] data) => requests.Send(new UpdatePrototype(prototypeId, data));

        public void UpdatePrototypeScale(int prototypeId, float scale) => requests.Send(new UpdatePrototypeScale(prototypeId, scale));

        /// <summary>Asks for a cube model that only this object shows.</summary>
        public void RequestWoUniquePrototype(int id) => requests.Send(new RequestWoUniquePrototype(null, id));

        public void AutoRegisterLocalPrototype(int id, int prototypeId) => requests.Send(new RequestWoUniquePrototype(prototypeId, id));

        /// <summary>Explosions and single cubes of the terrain.</summary>
        public void SendRuntimeEventOperation(RuntimeEvent runtimeEvent) => requests.Send(new ChangeTerrain(runtimeEvent.Data));

        /// <summary>The terrain becomes as it was built.</summary>
        public void RequestResetTerrain() => requests.Send(new ResetTerrain());
    }
}
