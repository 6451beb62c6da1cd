/*
 * Sells things to wear and lets players put them on. Register hands the two offer methods to
 * PurchaseArea and ties the clients' requests to the handlers here. What a player owns isn't kept
 * here: Owned reads it from the purchase store for each request, and catalogue, news, offers and
 * PutOn depend on it. Every change to an outfit goes through Change to AvatarArea. Wishes that
 * can't be granted end in an exception, PurchaseRefusal for offers and Refusal for outfits.
 */
using System.Globalization;
using System.Text;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The shop of things to wear: who owns what, what it costs him, and how his avatars wear it.</summary>
sealed class WearArea(Room room) : Area(room)
{
    // How far it can be pushed up or down, in metres, and how large it can be.
    const float Farthest = 0.5f, Smallest = 0.5f, Largest = 1.5f;

    // Each is written down, and everybody has to draw it.
    static readonly Rate dressing = new(3, 20);

    PurchaseStore Purchases => Room.Server.Get<PurchaseStore>();

    public override void Register(OperationTable operations)
    {
        Room.Get<PurchaseArea>().Sell(QBProductType.Accessory, OfferOne);
        Room.Get<PurchaseArea>().Sell(QBProductType.AccessoryBundle, OfferBundle);
        operations.On<RequestAccessoryData>(Right.Present, SendCatalogue, new(0.2, 5));
        operations.On<SetHighlightToSeen>(Right.Present, Forget, new(2, 50));
        operations.Answer<SetAvatarAccessorySlot>(Right.Present, PutOn, dressing);
        // An empty slot is no error here, whereas Adjust refuses it.
        operations.Answer<UnEquipAccessory>(Right.Present,
            (sender, wish) => Change(sender, wish.Body, wears => wears.RemoveAll(worn => worn.Slot == wish.Slot)), dressing);
        operations.On<UpdateAvatarAccessoryOffset>(Right.Present,
            (sender, wish) => Adjust(sender, wish.Body, wish.Slot, worn => worn with { Offset = CheckOffset(wish.Offset) }), dressing);
        operations.On<UpdateAvatarAccessoryScale>(Right.Present,
            (sender, wish) => Adjust(sender, wish.Body, wish.Slot, worn => worn with { Scale = CheckScale(wish.Scale) }), dressing);
    }

    /// <summary>What is new to a player, by number.</summary>
    public Dictionary<int, AvailableHighlightData> NewTo(ProfileRecord profile)
    {
        if (profile.IsGuest)
            return [];
        var owned = Owned(profile);
        // A slot never seen counts as 0. Everything but the bundle has a slot equal to its own
        // number, so it is gone once seen. ToDictionary throws if two entries share a number, so
        // the number ranges in News must not overlap.
        return News.All.Where(news => profile.SeenNews.GetValueOrDefault(news.Slot) < news.Id && !news.Things.All(owned.Contains))
            .ToDictionary(news => news.Id, news => news.Data);
    }

    void SendCatalogue(Player sender, RequestAccessoryData wish)
    {
        var owned = Owned(sender.Profile);
        // One moment serves the whole catalogue, so that it can't mix two weeks.
        var now = DateTime.UtcNow;
        var featured = WearSales.FeaturedFor(owned, now);
        var catalogue = new AccessoryCatalogue { Bundle = WearSales.Describe(WearKinds.Bundle) };
        // Owned things are listed even in weeks when they aren't sold. The position is the count
        // before the addition, so listed things get 0, 1, 2 without gaps for those left out.
        foreach (var kind in WearKinds.All)
            if (owned.Contains(kind.Number) || WearSales.IsOnSale(kind, now))
                catalogue.Accessories.Add(kind.Number, WearSales.Describe(kind, catalogue.Accessories.Count,
                    owned.Contains(kind.Number), featured.Contains(kind.Number), now));
        // All letters beyond the usual ones are written in these, too.
        Room.SendQuery([sender], QueryType.AccessoryUserData, sender.Actor, Encoding.ASCII.GetBytes(JsonText.Of(catalogue)));
    }

    void Forget(Player sender, SetHighlightToSeen seen)
    {
        // Only slots and numbers from News.All reach the profile; unknown numbers are ignored.
        if (Array.Find(News.All, news => news.Id == seen.Highlight) is { } news)
            sender.Account.Change(profile => profile.SeenNews[news.Slot] = news.Id);
    }

