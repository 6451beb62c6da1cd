/*
 * Builds the requests that create, move, copy, change and remove world objects, and those for
 * their cube models and the terrain. The public methods hand an operation code to Send, usually
 * with a parameter table, and return nothing. Requests that place something share AddPose, copies
 * start from the Clone helpers, and NestUnderPath turns the path of a single setting into nested
 * data. UpdateWorldObject first checks the join state, and TransferWorldObjectsToGroup first walks
 * up the groups. When a check stops a request, the caller isn't told.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // World objects, their data and their cubes.
    public sealed partial class OperationRequests
    {
        /// <summary>
        /// The new object's id isn't known here, since nothing is returned. Position, rotation and
        /// scale are added by helpers that choose their own keys, so those keys aren't in the
        /// initial table.
        /// </summary>
        public void RegisterWorldObject(WorldObjectType type, int group, DataDictionary data, Vector3 position, Quaternion rotation, Vector3 scale,
            bool localOwner, bool transferOwnershipToServerOnLeave)
        {
            ParameterTable parameters = new()
            {
                { Param.ObjectType, type }, { Param.Group, group }, { Param.Data, data }, { Param.Owner, OwnerNumber(localOwner) },
                { Param.StaysOnLeave, transferOwnershipToServerOnLeave },
            };
            AddPose(parameters, position, rotation);
            TransformHelper.SetScale(parameters, scale);
            Send(QBOperationCodes.RegisterWorldObject, parameters);
        }

        public void UnregisterWorldObject(int id) => Send(QBOperationCodes.UnregisterWorldObject, new() { { Param.Object, id } });

        /// <summary>Tells the others where an object is. A move may get lost, for the next follows soon; a stop arrives.</summary>
        /// <param name="rotation">In three bytes, see <see cref="QuaternionCompression"/>.</param>
        public void UpdateWorldObject(int id, Vector3 position, byte[] rotation, TransformPackageType packageType)
        {
            // Outside the Playing state even a stop is dropped, and nothing is kept to be sent
            // later.
            if (QBGameControllerBase.JoinState != QBJoinState.Playing)
                return;
            // The time is the server's and not the local clock's, so it has the same base
            // whichever client sends it.
            ParameterTable parameters = new() { { Param.Object, id }, { Param.Time, ServerTimeInMilliSeconds } };
            TransformHelper.SetPosition(parameters, position);
            // AddPose can't be used here, because the rotation is already compressed and has its
            // own key.
            parameters.Add(Param.CompressedRotation, rotation);
            parameters.Add(Param.TransformType, packageType);
            Send(QBOperationCodes.UpdateWorldObject, parameters, packageType == TransformPackageType.Stop ? Delivery.Reliable : Delivery.Sequenced);
        }

        /// <summary>Changes one setting.</summary>
        /// <param name="path">The names that lead to it, with backslashes between them.</param>
        public void UpdateWorldObjectDataPartial(int id, string path, object value)
        {
            // Null means that the path had no names, as with an empty one or one of backslashes
            // alone. There is then no setting to address, so nothing is sent.
            if (NestUnderPath(path, value) is { } data)
                UpdateWorldObjectDataPartial(id, data);
            else
                Log.Error("Trying to update WO with an empty path key");
        }

        /// <summary>
        /// Takes data that is already nested, so several settings can be changed with one request.
        /// </summary>
        public void UpdateWorldObjectDataPartial(int id, DataDictionary data) =>
            Send(QBOperationCodes.UpdateWorldObjectDataPartial, new() { { Param.Object, id }, { Param.Data, data } });

        /// <summary>Removes one setting, found as in <see cref="UpdateWorldObjectDataPartial(int, string, object)"/>.</summary>
        public void RemoveWorldObjectDataPartial(int id, string path)
        {
            // Nested in the same way as for an update, so the same path finds the same setting.
            var data = NestUnderPath(path, "");
            if (data is null)
                Log.Error("Trying to remoe WO data with an empty path key");
            RemoveWorldObjectDataPartial(id, data ?? []);
        }

        /// <summary>
        /// The data goes under Param.RemovedData here and under Param.Data in an update.
        /// </summary>
        public void RemoveWorldObjectDataPartial(int id, DataDictionary data) =>
            Send(QBOperationCodes.RemoveWorldObjectDataPartial, new() { { Param.Object, id }, { Param.RemovedData, data } });

        /// <summary>Tells the others which values of an object have changed.</summary>
        public void UpdateWorldObjectRunTimeData(int id, DataDictionary data) =>
            Send(QBOperationCodes.UpdateWorldObjectRunTimeData, new() { { Param.Object, id }, { Param.RuntimeData, data } });

        /// <summary>Sends a message to the same object on the other clients.</summary>
        public void WorldObjectRPC(int id, IDictionary<byte, object?> data) =>
            Send(QBOperationCodes.WorldObjectRPCOperation, new() { { Param.Object, id }, { Param.ObjectMessage, ParameterTable.Of(data) } });

        /// <summary>Takes an object over, or gives it up, or hands it on.</summary>
        /// <param name="place">Where the object stays, within its group; null when that doesn't matter.</param>
        public void TransferOwnership(int id, int ownerActor, Transform? place = null)
        {
            // HasTransform says whether a pose is in the table, because without a place its keys
            // are missing altogether.
            ParameterTable parameters = new() { { Param.Object, id }, { Param.Owner, ownerActor }, { Param.HasTransform, place is not null } };
            // Local values, because the place is meant within the object's group; world values
            // would shift an object whose group isn't at the origin.
            if (place is not null)
                AddPose(parameters, place.LocalPosition, place.LocalRotation);
            Send(QBOperationCodes.TransferOwnership, parameters);
        }

        /// <summary>Keeps others from changing an object and all that is in it, or no longer does.</summary>
        public void LockHierarchy(int id, bool locks) => Send(QBOperationCodes.LockHierarchy, new() { { Param.Object, id }, { Param.Locks, locks } });

        /// <summary>Moves objects into another group. A group can't lie within itself.</summary>
        public void TransferWorldObjectsToGroup(int group, int[] ids)
        {
            // Starts at the target itself and climbs through the groups around it, until -1 or an
            // object that the client doesn't know. If group 5 lies in group 3, moving [3, 8] into
            // 5 passes 5, finds 3 among the ids and stops, for 3 would end up within itself.
            for (int id = group; id != -1; id = networkGame.WorldObjectClientManager.GetWorldObjectClient(id)?.GroupId ?? -1)
            {
                if (!ids.Contains(id))
                    continue;
                Log.Error($"Trying to transfer WO {id} to itself !");
                // One bad id refuses the whole move: in the example, object 8 stays where it is
                // too.
                return;
            }
            Send(QBOperationCodes.TransferWorldObjectsToGroup, new() { { Param.Object, group }, { Param.Objects, ids } });
        }

        /// <summary>
        /// Sends no pose and no IsTemporary entry; use the variant with a position where either
        /// matters.
        /// </summary>
        public void CloneWorldObjectTree(int root, bool localOwner, bool preview, bool toRootGroup) =>
            Send(QBOperationCodes.CloneWorldObjectTree, Clone(root, localOwner, preview, toRootGroup));

        public void CloneWorldObjectTreeWithPosition(int root, Vector3 position, Quaternion rotation, bool localOwner, bool preview, bool toRootGroup,
            bool temporary) =>
            Send(QBOperationCodes.CloneWorldObjectTreeWithPosition, Clone(root, position, rotation, localOwner, preview, toRootGroup, temporary));

        /// <summary>The copy goes with the round, and knows what it was copied from.</summary>
        public void CloneTempWorldObjectWithOriginalReference(int root, Vector3 position, Quaternion rotation) =>
            Send(QBOperationCodes.CloneTempWorldObjectWithOriginalReference,
                Clone(root, position, rotation, localOwner: true, preview: false, toRootGroup: true, temporary: true));

        /// <summary>
        /// The two ids have different meanings and keys: the game goes under Param.World and the
        /// subtree under Param.Object.
        /// </summary>
        public void AddPlanetToPlanet(int gameId, int subtreeId) =>
            Send(QBOperationCodes.AddPlanetToPlanet, new() { { Param.World, gameId }, { Param.Object, subtreeId } });

        /// <summary>
        /// Parallel to RegisterWorldObject, but a built-in kind replaces the object type, and the
        /// data is a parameter table under Param.Payload instead of a dictionary under Param.Data.
        /// </summary>
        public void RequestBuiltInItem(BuiltInItem kind, int group, ParameterTable data, Vector3 position, Quaternion rotation, Vector3 scale,
            bool localOwner, bool transferOwnershipToServerOnLeave)
        {
            ParameterTable parameters = new()
            {
                { Param.BuiltInItem, kind }, { Param.Group, group }, { Param.Payload, data }, { Param.Owner, OwnerNumber(localOwner) },
                { Param.StaysOnLeave, transferOwnershipToServerOnLeave },
            };
            AddPose(parameters, position, rotation);
            TransformHelper.SetScale(parameters, scale);
            Send(QBOperationCodes.RequestBuiltInItem, parameters);
        }

        /// <param name="preview">The player tries out what he hasn't bought.</param>
        public void AddItemToWorld(int item, int group, Vector3 position, Quaternion rotation, bool localOwner, bool transferOwnershipToServerOnLeave,
            bool preview)
        {
            Log.Info("AddItemToWorld");
            ParameterTable parameters = new()
            {
                { Param.Item, item }, { Param.Group, group }, { Param.Owner, OwnerNumber(localOwner) },
                { Param.StaysOnLeave, transferOwnershipToServerOnLeave },
            };
            // Only position and rotation follow. Unlike RegisterWorldObject and
            // RequestBuiltInItem, this request carries no scale.
            AddPose(parameters, position, rotation);
            parameters.Add(Param.IsPreview, preview);
            Send(QBOperationCodes.AddItemToWorld, parameters);
        }

        /// <summary>Changed cubes.</summary>
        public void UpdatePrototype(int prototypeId, byte[] data) =>
            Send(QBOperationCodes.UpdatePrototype, new() { { Param.Prototype, prototypeId }, { Param.CubeDeltas, data } });

        public void UpdatePrototypeScale(int prototypeId, float scale) =>
            Send(QBOperationCodes.UpdatePrototypeScale, new() { { Param.Prototype, prototypeId }, { Param.Scale, scale } });

        /// <summary>Asks for a cube model that only this object shows.</summary>
        public void RequestWoUniquePrototype(int id) => Send(QBOperationCodes.RequestWoUniquePrototype, new() { { Param.Object, id } });

        /// <summary>
        /// Uses the same operation code as RequestWoUniquePrototype; the added prototype id is what
        /// sets the two requests apart, so it mustn't be left out.
        /// </summary>
        public void AutoRegisterLocalPrototype(int id, int prototypeId) =>
            Send(QBOperationCodes.RequestWoUniquePrototype, new() { { Param.Prototype, prototypeId }, { Param.Object, id } });

        /// <summary>Explosions and single cubes of the terrain.</summary>
        public void SendRuntimeEventOperation(RuntimeEvent runtimeEvent) =>
            Send(QBOperationCodes.RuntimeEvent, new() { { Param.Payload, runtimeEvent.Data } });

        /// <summary>The terrain becomes as it was built.</summary>
        public void RequestResetTerrain() => Send(QBOperationCodes.ResetTerrain);

        /// <summary>
        /// Writes the full rotation, so it suits requests that place an object once, not the
        /// compressed updates of a moving one.
        /// </summary>
        static void AddPose(ParameterTable parameters, Vector3 position, Quaternion rotation)
        {
            TransformHelper.SetPosition(parameters, position);
            TransformHelper.SetRotation(parameters, rotation);
        }

        /// <summary>Null for a path without names.</summary>
        static DataDictionary? NestUnderPath(string path, object value)
        {
            // Built from the innermost name outwards, hence the reversed order. For a\b with the
            // value 5, the first pass finds data null and makes { b: 5 }, and the second wraps
            // that as { a: { b: 5 } }. Empty names are skipped, so a doubled or leading backslash
            // changes nothing.
            DataDictionary? data = null;
            foreach (string name in path.Split('\\', StringSplitOptions.RemoveEmptyEntries).Reverse())
                data = new() { { name, data ?? value } };
            return data;
        }

        /// <summary>
        /// The entries that every copy needs. The overload with a pose builds on this table, so an
        /// entry added here reaches all the clone requests.
        /// </summary>
        ParameterTable Clone(int root, bool localOwner, bool preview, bool toRootGroup) => new()
        {
            { Param.Object, root }, { Param.Owner, OwnerNumber(localOwner) }, { Param.ToRootGroup, toRootGroup }, { Param.AsPreview, preview },
        };

        /// <summary>
        /// Adds the pose and whether the copy is temporary. Both flags before it are bools too, so
        /// callers should take care with their order or name them.
        /// </summary>
        ParameterTable Clone(int root, Vector3 position, Quaternion rotation, bool localOwner, bool preview, bool toRootGroup, bool temporary)
        {
            var parameters = Clone(root, localOwner, preview, toRootGroup);
            parameters.Add(Param.IsTemporary, temporary);
            AddPose(parameters, position, rotation);
            return parameters;
        }
    }
}
