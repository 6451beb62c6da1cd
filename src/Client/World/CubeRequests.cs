using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Requests to the game server about cubes and terrain damage.</summary>
public static class CubeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Sends changed cubes.</summary>
        public void UpdatePrototype(int prototypeId, byte[] data) => requests.Send(new UpdatePrototype(prototypeId, data));

        public void UpdatePrototypeScale(int prototypeId, float scale) => requests.Send(new UpdatePrototypeScale(prototypeId, scale));

        /// <summary>Requests a prototype that only this object uses.</summary>
        public void RequestWoUniquePrototype(int id) => requests.Send(new RequestWoUniquePrototype(null, id));

        public void AutoRegisterLocalPrototype(int id, int prototypeId) => requests.Send(new RequestWoUniquePrototype(prototypeId, id));

        /// <summary>Sends explosions and single cubes of the terrain.</summary>
        public void SendRuntimeEventOperation(RuntimeEvent runtimeEvent) => requests.Send(new ChangeTerrain(runtimeEvent.Data));

        /// <summary>Requests that the terrain is restored as it was built.</summary>
        public void RequestResetTerrain() => requests.Send(new ResetTerrain());
    }
}
