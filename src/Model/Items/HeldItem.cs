namespace Pavuro.Model;

/// <summary>The names in the value that owners share as <see cref="LiveValue.CurrentItem"/>, and what it can ask of the item.</summary>
public static class HeldItem
{
    public const string Type = "type", VariantId = "variantId", UpdateItemState = "updateItemState", ItemData = "itemData";

    public const int Holster = 1, Unholster = 2, ResetAmmo = 4;

    /// <summary>None when nothing is held.</summary>
    public static AvatarItemType? ReadType(DataDictionary record) =>
        record.TryGetValue(Type, out object? type) && type is int number ? (AvatarItemType)number : null;

    public static int ReadNumber(DataDictionary record, string name) =>
        record.TryGetValue(name, out object? value) && value is int number ? number : 0;
}
