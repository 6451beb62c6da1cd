using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Determines when accessories are on sale.</summary>
static class AccessorySales
{
    const int Week = 7 * 24 * 60 * 60;

    /// <summary>As many as the shop shows on a page.</summary>
    const int Featured = 8;

    /// <summary>A prime number above all ids of accessories, so that each week has a different order.</summary>
    const int Mixer = 997;

    public static bool IsOnSale(AccessoryKind kind, DateTime now) =>
        kind.OnSale is not { } weeks || WeekOf(now) % 2 == (weeks == Weeks.Odd ? 1 : 0);

    /// <summary>Recommendations for a player: the best accessories that they don't own yet, and others that change every week.</summary>
    public static HashSet<int> FeaturedFor(HashSet<int> owned, DateTime now)
    {
        int week = WeekOf(now);
        return [.. AccessoryKinds.All.Where(kind => kind.Price > 0 && !owned.Contains(kind.Number) && IsOnSale(kind, now))
            .OrderByDescending(kind => kind.IsFeatured).ThenBy(kind => kind.Number * (week * 17 + 1) % Mixer)
            .Take(Featured).Select(kind => kind.Number)];
    }

    public static AccessoryData Describe(AccessoryKind kind, int position, bool isOwned, bool isFeatured, DateTime now) => new()
    {
        MetaDataId = kind.Number, Id = kind.Number, IsAvailable = IsOnSale(kind, now), IsNew = kind.IsNew, IsFeatured = isFeatured,
        Cost = kind.Price, Discount = kind.Discount,
        Level = kind.Level, Name = kind.Name, Category = kind.Category, Position = position, Url = kind.Path,
        IsOwned = isOwned, Slot = kind.Slot,
        TimeLimit = kind.OnSale is null ? new() : new() { Seconds = Week, Start = MondayOf(now) },
    };

    public static AccessoryBundle Describe(AccessoryBundleKind bundle) => new()
    {
        Id = bundle.Number, Name = bundle.Name, Discount = bundle.Discount, Level = bundle.Level, IsAvailable = true,
        Items = [.. bundle.Accessories.Select((thing, index) => new AccessoryBundleItem { Id = index + 1, MetaDataId = thing })],
    };

    /// <summary>
    /// Numbers all weeks consecutively. Calendar weeks don't always alternate between even and odd: week 1 can follow week 53.
    /// </summary>
    static int WeekOf(DateTime now) => (int)(MondayOf(now) - DateTime.UnixEpoch).TotalDays / 7;

    static DateTime MondayOf(DateTime day) => day.Date.AddDays(-((int)day.DayOfWeek + 6) % 7);
}
