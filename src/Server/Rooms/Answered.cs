using System.Collections.Frozen;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The operations whose answer a client knows what to do with. Many wait for it with a window that only the answer closes,
/// so these are answered even when no area handles them.
/// </summary>
static class Answered
{
    static readonly FrozenSet<QBOperationCodes> codes = new HashSet<QBOperationCodes>
    {
        QBOperationCodes.UnregisterWorldObject, QBOperationCodes.UpdateWorldObjectData, QBOperationCodes.TransferOwnership,
        QBOperationCodes.PublishPlanet, QBOperationCodes.RequestFriendshipByProfileID, QBOperationCodes.LockHierarchy,
        QBOperationCodes.UploadScreenshot, QBOperationCodes.RequestWoUniquePrototype, QBOperationCodes.TransferWorldObjectsToGroup,
        QBOperationCodes.CloneWorldObjectTree, QBOperationCodes.PurchaseProduct, QBOperationCodes.AddItemToWorld,
        QBOperationCodes.AddWorldObjectToInventory, QBOperationCodes.AddWorldObjectToInventoryDev, QBOperationCodes.SetActiveAvatar,
        QBOperationCodes.AddItemToMarketPlace, QBOperationCodes.RemoveItemFromMarketPlace, QBOperationCodes.SetAvatarAccessorySlot,
        QBOperationCodes.AttachWorldObjectToSeat, QBOperationCodes.DetachWorldObjectFromVehicle, QBOperationCodes.SpawnVehicleWithDriver,
        QBOperationCodes.AddAvatarToAvatarShopInventory, QBOperationCodes.DeleteAvatarFromShopInventory, QBOperationCodes.UploadBytes,
        QBOperationCodes.CloneWorldObjectTreeWithPosition, QBOperationCodes.SetFirstTimeEvent,
        QBOperationCodes.ClaimPlayingNewGameRewardedGold, QBOperationCodes.UnEquipAccessory, QBOperationCodes.GetThemesData,
        QBOperationCodes.UpdateGold, QBOperationCodes.CreateSpawnRole, QBOperationCodes.Join,
    }.ToFrozenSet();

    public static bool Contains(QBOperationCodes code) => codes.Contains(code);
}
