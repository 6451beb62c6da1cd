namespace Pavuro.Client.Cosmetics;

/// <summary>An avatar that can be bought.</summary>
public sealed class AvatarRepositoryItem(int avatarID, ParameterTable table)
{
    public int AvatarID { get; } = avatarID;

    public string Name { get; } = $"Avatar {avatarID}";

    /// <summary>A world package.</summary>
    public byte[] Data { get; } = table.Get<byte[]>(89);

    public int PriceGold { get; } = table.Get<int>(75);

    public int SlotPosition { get; } = table.Get<int>(98);
}
