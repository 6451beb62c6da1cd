using Pavuro.Client.Session;
using Pavuro.Network;

namespace Pavuro.Client.World;

/// <summary>Requests to the game server about world objects and their data.</summary>
public static class ObjectRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void RegisterWorldObject(WorldObjectType type, int group, DataDictionary data, Vector3 position,
            Quaternion rotation, Vector3 scale,
            bool localOwner, bool transferOwnershipToServerOnLeave) => requests.Send(new RegisterWorldObject(type, group, data,
                requests.OwnerNumber(localOwner), transferOwnershipToServerOnLeave, position, rotation, scale));

        public void UnregisterWorldObject(int id) => requests.Ask(new UnregisterWorldObject(id), answer =>
        {
            if (!answer.IsDone)
                requests.Game.WorldObjectClientManager.OnUnregisterWorldObjectRefused(id);
        });

        /// <summary>
        /// Prevents others from removing this object until the player edits another one. 0 for none. Servers without extensions ignore it.
        /// </summary>
        public void WorkInside(int id) => requests.Send(new SetEditedObject(id));

        /// <summary>
        /// Sends the position of an object. Moves may get lost, because the next one follows soon. Stops and jumps are reliable.
        /// </summary>
        public void UpdateWorldObject(int id, Vector3 position, RotationBytes rotation, TransformPackageType packageType)
        {
            if (QBGameControllerBase.JoinState == QBJoinState.Playing)
                requests.Send(new UpdateWorldObject(id, ServerTime.Milliseconds, position, rotation, packageType),
                    packageType == TransformPackageType.Interpolate ? Delivery.Sequenced : Delivery.Reliable);
        }

        /// <summary>
        /// Sends the position of a local player's object before it touches another object. The server validates the distance, and a
        /// teleporter may have moved the player a moment ago. For players in a vehicle, the vehicle's position is sent.
        /// </summary>
        public void ReportPlace(int id) => (requests.Game.TransformNetworkManager.GetNetworkObject(requests.Game.WorldObjectClientManager
            .GetWoIDWithLocalOwnerHighestInHierarchy(id)) as QBNetworkReporter)?.ReportNow();

        /// <summary>Changes one setting.</summary>
        /// <param name="path">The names that lead to the setting, separated by backslashes.</param>
        public void UpdateWorldObjectDataPartial(int id, string path, object value)
        {
            if (NestUnderPath(path, value) is { } data)
                requests.UpdateWorldObjectDataPartial(id, data);
            else
                Log.Error("Trying to update WO with an empty path key");
        }

        public void UpdateWorldObjectDataPartial(int id, DataDictionary data) => requests.Send(new UpdateWorldObjectDataPartial(id, data));

        /// <summary>Removes one setting.</summary>
        /// <param name="path">The names that lead to the setting, separated by backslashes.</param>
        public void RemoveWorldObjectDataPartial(int id, string path)
        {
            var data = NestUnderPath(path, "");
            if (data is null)
                Log.Error("Trying to remoe WO data with an empty path key");
            requests.RemoveWorldObjectDataPartial(id, data ?? []);
        }

        public void RemoveWorldObjectDataPartial(int id, DataDictionary data) => requests.Send(new RemoveWorldObjectDataPartial(id, data));

        /// <summary>Sends the changed runtime values of an object.</summary>
        public void UpdateWorldObjectRunTimeData(int id, DataDictionary data) => requests.Send(new UpdateWorldObjectRunTimeData(id, data));

        /// <summary>Sends a message to the same object on the other clients.</summary>
        public void WorldObjectRPC(int id, IDictionary<byte, object?> data) =>
            requests.Send(new CallWorldObject(id, ParameterTable.Of(data)));

        /// <summary>Takes, releases or transfers the ownership of an object.</summary>
        /// <param name="place">Final pose of the object within its group; null if it doesn't matter.</param>
        public void TransferOwnership(int id, int ownerActor, Transform? place = null)
        {
            var wo = QBGameControllerBase.WOCM.GetWorldObjectClient(id);
            requests.Send(new TransferOwnership(id, ownerActor, place is not null, place?.LocalPosition, place?.LocalRotation,
                place is null ? null : wo?.GroupId));
            if (wo is not null && (ownerActor != 0 || place is not null))
                PendingMove.Of(wo);
            wo?.PendingMove?.OnRequested(ownerActor, place);
        }

        /// <summary>Locks or unlocks an object and everything in it, so that others can't change it.</summary>
        public void LockHierarchy(int id, bool locks) => requests.Send(new LockHierarchy(id, locks));
    }

    /// <summary>Returns null for a path without names.</summary>
    static DataDictionary? NestUnderPath(string path, object value)
    {
        DataDictionary? data = null;
        foreach (string name in path.Split('\\', StringSplitOptions.RemoveEmptyEntries).Reverse())
            data = new() { { name, data ?? value } };
        return data;
    }
}
