using System.Globalization;
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>A player's data about one accessory.</summary>
public sealed class AccessoryData
{
    /// <summary>The id in bundles and highlights.</summary>
    [JsonPropertyName("aMDID")]
    public int MetaDataId { get; set; }

    /// <summary>The id for buying and wearing it.</summary>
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

    /// <summary>The minimum level; 0 for everybody.</summary>
    [JsonPropertyName("lvl")]
    public int Level { get; set; }

    [JsonPropertyName("name")]
    public string Name { get; set; } = "";

    [JsonPropertyName("cat")]
    public AccessoryCategory Category { get; set; }

    /// <summary>The position in the shop.</summary>
    [JsonPropertyName("pos")]
    public int Position { get; set; }

    /// <summary>The path of its asset among the streamed bundles.</summary>
    [JsonPropertyName("url")]
    public string Url { get; set; } = "";

    /// <summary>Whether the player owns it.</summary>
    [JsonPropertyName("owns")]
    public bool IsOwned { get; set; }

    [JsonPropertyName("slot")]
    public AccessorySlotType Slot { get; set; }

    [JsonPropertyName("time")]
    public AccessoryTimelimit TimeLimit { get; set; } = new();

    [JsonIgnore]
    public int DiscountedPrice => Cost - AccessoryPrices.Saving(Cost, Discount);

    [JsonIgnore]
    public bool IsFree => DiscountedPrice == 0;

    /// <summary>Whether it is currently for sale, if the player's level is high enough.</summary>
    [JsonIgnore]
    public bool IsOnSale => IsAvailable && TimeLimit.HasTimeLeft;

    public override string ToString() =>
        $"{Name}:\r\n  isAvailable {IsAvailable}\r\n  isLimited {IsNew}\r\n  isFeatured {IsFeatured}\r\n  priceGold {Cost}\r\n  discount {Discount}\r\n  level {Level}\r\n" +
        $"  category {Category}\r\n  position {Position}\r\n  url {Url}\r\n  accessorySlotType {Slot}";
}

/// <summary>The time limit of an offer.</summary>
public sealed class AccessoryTimelimit
{
    /// <summary>In seconds; 0 for no limit.</summary>
    [JsonPropertyName("timeLimit")]
    public int Seconds { get; set; }

    /// <summary>In UTC, whatever time zone the text contains.</summary>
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

    /// <summary>Negative after the limit.</summary>
    [JsonIgnore]
    public TimeSpan TimeLeft => IsLimited ? TimeSpan.FromSeconds(Seconds) - (DateTime.UtcNow - Start) : TimeSpan.MaxValue;

    public override string ToString() => IsLimited ? ToPrettyFormat(TimeLeft) : "No timelimit";

    /// <summary>Days, hours and minutes, omitting zeros. Never includes seconds.</summary>
    public static string ToPrettyFormat(TimeSpan span)
    {
        return span == TimeSpan.Zero ? "0 minutes" : Count(span.Days, "day") + Count(span.Hours, "hour") + Count(span.Minutes, "minute");

        static string Count(int count, string unit) =>
            count > 0 ? string.Create(CultureInfo.InvariantCulture, $"{count} {unit}{(count > 1 ? "s" : "")} ") : "";
    }
}

/// <summary>Several accessories with a common discount.</summary>
public sealed class AccessoryBundle
{
    /// <summary>-1 if there is none.</summary>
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

    public override string ToString() => $"{Name}. IsAvailable: {IsAvailable} Discount: {Discount} Level: {Level} ";
}

public sealed class AccessoryBundleItem
{
    [JsonPropertyName("accessoryBundleItemID")]
    public int Id { get; set; }

    /// <summary>The accessory's id.</summary>
    [JsonPropertyName("accessoryMetaDataID")]
    public int MetaDataId { get; set; }
}

/// <summary>All accessories, with one player's data.</summary>
public sealed class AccessoryCatalog
{
    /// <summary>By id, in the order of the shop.</summary>
    [JsonPropertyName("accessoryDatas")]
    public OrderedDictionary<int, AccessoryData> Accessories { get; set; } = [];

    [JsonPropertyName("accessoryBundle")]
    public AccessoryBundle Bundle { get; set; } = new();
}

/// <summary>Computes prices of accessories, so that the server charges exactly the price in the shop.</summary>
public static class AccessoryPrices
{
    /// <summary>In whole gold, rounded down.</summary>
    public static int Saving(int cost, int percent) => (int)((long)cost * percent / 100);
}