    /// <summary>
    /// The order of the checks decides what the buyer is told: a thing that is owned and out of
    /// season counts as already purchased, not as expired.
    /// </summary>
    Offer OfferOne(Player buyer, Product wish)
    {
        if (WearKinds.Find(wish.Accessory ?? 0) is not { } kind)
            throw new PurchaseRefusal(QBPurchaseReturnCode.ProductSubtypeNotSold);
        if (Owned(buyer.Profile).Contains(kind.Number))
            throw new PurchaseRefusal(QBPurchaseReturnCode.AlreadyPurchased);
        if (!WearSales.IsOnSale(kind, DateTime.UtcNow))
            throw new PurchaseRefusal(QBPurchaseReturnCode.TimeBasedAvailabilityExpired);
        // Whoever never has to reach a level for what is free would find it in no part of the shop.
        CheckLevel(buyer, kind.Level);
        return new(NameOf(kind.Number), kind.Price - WearPrices.Saving(kind.Price, kind.Discount), () => new() { [105] = kind.Number });
    }

    Offer OfferBundle(Player buyer, Product wish)
    {
        var bundle = WearKinds.Bundle;
        if (wish.Number != bundle.Number)
            throw new PurchaseRefusal(QBPurchaseReturnCode.ProductSubtypeNotSold);
        var owned = Owned(buyer.Profile);
        // Only what the buyer lacks is sold: of three things at 100, 200 and 300, the first
        // already owned, the price is 500 before the discount. The callback grants this same
        // array, so it delivers what was priced. WearKinds must know each number in the bundle, or
        // the sum fails on null.
        var missing = bundle.Things.Where(thing => !owned.Contains(thing)).Select(thing => WearKinds.Find(thing)!).ToArray();
        if (missing.Length == 0)
            throw new PurchaseRefusal(QBPurchaseReturnCode.AlreadyPurchased);
        CheckLevel(buyer, bundle.Level);
        int price = missing.Sum(kind => kind.Price);
        return new(NameOf(bundle.Number), price - WearPrices.Saving(price, bundle.Discount), () =>
        {
            // Each thing is recorded singly, because Owned reads only purchases of single things.
            // The price belongs to the bundle's offer, hence 0 gold here.
            foreach (var kind in missing)
                Purchases.Add(buyer.Profile, QBProductType.Accessory, NameOf(kind.Number), gold: 0);
            return new() { [108] = JsonText.Of(missing.Select(kind => kind.Number)) };
        });
    }

    void PutOn(Player sender, SetAvatarAccessorySlot wish)
    {
        if (WearKinds.Find(wish.StreamedAsset) is not { } kind || !Owned(sender.Profile).Contains(kind.Number))
            throw new Refusal($"{wish.StreamedAsset} isn't his");
        // Offset and scale are checked before the outfit is touched, so a refusal leaves the old
        // thing on.
        var worn = new WornAccessory(kind.Number, kind.Slot, CheckOffset(wish.Offset), CheckScale(wish.Scale), kind.Path);
        Change(sender, wish.Body, wears =>
        {
            // Adjust changes only the first match in a slot, so a slot must hold no more than one
            // thing.
            wears.RemoveAll(other => other.Slot == kind.Slot);
            wears.Add(worn);
        });
    }

    void Adjust(Player sender, int body, AccessorySlotType slot, Func<WornAccessory, WornAccessory> change) => Change(sender, body, wears =>
    {
        int at = wears.FindIndex(worn => worn.Slot == slot);
        if (at < 0)
            throw new Refusal($"Nothing is worn in {slot}");
        wears[at] = change(wears[at]);
    });

    void Change(Player sender, int body, Action<List<WornAccessory>> change)
    {
        var avatars = Room.Get<AvatarArea>();
        avatars.Dress(avatars.AvatarOf(sender, body), change);
    }

    static void CheckLevel(Player buyer, int level)
    {
        if (buyer.Profile.Level < level)
            throw new PurchaseRefusal(QBPurchaseReturnCode.InsufficientLevel);
    }

    /// <summary>
    /// The limits themselves are allowed. NaN fails this comparison and the one for the scale, so
    /// it is refused.
    /// </summary>
    static float CheckOffset(float offset) => MathF.Abs(offset) <= Farthest ? offset : throw new Refusal($"{offset} is too far away");

    static float CheckScale(float scale) => scale is >= Smallest and <= Largest ? scale : throw new Refusal($"{scale} is no size");

    /// <summary>
    /// The names must be numbers as NameOf writes them; int.Parse throws on others.
    /// </summary>
    HashSet<int> Owned(ProfileRecord profile) =>
        profile.IsGuest
            ? []
            : [.. Purchases.OwnedBy(profile, QBProductType.Accessory).Select(name => int.Parse(name, CultureInfo.InvariantCulture))];

    static string NameOf(int number) => number.ToString(CultureInfo.InvariantCulture);
}

public sealed partial class ProfileRecord
{
    /// <summary>What he has seen of the shop's news: the last of each series.</summary>
    public Dictionary<int, int> SeenNews { get; set; } = [];
}
