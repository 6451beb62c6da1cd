namespace Pavuro.Client.Cosmetics;

/// <summary>The avatars that can be bought, by their places in the shop.</summary>
public sealed class AvatarRepository
{
    readonly SortedDictionary<int, AvatarRepositoryItem> items = [];

    public IReadOnlyCollection<AvatarRepositoryItem> Items => items.Values;

    public void AddItem(AvatarRepositoryItem item)
    {
        if (!items.TryAdd(item.SlotPosition, item))
            Log.Error($"Avatar with slotPosition: {item.SlotPosition} already exists in AvatarRepository");
    }
}
