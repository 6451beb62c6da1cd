/*
 * Sends requests about which avatar the player uses, what it wears and which avatars are offered
 * to others. An accessory is put on by its asset id, but afterwards taken off, moved or scaled by
 * its slot, so callers need both kinds of number. The catalogue is the exception to plain sending:
 * its request also attaches the handler that takes the answer.
 */
using Pavuro.Client.Cosmetics;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // What avatars are and wear.
    public sealed partial class OperationRequests
    {
        public void SetActiveAvatar(int avatarId) => Send(QBOperationCodes.SetActiveAvatar, new() { { Param.Avatar, avatarId } });

        public void ResetAvatar(int avatarId)
        {
            Log.Info("Reset ActiveAvatar  called");
            Send(QBOperationCodes.ResetAvatar, new() { { Param.Avatar, avatarId } });
        }

        /// <summary>
        /// Goes by an object's id under Param.Object, while ResetAvatar sends an avatar's id under
        /// Param.Avatar; don't swap the two.
        /// </summary>
        public void GetResetAvatar(int avatarWoId) => Send(QBOperationCodes.GetResetAvatar, new() { { Param.Object, avatarWoId } });

        /// <summary>Puts an accessory on.</summary>
        public void SetAvatarAccessorySlot(int bodyWoId, int assetId, float offset, float scale)
        {
            Log.Info("Set accessory slot");
            Send(QBOperationCodes.SetAvatarAccessorySlot, new()
            {
                { Param.Avatar, bodyWoId }, { Param.StreamedAsset, assetId }, { Param.Offset, offset }, { Param.Scale, scale },
            });
        }

        /// <summary>
        /// The slot travels under Param.Id here, but under Param.AccessorySlot in the updates of
        /// offset and scale, so one table doesn't fit all three.
        /// </summary>
        public void UnEquipAccessory(int bodyWoId, AccessorySlotType slot) =>
            Send(QBOperationCodes.UnEquipAccessory, new() { { Param.Avatar, bodyWoId }, { Param.Id, slot } });

        public void UpdateAvatarAccessoryOffset(int bodyWoId, AccessorySlotType slot, float offset) =>
            Send(QBOperationCodes.UpdateAvatarAccessoryOffset,
                new() { { Param.Avatar, bodyWoId }, { Param.AccessorySlot, slot }, { Param.Offset, offset } });

        public void UpdateAvatarAccessoryScale(int bodyWoId, AccessorySlotType slot, float scale) =>
            Send(QBOperationCodes.UpdateAvatarAccessoryScale,
                new() { { Param.Avatar, bodyWoId }, { Param.AccessorySlot, slot }, { Param.Scale, scale } });

        /// <summary>Asks for the catalogue of what avatars can wear.</summary>
        public void RequestAccessoryData()
        {
            // Attached before the request is sent, so that the handler is in place when the
            // catalogue arrives.
            networkGame.ReceivedAccessoryData += AccessoryDataManager.SetAccessoryData;
            Send(QBOperationCodes.RequestAccessoryData);
        }

        /// <summary>Offers an avatar to other players.</summary>
        public void AddAvatarToAvatarShopInventory(int woId, string name) =>
            Send(QBOperationCodes.AddAvatarToAvatarShopInventory, new() { { Param.Object, woId }, { Param.Name, name } });

        public void DeleteAvatarFromShopInventory(int woId) => Send(QBOperationCodes.DeleteAvatarFromShopInventory, new() { { Param.Object, woId } });
    }
}
