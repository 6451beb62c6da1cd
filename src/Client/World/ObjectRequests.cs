using Pavuro.Client.Session;
using Pavuro.Network;

namespace Pavuro.Client.World;

/// <summary>What the client asks of the game server about world objects and their data.</summary>
public static class ObjectRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void RegisterWorldObject(WorldObjectType type, int group, DataDictionary data, Vector3 position,
            Quaternion rotation, Vector3 scale,
            bool localOwner, bool transferOwnershipToServerOnLeave) => requests.Send(new RegisterWorldObject(type, group, data,
                requests.OwnerNumber(localOwner), transferOwnershipToServerOnLeave, position, rotation, scale));

        public void UnregisterWorldObject(int id)
        {
            requests.Send(new UnregisterWorldObject(id));
            requests.Game.WorldObjectClientManager.PendingRemovals.Enqueue(id);
        }

        /// <summary>
        /// Nobody else can remove that object until he works elsewhere. 0 for none. Servers without extensions don't prevent it.
        /// </summary>
        public void WorkInside(int id) => requests.Send(new WorkInside(id));

        /// <summary>Tells the others where an object is. A move may get lost, for the next follows soon; stops and jumps arrive.</summary>
        public void UpdateWorldObject(int id, Vector3 position, RotationBytes rotation, TransformPackageType packageType)
        {
            if (QBGameControllerBase.JoinState == QBJoinState.Playing)
                requests.Send(new UpdateWorldObject(id, ServerTime.Milliseconds, position, rotation, packageType),
                    packageType == TransformPackageType.Interpolate ? Delivery.Sequenced : Delivery.Reliable);
        }

        /// <summary>
        /// Tells where something of this player's is before it touches a thing: the server looks whether that can be, and a teleporter may
        /// have put it there a moment ago. Who sits in a vehicle is where that is.
        /// </summary>
        public void ReportPlace(int id) => (requests.Game.TransformNetworkManager.GetNetworkObject(requests.Game.WorldObjectClientManager
            .GetWoIDWithLocalOwnerHighestInHierarchy(id)) as QBNetworkReporter)?.ReportNow();

        /// <summary>Changes one setting.</summary>
        /// <param name="path">The names that lead to it, with backslashes between them.</param>
        public void UpdateWorldObjectDataPartial(int id, string path, object value)
        {
            if (NestUnderPath(path, value) is { } data)
                requests.UpdateWorldObjectDataPartial(id, data);
            else
                Log.Error("Trying to update WO with an empty path key");
        }

        public void UpdateWorldObjectDataPartial(int id, DataDictionary data) => requests.Send(new UpdateWorldObjectDataPartial(id, data));

        /// <summary>Removes one setting.</summary>
        /// <param name="path">The names that lead to it, with backslashes between them.</param>
        public void RemoveWorldObjectDataPartial(int id, string path)
        {
            var data = NestUnderPath(path, "");
            if (data is null)
                Log.Error("Trying to remoe WO data with an empty path key");
            requests.RemoveWorldObjectDataPartial(id, data ?? []);
        }

        public void RemoveWorldObjectDataPartial(int id, DataDictionary data) => requests.Send(new RemoveWorldObjectDataPartial(id, data));

        /// <summary>Tells the others which values of an object have changed.</summary>
        public void UpdateWorldObjectRunTimeData(int id, DataDictionary data) => requests.Send(new UpdateWorldObjectRunTimeData(id, data));

        /// <summary>Sends a message to the same object on the other clients.</summary>
        public void WorldObjectRPC(int id, IDictionary<byte, object?> data) =>
            requests.Send(new CallWorldObject(id, ParameterTable.Of(data)));

        /// <summary>Takes an object over, or gives it up, or hands it on.</summary>
        /// <param name="place">Where the object stays, within its group; null when that doesn't matter.</param>
        public void TransferOwnership(int id, int ownerActor, Transform? place = null) =>
            requests.Send(new TransferOwnership(id, ownerActor, place is not null, place?.LocalPosition, place?.LocalRotation));

        /// <summary>Keeps others from changing an object and all that is in it, or no longer does.</summary>
        public void LockHierarchy(int id, bool locks) => requests.Send(new LockHierarchy(id, locks));
    }

    /// <summary>Null for a path without names.</summary>
    static DataDictionary? NestUnderPath(string path, object value)
    {
        DataDictionary? data = null;
        foreach (string name in path.Split('\\', StringSplitOptions.RemoveEmptyEntries).Reverse())
            data = new() { { name, data ?? value } };
        return data;
    }
}
