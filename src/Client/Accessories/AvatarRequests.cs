/*
 * Turns calls about avatars, accessories, shop stock and highlights into messages to the server.
 * Methods with an onAnswer parameter use Ask, which takes the callback along with the message. The
 * others use Send, and a response to them arrives through handlers that are registered separately,
 * as AccessoriesModule does for SetActiveAvatar.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Accessories;

/// <summary>Requests to the game server about avatars and accessories.</summary>
public static class AvatarRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        // Takes no callback: the answer invokes the session's OnActiveAvatarSet listeners instead.
        public void SetActiveAvatar(int avatarId) => requests.Send(new SetActiveAvatar(avatarId));

        public void ResetAvatar(int avatarId, Action<Answer>? onAnswer)
        {
            Log.Info("Reset ActiveAvatar  called");
            requests.Ask(new ResetAvatar(avatarId), onAnswer);
        }

        public void GetResetAvatar(int avatarWoId) => requests.Send(new GetResetAvatar(avatarWoId));

        /// <summary>Equips an accessory.</summary>
        public void SetAvatarAccessorySlot(int bodyWoId, int assetId, float offset, float scale, Action<Answer>? onAnswer = null)
        {
            Log.Info("Set accessory slot");
            requests.Ask(new SetAvatarAccessorySlot(bodyWoId, assetId, offset, scale), onAnswer);
        }

        public void UnEquipAccessory(int bodyWoId, AccessorySlotType slot, Action<Answer>? onAnswer = null) =>
            requests.Ask(new UnEquipAccessory(bodyWoId, slot), onAnswer);

        public void UpdateAvatarAccessoryOffset(int bodyWoId, AccessorySlotType slot, float offset) =>
            requests.Send(new UpdateAvatarAccessoryOffset(bodyWoId, slot, offset));

        public void UpdateAvatarAccessoryScale(int bodyWoId, AccessorySlotType slot, float scale) =>
            requests.Send(new UpdateAvatarAccessoryScale(bodyWoId, slot, scale));

        /// <summary>Requests the accessory catalog.</summary>
        public void RequestAccessoryData()
        {
            // Subscribes before sending, so that the listener is in place when the response
            // arrives. SetAccessoryData removes itself as its first step, so every request has to
            // subscribe again. AccessoryDataManager.WhenReady calls this only while no request is
            // pending, which keeps it to one subscription per response.
            requests.Game.ReceivedAccessoryData += AccessoryDataManager.SetAccessoryData;
            requests.Send(new RequestAccessoryData());
        }

        /// <summary>Puts an avatar up for sale.</summary>
        public void AddAvatarToAvatarShopInventory(int woId, string name, Action<Answer>? onAnswer = null) =>
            requests.Ask(new AddAvatarToAvatarShopInventory(woId, name), onAnswer);

        public void DeleteAvatarFromShopInventory(int woId, Action<Answer>? onAnswer = null) =>
            requests.Ask(new DeleteAvatarFromShopInventory(woId), onAnswer);

        public void SetHighlightToSeen(int highlightId) => requests.Send(new SetHighlightToSeen(highlightId));

        public void ResetHighlights() => requests.Send(new ResetHighlights());
    }
}
