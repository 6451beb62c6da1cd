/*
 * Plays through buying and wearing avatar accessories against a server of its own in each test,
 * except for the recommendations, which are calculated directly for fixed dates. Buy and Refusal
 * send the same purchase request, but one reads the answer and the other the return code. Changes
 * sent with Send have no answer of their own, so a test waits with Until, or sends an Ask
 * afterwards, before it looks at the result. Worn then reads the last change that reached the
 * client.
 */
using System.Text;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class AccessoryTest
{
    /// <summary>
    /// Expected lists of owned accessories are in ascending number, the order in which the catalog
    /// lists them.
    /// </summary>
    const int Straw = 2, Propeller = 4, Pirate = 7, Lighthouse = 11, Pack = 13, Chest = 15, Cat = 18, GoldDust = 21;

    [Fact]
    public void Accessory_BoughtAndWorn_IsSaved()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        int body = BodyOf(ann);
        // Wearing requires ownership: the same kind of request is accepted after the purchase.
        Assert.False(ann.Ask(new SetAvatarAccessorySlot(body, Propeller, 0, 1)).ReturnCode == 0);

        // A new account has 500 gold, so the hat costs 120.
        Assert.Equal(380, Buy(ann, Propeller).Gold);
        Assert.Equal(QBPurchaseReturnCode.AlreadyPurchased, Refusal(ann, Propeller));
        Assert.True(ann.Ask(new SetAvatarAccessorySlot(body, Propeller, 0.1f, 1)).ReturnCode == 0);
        ann.Send(new UpdateAvatarAccessoryScale(body, AccessorySlotType.Head, 1.2f));
        // Offsets of 7 and NaN are not expected to be taken over: the pattern below wants the 0.1
        // from the slot request with the new scale.
        ann.Send(new UpdateAvatarAccessoryOffset(body, AccessorySlotType.Head, 7));
        ann.Send(new UpdateAvatarAccessoryOffset(body, AccessorySlotType.Head, float.NaN));
        ann.Until(() => Worn(ann) is [{ Asset: Propeller, Offset: 0.1f, Scale: 1.2f }]);
        // Ann quickly presses the buttons for the height. The hat stays where she sees it.
        for (int press = 0; press < 30; press++)
            ann.Send(new UpdateAvatarAccessoryOffset(body, AccessorySlotType.Head, 0.01f * press));
        // Its answer shows that the presses before it were handled. The last one is 0.01 * 29 =
        // 0.29.
        ann.Ask(new UpdateGold());
        Assert.Equal(0.29f, Worn(ann)[0].Offset, 0.001f);

        // The next hat replaces the first.
        Buy(ann, Straw);
        ann.Ask(new SetAvatarAccessorySlot(body, Straw, 0, 1));
        ann.Until(() => Worn(ann) is [{ Asset: Straw }]);

        server.Restart();
        using var again = SimulatedClient.Join(server.Server, "Ann");
        // Ann's new client starts with the hat in the body's data, which Worn uses when no change
        // has arrived.
        Assert.Equal(Straw, Assert.Single(Worn(again)).Asset);
        var catalog = Catalog(again);
        Assert.Equal([Straw, Propeller], catalog.Accessories.Values.Where(thing => thing.IsOwned).Select(thing => thing.Id));
        Assert.True(again.Ask(new UnEquipAccessory(BodyOf(again), AccessorySlotType.Head)).ReturnCode == 0);
        again.Await<WorldObjectDataRemoved>();
    }

    [Fact]
    public void Accessory_TooExpensiveLockedOrNotOnSale_CannotBeBought()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var guest = SimulatedClient.Join(server.Server);
        Assert.Equal(QBPurchaseReturnCode.Failed, Refusal(guest, Straw));
        // The level is checked before the gold: at level 20 the same accessory can be bought.
        Assert.Equal(QBPurchaseReturnCode.InsufficientLevel, Refusal(ann, Pack));
        Assert.Equal(QBPurchaseReturnCode.ProductSubtypeNotSold, Refusal(ann, 4711));
        Assert.Equal(QBPurchaseReturnCode.InsufficientLevel,
            (QBPurchaseReturnCode)ann.Ask(new PurchaseProduct(QBProductType.AccessoryBundle, new(Number: 1))).ReturnCode);

        server.Server.Profiles.Find("Ann")!.Change(profile => profile.Level = 20);
        Assert.Equal(QBPurchaseReturnCode.InsufficientFunds, Refusal(ann, Lighthouse));
        // The gold stays at 500, so only the level had kept Ann from it.
        Assert.Equal(500, Buy(ann, Pack).Gold);

        // One of two accessories that alternate every week.
        var week = DateTime.UtcNow;
        // Depends on the current week, because the server is asked about the same accessory below.
        var resting = AccessoryKinds.All.First(kind => !AccessorySales.IsOnSale(kind, week));
        Assert.Equal(QBPurchaseReturnCode.TimeBasedAvailabilityExpired, Refusal(ann, resting.Number));
        Assert.DoesNotContain(resting.Number, Catalog(ann).Accessories.Keys);
        Assert.True(AccessorySales.IsOnSale(resting, week.AddDays(7)));
        // Also when calendar week 1 follows week 53.
        var monday = new DateTime(2026, 12, 28, 0, 0, 0, DateTimeKind.Utc);
        // Weeks 53 and 1 are both odd, so going by whether the calendar week is even would give
        // the same result twice.
        Assert.NotEqual(AccessorySales.IsOnSale(resting, monday), AccessorySales.IsOnSale(resting, monday.AddDays(7)));
    }

    [Fact]
    public void Recommendations_NextWeek_ShowOtherMissingAccessories()
    {
        var monday = new DateTime(2026, 12, 21, 0, 0, 0, DateTimeKind.Utc);
        var now = AccessorySales.FeaturedFor([Cat], monday);
        Assert.Equal(8, now.Count);
        Assert.DoesNotContain(Cat, now);
        // Sunday still belongs to the week that began on this Monday; one day later the selection
        // changes.
        Assert.True(now.SetEquals(AccessorySales.FeaturedFor([Cat], monday.AddDays(6))));
        Assert.False(now.SetEquals(AccessorySales.FeaturedFor([Cat], monday.AddDays(7))));
        // A purchase makes room for one more accessory, and the others stay.
        int bought = now.First();
        // Of the 8 from before, only the bought one is gone, which leaves 7.
        Assert.Equal(7, AccessorySales.FeaturedFor([Cat, bought], monday).Count(now.Contains));
    }

    [Fact]
    public void Bundle_PartlyOwned_CostsLess()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        server.Server.Profiles.Find("Ann")!.Change(profile => (profile.Level, profile.User.Gold) = (4, 1000));
        Buy(ann, Chest);
        var answer = ann.Ask(new PurchaseProduct(QBProductType.AccessoryBundle, new(Number: 1))).Read<PurchaseAnswer>();
        // Lists only the parts that this purchase added, so the chest is missing.
        Assert.Equal($"[{Pirate},{GoldDust}]", answer.Product![108]);
        // Both purchases together take 875 gold and leave 125.
        Assert.Equal(1000 - 500 - 375, answer.Gold);
        Assert.Equal([Pirate, Chest, GoldDust], Catalog(ann).Accessories.Values.Where(thing => thing.IsOwned).Select(thing => thing.Id));
    }

    [Fact]
    public void Highlight_Seen_IsNotShownAgain()
    {
        using var server = new TestServer();
        using (var ann = SimulatedClient.Join(server.Server, "Ann"))
        {
            var news = ann.Received<ProfileMetaDataSent>().Single().Highlights!;
            Assert.Equal(3, news.Values.Count(one => one.HighlightType == HighlightType.AccessoryPopup));
            // Leaves the first highlight unseen, which is the only one expected after joining
            // again.
            foreach (int id in news.Keys.Skip(1))
                ann.Send(new SetHighlightToSeen(id));
            ann.Send(new SetHighlightToSeen(4711));
            // Waits until the server has handled the messages above, before Ann leaves.
            ann.Ask(new UpdateGold());
        }
        using var again = SimulatedClient.Join(server.Server, "Ann");
        Assert.Equal(HighlightType.AccessoryBundle,
            Assert.Single(again.Received<ProfileMetaDataSent>().Single().Highlights!).Value.HighlightType);
    }

    static PurchaseAnswer Buy(SimulatedClient client, int thing) =>
        client.Ask(new PurchaseProduct(QBProductType.Accessory, new(Accessory: thing))).Read<PurchaseAnswer>();

    static QBPurchaseReturnCode Refusal(SimulatedClient client, int thing) =>
        (QBPurchaseReturnCode)client.Ask(new PurchaseProduct(QBProductType.Accessory, new(Accessory: thing))).ReturnCode;

    /// <summary>
    /// The catalog doesn't come as a response but as a separate batch of data, recognized by its
    /// type.
    /// </summary>
    static AccessoryCatalog Catalog(SimulatedClient client)
    {
        client.Send(new RequestAccessoryData());
        return JsonText.Read<AccessoryCatalog>(Encoding.ASCII.GetString(client.Await<PendingByteDataBatch>(
            batch => batch.Type == QueryType.AccessoryUserData).Data));
    }

    static int BodyOf(SimulatedClient client) => Body(client).Id;

    /// <summary>As last received by this client.</summary>
    static WornAccessory[] Worn(SimulatedClient client) =>
        [.. WornAccessory.Read(WornAccessory.DataIn(client.Received<WorldObjectDataChanged>().LastOrDefault()?.Data ?? Body(client).Data))];

    /// <summary>
    /// The body is the blueprint directly inside the group of the client's own avatar.
    /// </summary>
    static QBWorldObject Body(SimulatedClient client) =>
        client.World.WorldObjects.Values.First(part =>
            part.GroupId == client.AvatarId && part.WorldObjectType == WorldObjectType.Blueprint);
}
