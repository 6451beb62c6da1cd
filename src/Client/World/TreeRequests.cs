/*
 * Adds messages for creating, copying and regrouping world objects to the requests of a game. New
 * items go through Ask and can have a callback for the answer, while the others go through Send
 * and take none. Where an owner is needed, OwnerNumber turns the flag for local ownership into the
 * number that the message carries. Only the move to another group is checked here before it is
 * sent, against the tree that this client knows.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Requests to the game server about new objects, copies and groups.</summary>
public static class TreeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <param name="onAnswer">Never called by servers without extensions.</param>
        public void RequestBuiltInItem(BuiltInItem kind, int group, CubeModelOptions look, Vector3 position, Quaternion rotation,
            Vector3 scale, bool localOwner, bool transferOwnershipToServerOnLeave, Action<Answer>? onAnswer = null) =>
            requests.Ask(new RequestBuiltInItem(kind, group, look, requests.OwnerNumber(localOwner), transferOwnershipToServerOnLeave,
                position, rotation, scale), onAnswer);

        /// <param name="preview">Whether the player previews an item without having bought it.</param>
        public void AddItemToWorld(int item, int group, Vector3 position, Quaternion rotation, bool localOwner,
            bool transferOwnershipToServerOnLeave, bool preview, Action<Answer>? onAnswer = null)
        {
            // Logged before the message is made, so the log shows the attempt even if no answer
            // comes.
            Log.Info("AddItemToWorld");
            requests.Ask(new AddItemToWorld(item, group, requests.OwnerNumber(localOwner), transferOwnershipToServerOnLeave, position,
                rotation, preview), onAnswer);
        }

        public void AddPlanetToPlanet(int gameId, int subtreeId) => requests.Send(new AddPlanetToPlanet(gameId, subtreeId));

        /// <summary>Moves objects to another group. A group can't contain itself.</summary>
        public void TransferWorldObjectsToGroup(int group, int[] ids)
        {
            // Climbs from the target group through its parents. It ends at -1, which also stands
            // in for the parent of an object that this client doesn't know. Example: object 5 is
            // to go into group 9, which lies in 5. The climb visits 9, then 5, finds 5 among the
            // ids and refuses.
            for (int id = group; id != -1; id = requests.Game.WorldObjectClientManager.GetWorldObjectClient(id)?.GroupId ?? -1)
            {
                if (!ids.Contains(id))
                    continue;
                // One match refuses the whole request, including the ids that could have been
                // moved.
                Log.Error($"Trying to transfer WO {id} to itself !");
                return;
            }
            requests.Send(new TransferWorldObjectsToGroup(group, ids));
        }

        // Gives back nothing: the copy appears when WorldModule handles the server's message about
        // the cloned tree.
        public void CloneWorldObjectTree(int root, bool localOwner, bool preview, bool toRootGroup) =>
            requests.Send(new CloneWorldObjectTree(root, requests.OwnerNumber(localOwner), toRootGroup, preview));

        public void CloneWorldObjectTreeWithPosition(int root, Vector3 position, Quaternion rotation, bool localOwner,
            bool preview, bool toRootGroup,
            bool temporary) =>
                requests.Send(new CloneWorldObjectTreeWithPosition(root, requests.OwnerNumber(localOwner), toRootGroup, preview,
                temporary, position, rotation));

        /// <summary>The copy is removed after the round, and stores the id of its original.</summary>
        public void CloneTempWorldObjectWithOriginalReference(int root, Vector3 position, Quaternion rotation) =>
            requests.Send(new CloneTempWorldObjectWithOriginalReference(root, requests.OwnerNumber(localOwner: true), ToRootGroup: true,
                AsPreview: false, IsTemporary: true, position, rotation));
    }
}
