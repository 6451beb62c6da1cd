using System.Globalization;

namespace Pavuro.Model;

/// <summary>An accessory that an avatar wears, at most one per slot. The avatar's data contains them by slot.</summary>
/// <param name="Asset">The id in the catalog.</param>
/// <param name="Offset">Vertical offset in meters.</param>
/// <param name="Path">The asset path from the catalog.</param>
public sealed record WornAccessory(int Asset, AccessorySlotType Slot, float Offset, float Scale, string Path)
{
    static readonly string dataKey = KeyOf((int)BlueprintData.AvatarAccessoryData2);

    /// <summary>The key of a slot in the data.</summary>
    public static string KeyOf(AccessorySlotType slot) => KeyOf((int)slot);

    /// <summary>The accessories in an avatar's data, or null if there are none.</summary>
    public static DataDictionary? DataIn(DataDictionary? body) => Blueprints.Settings(body)?.GetValueOrDefault(dataKey) as DataDictionary;

    /// <summary>Creates a change to an avatar's data that sets these accessories, or other data by slot.</summary>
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

    /// <summary>In order of slots. Ignores invalid entries.</summary>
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
