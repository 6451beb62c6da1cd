using Pavuro.Client.Session;

namespace Pavuro.Client.Accessories;

/// <summary>Requests to the game server about avatars and accessories.</summary>
public static class AvatarRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void SetActiveAvatar(int avatarId) => requests.Send(new SetActiveAvatar(avatarId));

        public void ResetAvatar(int avatarId)
        {
            Log.Info("Reset ActiveAvatar  called");
            requests.Send(new ResetAvatar(avatarId));
        }

        public void GetResetAvatar(int avatarWoId) => requests.Send(new GetResetAvatar(avatarWoId));

        /// <summary>Equips an accessory.</summary>
        public void SetAvatarAccessorySlot(int bodyWoId, int assetId, float offset, float scale)
        {
            Log.Info("Set accessory slot");
            requests.Send(new SetAvatarAccessorySlot(bodyWoId, assetId, offset, scale));
        }

        public void UnEquipAccessory(int bodyWoId, AccessorySlotType slot) => requests.Send(new UnEquipAccessory(bodyWoId, slot));

        public void UpdateAvatarAccessoryOffset(int bodyWoId, AccessorySlotType slot, float offset) =>
            requests.Send(new UpdateAvatarAccessoryOffset(bodyWoId, slot, offset));

        public void UpdateAvatarAccessoryScale(int bodyWoId, AccessorySlotType slot, float scale) =>
            requests.Send(new UpdateAvatarAccessoryScale(bodyWoId, slot, scale));

        /// <summary>Requests the accessory catalog.</summary>
        public void RequestAccessoryData()
        {
            requests.Game.ReceivedAccessoryData += AccessoryDataManager.SetAccessoryData;
            requests.Send(new RequestAccessoryData());
        }

        /// <summary>Puts an avatar up for sale.</summary>
        public void AddAvatarToAvatarShopInventory(int woId, string name) => requests.Send(new AddAvatarToAvatarShopInventory(woId, name));

        public void DeleteAvatarFromShopInventory(int woId) => requests.Send(new DeleteAvatarFromShopInventory(woId));

        public void SetHighlightToSeen(int highlightId) => requests.Send(new SetHighlightToSeen(highlightId));

        public void ResetHighlights() => requests.Send(new ResetHighlights());
    }
}
