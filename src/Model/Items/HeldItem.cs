namespace Pavuro.Model;

/// <summary>The keys in the value <see cref="LiveValue.CurrentItem"/>, which players share, and the requests that it can contain.</summary>
public static class HeldItem
{
    public const string Type = "type", VariantId = "variantId", UpdateItemState = "updateItemState", ItemData = "itemData";

    /// <summary>The id of the world object from which the player has taken the item.</summary>
    public const string Pickup = "pickup";

    /// <summary>
    /// Only in corrections: the value that the server has rejected. The rest is what the player really holds, with the remaining ammo.
    /// </summary>
    public const string Rejected = "rejected";

    public const int Holster = 1, Unholster = 2, ResetAmmo = 4;

    /// <summary>Returns null if no item is held.</summary>
    public static AvatarItemType? ReadType(DataDictionary record) =>
        record.TryGetValue(Type, out object? type) && type is int number ? (AvatarItemType)number : null;

    public static int ReadNumber(DataDictionary record, string name) =>
        record.TryGetValue(name, out object? value) && value is int number ? number : 0;
}
