using System.Globalization;

namespace Pavuro.Model;

/// <summary>Something that an avatar wears: one thing at most in each slot. Its body keeps them in its data, by their slots.</summary>
/// <param name="Asset">Its number in the catalogue.</param>
/// <param name="Offset">How far it is pushed up or down, in metres.</param>
/// <param name="Path">Where clients find it, as the catalogue says.</param>
public sealed record WornAccessory(int Asset, AccessorySlotType Slot, float Offset, float Scale, string Path)
{
    static readonly string dataKey = KeyOf((int)BlueprintData.AvatarAccessoryData2);

    /// <summary>Under which a slot stands there.</summary>
    public static string KeyOf(AccessorySlotType slot) => KeyOf((int)slot);

    /// <summary>What a body's data says; none for what wears nothing.</summary>
    public static DataDictionary? DataIn(DataDictionary? body) => Blueprints.Settings(body)?.GetValueOrDefault(dataKey) as DataDictionary;

    /// <summary>A change of a body's data by which it wears that, or whatever else stands by slots.</summary>
    public static DataDictionary ChangeOf(DataDictionary slots) =>
        new() { [nameof(BlueprintData)] = new DataDictionary { [dataKey] = slots } };

    public static DataDictionary ToData(IEnumerable<WornAccessory> all)
    {
        var data = new DataDictionary();
        foreach (var worn in all)
            data[KeyOf(worn.Slot)] = new DataDictionary
            {
                [KeyOf((int)AvatarAccessoryData.InventoryID)] = worn.Asset, [KeyOf((int)AvatarAccessoryData.Slot)] = (int)worn.Slot,
                [KeyOf((int)AvatarAccessoryData.Offset)] = worn.Offset, [KeyOf((int)AvatarAccessoryData.AssetPath)] = worn.Path,
                [KeyOf((int)AvatarAccessoryData.Scale)] = worn.Scale,
            };
        return data;
    }

    /// <summary>In the order of their slots. What can't be read is left out.</summary>
    public static IEnumerable<WornAccessory> Read(DataDictionary? slots)
    {
        foreach (var slot in Enum.GetValues<AccessorySlotType>())
            if (slots?.GetValueOrDefault(KeyOf(slot)) is DataDictionary record
                && record.GetValueOrDefault(KeyOf((int)AvatarAccessoryData.InventoryID)) is int asset
                && record.GetValueOrDefault(KeyOf((int)AvatarAccessoryData.AssetPath)) is string path
                && record.GetValueOrDefault(KeyOf((int)AvatarAccessoryData.Offset)) is float offset
                && record.GetValueOrDefault(KeyOf((int)AvatarAccessoryData.Scale)) is float scale)
                yield return new(asset, slot, offset, scale, path);
    }

    static string KeyOf(int number) => number.ToString(CultureInfo.InvariantCulture);
}
