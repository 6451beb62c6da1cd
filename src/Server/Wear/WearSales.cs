/*
 * Decides from the date whether a thing is sold, and describes things and the bundle for the
 * catalogue.
 */
using System.Globalization;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What of all that can be worn is on sale when.</summary>
static class WearSales
{
    const int Week = 7 * 24 * 60 * 60;

    /// <summary>
    /// Things without weeks are sold all the time. Otherwise the parity of the ISO week decides: 27
    /// % 2 is 1, so week 27 sells the odd ones.
    /// </summary>
    public static bool IsOnSale(WearKind kind, DateTime now) =>
        kind.OnSale is not { } weeks || ISOWeek.GetWeekOfYear(now) % 2 == (weeks == Weeks.Odd ? 1 : 0);

    public static AccessoryData Describe(WearKind kind, int position, bool isOwned, DateTime now) => new()
    {
        MetaDataId = kind.Number, Id = kind.Number, IsAvailable = IsOnSale(kind, now), IsNew = kind.IsNew, IsFeatured = kind.IsFeatured,
        Cost = kind.Price, Discount = kind.Discount,
        Level = kind.Level, Name = kind.Name, Category = kind.Category, Position = position, Url = kind.Path,
        IsOwned = isOwned, Slot = kind.Slot,
        TimeLimit = kind.OnSale is null ? new() : new() { Seconds = Week, Start = MondayOf(now) },
    };

    public static AccessoryBundle Describe(WearBundle bundle) => new()
    {
        Id = bundle.Number, Name = bundle.Name, Discount = bundle.Discount, Level = bundle.Level, IsAvailable = true,
        Items = [.. bundle.Things.Select((thing, index) => new AccessoryBundleItem { Id = index + 1, MetaDataId = thing })],
    };

    /// <summary>
    /// The remainder keeps the minus sign: Sunday (0) gives -6 % 7 = -6, Monday (1) -7 % 7 = 0,
    /// Wednesday (3) -9 % 7 = -2. ISO weeks begin on Monday too, so the time limit matches
    /// IsOnSale.
    /// </summary>
    static DateTime MondayOf(DateTime day) => day.Date.AddDays(-((int)day.DayOfWeek + 6) % 7);
}
