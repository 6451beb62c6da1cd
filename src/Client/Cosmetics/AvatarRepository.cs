namespace Pavuro.Client.Cosmetics;

/// <summary>The avatars that can be bought, by their places in the shop.</summary>
public sealed class AvatarRepository
{
    readonly SortedDictionary<int, AvatarRepositoryItem> items = [];

    public IReadOnlyCollection<AvatarRepositoryItem> Items => items.Values;

    /// <summary>The player has bought it.</summary>
    public void Remove(AvatarRepositoryItem item) => items.Remove(item.SlotPosition);

    public void AddItem(AvatarRepositoryItem item)
    {
        if (!items.TryAdd(item.SlotPosition, item))
            Log.Error($"Avatar with slotPosition: {item.SlotPosition} already exists in AvatarRepository");
    }
}

/// <summary>An avatar that can be bought.</summary>
public sealed class AvatarRepositoryItem(int avatarID, AvatarShopRecord record)
{
    public int AvatarID { get; } = avatarID;

    public string Name { get; } = record.Name ?? $"Avatar {avatarID}";

    /// <summary>What its maker calls it; nothing for one that comes with the game.</summary>
    public string Title { get; } = record.Name ?? "";

    /// <summary>A world package.</summary>
    public byte[] Data { get; } = record.Data;

    public int PriceGold { get; } = record.Price;

    public int SlotPosition { get; } = record.Slot;
}
