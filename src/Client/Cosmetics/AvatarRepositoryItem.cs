namespace Pavuro.Client.Cosmetics;

/// <summary>An avatar that can be bought.</summary>
public sealed class AvatarRepositoryItem(int avatarID, AvatarShopRecord record)
{
    public int AvatarID { get; } = avatarID;

    public string Name { get; } = $"Avatar {avatarID}";

    /// <summary>A world package.</summary>
    public byte[] Data { get; } = record.Data;

    public int PriceGold { get; } = record.Price;

    public int SlotPosition { get; } = record.Slot;
}
