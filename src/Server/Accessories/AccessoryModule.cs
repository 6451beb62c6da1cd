/*
 * Sells accessories, singly or as a bundle, and lets players wear, move and scale them. Register
 * hands the two offer methods to PurchaseModule and links each client request to its handler.
 * Ownership is read from PurchaseStore through Owned, which the catalog, the highlights, the
 * offers and PutOn consult. What an avatar wears is held by AvatarModule, and edits to it go
 * through Change. A purchase that breaks a rule ends in a PurchaseRejectedException with a code
 * for the reason, a change of clothing in a RejectedException.
 */
using System.Globalization;
using System.Text;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The accessory shop: what players own, what it costs, and how their avatars wear it.</summary>
sealed class AccessoryModule(Room room) : RoomModule(room)
{
    /// <summary>How far accessories can be moved up or down, in meters, and their scale.</summary>
    const float MaxOffset = 0.5f, MinScale = 0.5f, MaxScale = 1.5f;

    // Each change is saved, and every client has to draw it.
    static readonly RateLimit dressing = new(3, 20);

    /// <summary>Faster than players can press the buttons beside a slider: a rejected change would be lost without a notice.</summary>
    static readonly RateLimit adjusting = new(10, 40);

    PurchaseStore Purchases => Room.Server.Get<PurchaseStore>();

    public override void Register(OperationTable operations)
    {
        Room.Get<PurchaseModule>().Sell(QBProductType.Accessory, OfferOne);
        Room.Get<PurchaseModule>().Sell(QBProductType.AccessoryBundle, OfferBundle);
        operations.On<RequestAccessoryData>(Permission.Present, SendCatalog, new(0.2, 5));
        operations.On<SetHighlightToSeen>(Permission.Present, Forget, new(2, 50));
        operations.Answer<SetAvatarAccessorySlot>(Permission.Present, PutOn, dressing);
        // Emptying a slot that is already empty removes nothing and isn't an error, unlike in
        // Adjust.
        operations.Answer<UnEquipAccessory>(Permission.Present,
            (sender, request) => Change(sender, request.Body, wears => wears.RemoveAll(worn => worn.Slot == request.Slot)), dressing);
        operations.On<UpdateAvatarAccessoryOffset>(Permission.Present,
            (sender, request) => Adjust(sender, request.Body, request.Slot, worn => worn with { Offset = CheckOffset(request.Offset) }),
            adjusting);
        operations.On<UpdateAvatarAccessoryScale>(Permission.Present,
            (sender, request) => Adjust(sender, request.Body, request.Slot, worn => worn with { Scale = CheckScale(request.Scale) }),
            adjusting);
    }

    /// <summary>The highlights that a player hasn't seen yet, by id.</summary>
    public Dictionary<int, AvailableHighlightData> NewTo(ProfileRecord profile)
    {
        if (profile.IsGuest)
            return [];
        var owned = Owned(profile);
        // A highlight is new if its id is above the last one seen in its slot. With 3 stored, ids
        // up to 3 are left out and 4 is returned; a slot without an entry counts as 0. Highlights
        // whose accessories are all owned are left out too.
        return ShopHighlight.All.Where(news => profile.SeenNews.GetValueOrDefault(news.Slot) < news.Id
            && !news.Accessories.All(owned.Contains))
            .ToDictionary(news => news.Id, news => news.Data);
    }

    void SendCatalog(Player sender, RequestAccessoryData request)
    {
        var owned = Owned(sender.Profile);
        var now = DateTime.UtcNow;
        var featured = AccessorySales.FeaturedFor(owned, now);
        var catalog = new AccessoryCatalog { Bundle = AccessorySales.Describe(AccessoryKinds.Bundle) };
        // Owned accessories are listed even when they aren't on sale. The count passed to Describe
        // numbers the listed kinds 0, 1, 2 and so on, without gaps for skipped ones.
        foreach (var kind in AccessoryKinds.All)
            if (owned.Contains(kind.Number) || AccessorySales.IsOnSale(kind, now))
                catalog.Accessories.Add(kind.Number, AccessorySales.Describe(kind, catalog.Accessories.Count,
                    owned.Contains(kind.Number), featured.Contains(kind.Number), now));
        // JSON escapes all other characters.
        Room.SendQuery([sender], QueryType.AccessoryUserData, sender.Actor, Encoding.ASCII.GetBytes(JsonText.Of(catalog)));
    }

    void Forget(Player sender, SetHighlightToSeen seen)
    {
        // An unknown id changes nothing. The stored id also hides the slot's lower ids, because
        // NewTo compares by size.
        if (Array.Find(ShopHighlight.All, news => news.Id == seen.Highlight) is { } news)
            sender.Account.Change(profile => profile.SeenNews[news.Slot] = news.Id);
    }

