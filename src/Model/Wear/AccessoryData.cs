using System.Globalization;
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What a player learns of one thing that avatars can wear.</summary>
public sealed class AccessoryData
{
    /// <summary>By which bundles and highlights know it.</summary>
    [JsonPropertyName("aMDID")]
    public int MetaDataId { get; set; }

    /// <summary>By which it is bought and worn.</summary>
    [JsonPropertyName("sAID")]
    public int Id { get; set; }

    [JsonPropertyName("iAvlb")]
    public bool IsAvailable { get; set; }

    [JsonPropertyName("iNew")]
    public bool IsNew { get; set; }

    [JsonPropertyName("iFtr")]
    public bool IsFeatured { get; set; }

    /// <summary>In gold.</summary>
    [JsonPropertyName("cost")]
    public int Cost { get; set; }

    /// <summary>In percent.</summary>
    [JsonPropertyName("dsc")]
    public int Discount { get; set; }

    /// <summary>From which on it is to be had; 0 for everybody.</summary>
    [JsonPropertyName("lvl")]
    public int Level { get; set; }

    [JsonPropertyName("name")]
    public string Name { get; set; } = "";

    [JsonPropertyName("cat")]
    public AccessoryCategory Category { get; set; }

    /// <summary>Its place in the shop.</summary>
    [JsonPropertyName("pos")]
    public int Position { get; set; }

    /// <summary>Where its looks lie below the streamed bundles.</summary>
    [JsonPropertyName("url")]
    public string Url { get; set; } = "";

    /// <summary>The player has it.</summary>
    [JsonPropertyName("owns")]
    public bool IsOwned { get; set; }

    [JsonPropertyName("slot")]
    public AccessorySlotType Slot { get; set; }

    [JsonPropertyName("time")]
    public AccessoryTimelimit TimeLimit { get; set; } = new();

    [JsonIgnore]
    public int DiscountedPrice => Cost - WearPrices.Saving(Cost, Discount);

    [JsonIgnore]
    public bool IsFree => DiscountedPrice == 0;

    /// <summary>To be had now, if one's level allows it.</summary>
    [JsonIgnore]
    public bool IsOnSale => IsAvailable && TimeLimit.HasTimeLeft;

    public override string ToString() =>
        $"{Name}:\r\n  isAvailable {IsAvailable}\r\n  isLimited {IsNew}\r\n  isFeatured {IsFeatured}\r\n  priceGold {Cost}\r\n  discount {Discount}\r\n  level {Level}\r\n" +
        $"  category {Category}\r\n  position {Position}\r\n  url {Url}\r\n  accessorySlotType {Slot}";
}

/// <summary>For how long something is on offer.</summary>
public sealed class AccessoryTimelimit
{
    /// <summary>In seconds; 0 for ever.</summary>
    [JsonPropertyName("timeLimit")]
    public int Seconds { get; set; }

    /// <summary>In UTC, whatever the text says.</summary>
    [JsonPropertyName("timeLimitStartTime")]
    public DateTime Start
    {
        get;
        set => field = value.Kind == DateTimeKind.Local ? value.ToUniversalTime() : DateTime.SpecifyKind(value, DateTimeKind.Utc);
    }

    [JsonIgnore]
    public bool IsLimited => Seconds != 0;

    [JsonIgnore]
    public bool HasTimeLeft => TimeLeft > TimeSpan.Zero;

    /// <summary>Negative when it is over.</summary>
    [JsonIgnore]
    public TimeSpan TimeLeft => IsLimited ? TimeSpan.FromSeconds(Seconds) - (DateTime.UtcNow - Start) : TimeSpan.MaxValue;

    public override string ToString() => IsLimited ? ToPrettyFormat(TimeLeft) : "No timelimit";

    /// <summary>Days, hours and minutes, each only where there are some. Seconds are never told.</summary>
    public static string ToPrettyFormat(TimeSpan span)
    {
        return span == TimeSpan.Zero ? "0 minutes" : Count(span.Days, "day") + Count(span.Hours, "hour") + Count(span.Minutes, "minute");

        static string Count(int count, string unit) =>
            count > 0 ? string.Create(CultureInfo.InvariantCulture, $"{count} {unit}{(count > 1 ? "s" : "")} ") : "";
    }
}

/// <summary>Several things to wear that are cheaper together.</summary>
public sealed class AccessoryBundle
{
    /// <summary>-1 when there is none.</summary>
    [JsonPropertyName("accessoryBundleID")]
    public int Id { get; set; } = -1;

    [JsonPropertyName("accessoryBundleItems")]
    public List<AccessoryBundleItem> Items { get; set; } = [];

    /// <summary>In percent.</summary>
    [JsonPropertyName("discount")]
    public int Discount { get; set; }

    [JsonPropertyName("level")]
    public int Level { get; set; }

    [JsonPropertyName("name")]
    public string Name { get; set; } = "";

    [JsonPropertyName("isAvailable")]
    public bool IsAvailable { get; set; }

    [JsonPropertyName("timelimit")]
    public AccessoryTimelimit TimeLimit { get; set; } = new();

    [JsonIgnore]
    public bool IsOnSale => IsAvailable && TimeLimit.HasTimeLeft;

    public override string ToString() => $"{Name}. IsAvailable: {IsAvailable} Discount: {Discount} Level: {Level} ";
}

public sealed class AccessoryBundleItem
{
    [JsonPropertyName("accessoryBundleItemID")]
    public int Id { get; set; }

    /// <summary>Of the accessory.</summary>
    [JsonPropertyName("accessoryMetaDataID")]
    public int MetaDataId { get; set; }
}

/// <summary>All that avatars can wear, as one player may have it.</summary>
public sealed class AccessoryCatalogue
{
    /// <summary>By their numbers, in the order of the shop.</summary>
    [JsonPropertyName("accessoryDatas")]
    public OrderedDictionary<int, AccessoryData> Accessories { get; set; } = [];

    [JsonPropertyName("accessoryBundle")]
    public AccessoryBundle Bundle { get; set; } = new();
}

/// <summary>What things to wear cost: the server takes what the shop shows.</summary>
public static class WearPrices
{
    /// <summary>In whole gold, never too much.</summary>
    public static int Saving(int cost, int percent) => (int)((long)cost * percent / 100);
}
