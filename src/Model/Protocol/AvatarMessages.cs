namespace Pavuro.Model;

/// <summary>Selects the player's avatar.</summary>
[Operation(QBOperationCodes.SetActiveAvatar)]
public sealed record SetActiveAvatar([Key(126)] int Avatar) : IAnsweredOperation;

/// <summary>Sends the player's current avatar.</summary>
[Event(QBEventCodes.GetActiveAvatar)]
public sealed record ActiveAvatarSent([Key(22)] int Avatar) : IEvent;

/// <summary>Resets an avatar to its original state.</summary>
[Operation(QBOperationCodes.ResetAvatar, ExtensionResponse = true)]
public sealed record ResetAvatar([Key(126)] int Avatar) : IAnsweredOperation;

[Operation(QBOperationCodes.GetResetAvatar)]
public sealed record GetResetAvatar([Key(22)] int Avatar) : IOperation;

/// <summary>The shop data of all avatars in the avatar editor.</summary>
/// <param name="MetaData">A <see cref="QbAvatarMetaDataWoMap"/>.</param>
[Event(QBEventCodes.InitializeAvatarEdit)]
public sealed record AvatarEditInitialized([Key(164)] byte[] MetaData) : IEvent;

/// <param name="MetaData">A <see cref="QbAvatarMetaData"/>.</param>
[Event(QBEventCodes.UpdateAvatarMetaData)]
public sealed record AvatarMetaDataUpdated([Key(22)] int Avatar, [Key(165)] byte[] MetaData) : IEvent;

/// <summary>Requests the accessory catalog, which is sent as <see cref="QueryType.AccessoryUserData"/>.</summary>
[Operation(QBOperationCodes.RequestAccessoryData)]
public sealed record RequestAccessoryData : IOperation;

/// <summary>Equips an accessory.</summary>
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

/// <summary>The avatars for sale, by id.</summary>
[Event(QBEventCodes.LargeDBQueryAvatarShopInventory)]
public sealed record AvatarShopListed([Key(245)] OrderedDictionary<int, AvatarShopRecord> Avatars) : IEvent;

/// <param name="Data">A world package.</param>
/// <param name="Name">The name chosen by the creator. Null for included avatars.</param>
public sealed record AvatarShopRecord([Key(89)] byte[] Data, [Key(75)] int Price, [Key(98)] int Slot,
    [Key(10, Extension = true)] string? Name = null);

/// <summary>Offers an avatar for sale.</summary>
[Operation(QBOperationCodes.AddAvatarToAvatarShopInventory)]
public sealed record AddAvatarToAvatarShopInventory([Key(22)] int Avatar, [Key(166)] string Name) : IAnsweredOperation;

[Operation(QBOperationCodes.DeleteAvatarFromShopInventory)]
public sealed record DeleteAvatarFromShopInventory([Key(22)] int Avatar) : IAnsweredOperation;
