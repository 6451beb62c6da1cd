namespace Pavuro.Client.Accessories;

/// <summary>The avatars that are for sale, by shop slot.</summary>
public sealed class AvatarRepository
{
    readonly SortedDictionary<int, AvatarRepositoryItem> items = [];

    public IReadOnlyCollection<AvatarRepositoryItem> Items => items.Values;

    /// <summary>Call this when the player has bought the avatar.</summary>
    public void Remove(AvatarRepositoryItem item) => items.Remove(item.SlotPosition);

    public void AddItem(AvatarRepositoryItem item)
    {
        if (!items.TryAdd(item.SlotPosition, item))
            Log.Error($"Avatar with slotPosition: {item.SlotPosition} already exists in AvatarRepository");
    }
}

/// <summary>An avatar that is for sale.</summary>
public sealed class AvatarRepositoryItem(int avatarID, AvatarShopRecord record)
{
    public int AvatarID { get; } = avatarID;

    public string Name { get; } = record.Name ?? $"Avatar {avatarID}";

    /// <summary>The name given by its creator. Empty for avatars that come with the game.</summary>
    public string Title { get; } = record.Name ?? "";

    /// <summary>A serialized world package.</summary>
    public byte[] Data { get; } = record.Data;

    public int PriceGold { get; } = record.Price;

    public int SlotPosition { get; } = record.Slot;
}