    Offer OfferOne(Player buyer, Product request)
    {
        if (AccessoryKinds.Find(request.Accessory ?? 0) is not { } kind)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        if (Owned(buyer.Profile).Contains(kind.Number))
            throw new PurchaseRejectedException(QBPurchaseReturnCode.AlreadyPurchased);
        if (!AccessorySales.IsOnSale(kind, DateTime.UtcNow))
            throw new PurchaseRejectedException(QBPurchaseReturnCode.TimeBasedAvailabilityExpired);
        // Free accessories always require a level. Without one, no section of the shop would show them.
        CheckLevel(buyer, kind.Level);
        return new(NameOf(kind.Number), kind.Price - AccessoryPrices.Saving(kind.Price, kind.Discount), () =>
            new() { [105] = kind.Number });
    }

    Offer OfferBundle(Player buyer, Product request)
    {
        var bundle = AccessoryKinds.Bundle;
        if (request.Number != bundle.Number)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        var owned = Owned(buyer.Profile);
        // Only the missing accessories are sold. If they cost 100, 200 and 300 and the buyer owns
        // the first, the price is 500 before the discount, and the function below grants those
        // same two.
        var missing = bundle.Accessories.Where(thing => !owned.Contains(thing)).Select(thing => AccessoryKinds.Find(thing)!).ToArray();
        if (missing.Length == 0)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.AlreadyPurchased);
        CheckLevel(buyer, bundle.Level);
        int price = missing.Sum(kind => kind.Price);
        return new(NameOf(bundle.Number), price - AccessoryPrices.Saving(price, bundle.Discount), () =>
        {
            // Owned reads only purchases of type Accessory, so each one needs its own entry. Their
            // gold is 0 because the offer already carries the price of them all.
            foreach (var kind in missing)
                Purchases.Add(buyer.Profile, QBProductType.Accessory, NameOf(kind.Number), gold: 0);
            return new() { [108] = JsonText.Of(missing.Select(kind => kind.Number)) };
        });
    }

    void PutOn(Player sender, SetAvatarAccessorySlot request)
    {
        if (AccessoryKinds.Find(request.StreamedAsset) is not { } kind || !Owned(sender.Profile).Contains(kind.Number))
            throw new RejectedException($"The player doesn't own accessory {request.StreamedAsset}");
        // The range checks throw before Change is called, so a rejected request leaves the avatar
        // as it was.
        var worn = new WornAccessory(kind.Number, kind.Slot, CheckOffset(request.Offset), CheckScale(request.Scale), kind.Path);
        Change(sender, request.Body, wears =>
        {
            // Keeps one accessory per slot. Adjust relies on that, as it changes only the first
            // match.
            wears.RemoveAll(other => other.Slot == kind.Slot);
            wears.Add(worn);
        });
    }

    void Adjust(Player sender, int body, AccessorySlotType slot, Func<WornAccessory, WornAccessory> change) => Change(sender, body, wears =>
    {
        int at = wears.FindIndex(worn => worn.Slot == slot);
        if (at < 0)
            throw new RejectedException($"There is no accessory in {slot}");
        // The callback checks the new value before it returns the changed copy, so an invalid one
        // throws and the old entry stays.
        wears[at] = change(wears[at]);
    });

    void Change(Player sender, int body, Action<List<WornAccessory>> change)
    {
        var avatars = Room.Get<AvatarModule>();
        avatars.Dress(avatars.AvatarOf(sender, body), change);
    }

    static void CheckLevel(Player buyer, int level)
    {
        if (buyer.Profile.Level < level)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.InsufficientLevel);
    }

    /// <summary>
    /// Accepts -0.5 to 0.5, both included. NaN fails the comparison and is rejected, as it is in
    /// CheckScale.
    /// </summary>
    static float CheckOffset(float offset) =>
        MathF.Abs(offset) <= MaxOffset ? offset : throw new RejectedException($"Invalid offset {offset}");

    static float CheckScale(float scale) =>
        scale is >= MinScale and <= MaxScale ? scale : throw new RejectedException($"Invalid scale {scale}");

    /// <summary>
    /// Guests own nothing, and the store isn't asked. Each call builds a new set from the store, so
    /// callers that test several accessories keep the result. The names must be numbers as NameOf
    /// writes them, otherwise parsing throws.
    /// </summary>
    HashSet<int> Owned(ProfileRecord profile) =>
        profile.IsGuest
            ? []
            : [.. Purchases.OwnedBy(profile, QBProductType.Accessory).Select(name => int.Parse(name, CultureInfo.InvariantCulture))];

    static string NameOf(int number) => number.ToString(CultureInfo.InvariantCulture);
}

public sealed partial class ProfileRecord
{
    /// <summary>The last highlight that the player has seen, for each series.</summary>
    public Dictionary<int, int> SeenNews { get; set; } = [];
}
