namespace Pavuro.Model;

/// <summary>Chooses the avatar with which the player is to appear.</summary>
[Operation(QBOperationCodes.SetActiveAvatar)]
public sealed record SetActiveAvatar([Key(126)] int Avatar) : IAnsweredOperation;

/// <summary>Which avatar the player has chosen.</summary>
[Event(QBEventCodes.GetActiveAvatar)]
public sealed record ActiveAvatarTold([Key(22)] int Avatar) : IEvent;

/// <summary>Makes an avatar what it was when the player got it.</summary>
[Operation(QBOperationCodes.ResetAvatar, ExtensionResponse = true)]
public sealed record ResetAvatar([Key(126)] int Avatar) : IAnsweredOperation;

[Operation(QBOperationCodes.GetResetAvatar)]
public sealed record GetResetAvatar([Key(22)] int Avatar) : IOperation;

/// <summary>What is known of all avatars in the avatar editor.</summary>
/// <param name="MetaData">A <see cref="QbAvatarMetaDataWoMap"/>.</param>
[Event(QBEventCodes.InitializeAvatarEdit)]
public sealed record AvatarEditInitialized([Key(164)] byte[] MetaData) : IEvent;

/// <param name="MetaData">A <see cref="QbAvatarMetaData"/>.</param>
[Event(QBEventCodes.UpdateAvatarMetaData)]
public sealed record AvatarMetaDataUpdated([Key(22)] int Avatar, [Key(165)] byte[] MetaData) : IEvent;

/// <summary>Asks for the catalogue of what avatars can wear; it comes as <see cref="QueryType.AccessoryUserData"/>.</summary>
[Operation(QBOperationCodes.RequestAccessoryData)]
public sealed record RequestAccessoryData : IOperation;

/// <summary>Puts an accessory on.</summary>
[Operation(QBOperationCodes.SetAvatarAccessorySlot)]
public sealed record SetAvatarAccessorySlot([Key(126)] int Body, [Key(105)] int StreamedAsset, [Key(114)] float Offset,
    [Key(34)] float Scale) : IAnsweredOperation;

[Operation(QBOperationCodes.UnEquipAccessory)]
public sealed record UnEquipAccessory([Key(126)] int Body, [Key(191)] AccessorySlotType Slot) : IAnsweredOperation;

[Operation(QBOperationCodes.UpdateAvatarAccessoryOffset)]
public sealed record UpdateAvatarAccessoryOffset([Key(126)] int Body, [Key(113)] AccessorySlotType Slot,
    [Key(114)] float Offset) : IOperation;

[Operation(QBOperationCodes.UpdateAvatarAccessoryScale)]
public sealed record UpdateAvatarAccessoryScale([Key(126)] int Body, [Key(113)] AccessorySlotType Slot,
    [Key(34)] float Scale) : IOperation;

/// <summary>The avatars that can be bought, by their numbers.</summary>
[Event(QBEventCodes.LargeDBQueryAvatarShopInventory)]
public sealed record AvatarShopListed([Key(245)] OrderedDictionary<int, AvatarShopRecord> Avatars) : IEvent;

/// <param name="Data">A world package.</param>
/// <param name="Name">As its maker calls it; null for what comes with the game.</param>
public sealed record AvatarShopRecord([Key(89)] byte[] Data, [Key(75)] int Price, [Key(98)] int Slot,
    [Key(10, Extension = true)] string? Name = null);

/// <summary>Offers an avatar to other players.</summary>
[Operation(QBOperationCodes.AddAvatarToAvatarShopInventory)]
public sealed record AddAvatarToAvatarShopInventory([Key(22)] int Avatar, [Key(166)] string Name) : IAnsweredOperation;

[Operation(QBOperationCodes.DeleteAvatarFromShopInventory)]
public sealed record DeleteAvatarFromShopInventory([Key(22)] int Avatar) : IAnsweredOperation;
