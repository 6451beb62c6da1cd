using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    public sealed partial class OperationRequests
    {
        /// <summary>Asks to remove an object with everything below it.</summary>
        public void UnregisterWorldObject(int id) => Send(QBOperationCodes.UnregisterWorldObject, new() { { Param.Object, id } });

        /// <summary>Tells where an object of this player is. Only the place where it comes to rest is sure to arrive.</summary>
        /// <param name="rotation">As <see cref="QuaternionCompression"/> writes it.</param>
        public void UpdateWorldObject(int id, Vector3 position, byte[] rotation, TransformPackageType packageType)
        {
            if (QBGameControllerBase.JoinState != QBJoinState.Playing)
                return;
            var parameters = new ParameterTable
            {
                { Param.Object, id }, { Param.Time, ServerTimeInMilliSeconds }, { Param.CompressedRotation, rotation }, { Param.TransformType, (byte)packageType },
            };
            TransformHelper.SetPosition(parameters, position);
            Send(QBOperationCodes.UpdateWorldObject, parameters, packageType == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);
        }

        /// <summary>Tells how the values of an object of this player have changed.</summary>
        public void UpdateWorldObjectRunTimeData(int id, DataDictionary delta) =>
            Send(QBOperationCodes.UpdateWorldObjectRunTimeData, new() { { Param.Object, id }, { Param.RuntimeData, delta } });

        /// <summary>Sends a message to the same object on all clients.</summary>
        public void WorldObjectRPC(int id, IDictionary<byte, object?> package)
        {
            var message = new ParameterTable();
            foreach (var (type, content) in package)
                message.Add(type, content!);
            Send(QBOperationCodes.WorldObjectRPCOperation, new() { { Param.Object, id }, { Param.ObjectMessage, message } });
        }

        /// <summary>Asks for a copy of an object with everything below it.</summary>
        /// <param name="setAsPreviewItem">Only to try it out before buying.</param>
        public void CloneWorldObjectTree(int rootId, bool localOwner, bool setAsPreviewItem, bool cloneToRootGroup) =>
            Send(QBOperationCodes.CloneWorldObjectTree, new()
            {
                { Param.Object, rootId }, { Param.Owner, localOwner ? QBGameControllerBase.LocalPlayer.ActorNr : 0 },
                { Param.ToRootGroup, cloneToRootGroup }, { Param.AsPreview, setAsPreviewItem },
            });

        /// <summary>Sends changed cubes.</summary>
        public void UpdatePrototype(int prototypeId, byte[] deltas) =>
            Send(QBOperationCodes.UpdatePrototype, new() { { Param.Prototype, prototypeId }, { Param.CubeDeltas, deltas } });

        /// <summary>Asks for a cube model that only this object shows.</summary>
        public void RequestWoUniquePrototype(int id) => Send(QBOperationCodes.RequestWoUniquePrototype, new() { { Param.Object, id } });
    }
}
