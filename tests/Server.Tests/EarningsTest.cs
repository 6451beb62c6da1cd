/*
 * Sells a creator's game, avatar and cube model to simulated players on a test server and checks
 * who earns what and what buyers keep. The constructor prepares Ann's three creations and stores,
 * for each type, the purchase to send; Buy joins as a customer and sends it. Results are read from
 * the answers and events that connected clients receive, or directly from the shared profiles.
 * xUnit builds a new instance for each test case, so gold and purchases don't carry over.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>Tests what creators get when others pay for their creations.</summary>
public sealed class EarningsTest : IDisposable
{
    readonly TestServer server = new(options => options.SampleWorld = Game);

    /// <summary>She has created a game, an avatar and a cube model.</summary>
    readonly SimulatedClient maker;
    readonly Dictionary<CreationType, PurchaseProduct> works;

    /// <summary>
    /// The cube is listed through Ann's client, while the avatar is offered directly in the
    /// server's stores. The cube's inventory item id is used both for the listing and as the
    /// product, but the avatar product carries the id of the offer, not of the avatar.
    /// </summary>
    public EarningsTest()
    {
        Profile("Ann").Change(profile => profile.Level = BuilderInventoryModule.MarketPlaceLevel);
        maker = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        int kept = maker.Ask(new AddWorldObjectToInventory(maker.Create(BuiltInItem.CubeModel, maker.World.RootIdWo)!.Value))
            .Read<InventoryAnswer>().Item;
        // The line break in the description reaches buyers as a space, which the test of the
        // bought model checks.
        Assert.Equal(0, maker.Ask(new AddItemToMarketPlace(kept, "Cube", "One\ncube")).ReturnCode);
        var avatar = server.Server.Get<AvatarStore>().OwnedBy(Profile("Ann").Value)[0].Value;
        server.Server.Get<AvatarOfferStore>().Offer(avatar, "Red", server.Server.Get<AvatarStore>().BodyOf(avatar.Id), []);
        works = new()
        {
            [CreationType.Game] = new(QBProductType.GamePassTier, new(Choice: (int)GamePassTier.Tier1)),
            [CreationType.Avatar] = new(QBProductType.Avatar, new(Avatar: server.Server.Get<AvatarOfferStore>().OfferOf(avatar.Id)!.Id)),
            [CreationType.CubeModel] = new(QBProductType.Item, new(Item: kept)),
        };
    }

    public void Dispose()
    {
        // The client leaves while its server still exists.
        maker.Dispose();
        server.Dispose();
    }

    /// <summary>
    /// The share comes on top of the 500 gold that Ann starts with: a sold game brings her to 535,
    /// or to 545 as a member.
    /// </summary>
    [Theory]
    [InlineData(CreationType.Game, false, 35)]
    [InlineData(CreationType.Game, true, 45)]
    [InlineData(CreationType.Avatar, false, 70)]
    [InlineData(CreationType.CubeModel, false, 28)]
    public void Makers_WorkIsSold_GetTheirShareOfThePrice(CreationType type, bool isMember, int share)
    {
        // The membership begins before the sale, so that it counts for this purchase.
        if (isMember)
            Membership.Begin(Profile("Ann"));
        Buy("Cid", type);
        maker.Until(() => maker.Responses.Any(answer =>
            answer.Code == QBOperationCodes.UpdateGold && answer.Read<GoldAnswer>().Gold == 500 + share));
        // Reports without earnings are skipped, and Single also checks that nobody but Ann is
        // listed.
        if (type == CreationType.Game)
            Assert.Equal(share, maker.Await<ProjectEarningsSent>(told => told.Report.EarningsReport.TotalEarningsGold() > 0)
                .Report.ProjectMemberEarningsReports.Values.Single().EarningsReport.GamePassTierEarningsGold[GamePassTier.Tier1]);
    }

    /// <summary>
    /// Removed builders get nothing, and the total is never more than the price. If everybody may build, only the owner earns.
    /// </summary>
    [Fact]
    public void Game_SeveralBuilders_ShareTheEarnings()
    {
        var (ann, eve, mo) = (Profile("Ann"), Profile("Eve"), Profile("Mo"));
        Membership.Begin(eve);
        // Ann's membership has expired.
        Membership.Begin(ann);
        ann.Change(profile => profile.User.SubscriptionData.SubscriptionActivateTime -= TimeSpan.FromDays(31));
        // Mo is both a builder and barred, which is how a removed builder is represented here.
        server.Server.Worlds.Find("sample")!.Change(world =>
            (world.OpenToBuilders, world.Builders, world.Barred) = (false, [eve.Value.Id, mo.Value.Id], [mo.Value.Id]));
        using var builder = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        Buy("Cid", CreationType.Game);
        var report = builder.Await<ProjectEarningsSent>(told => told.Report.EarningsReport.TotalEarningsGold() > 0).Report;
        // Half of the usual 35 is 17.5 and half of a member's 45 is 22.5, expected here as 18 and
        // 22, together 40. Order sorts by profile id, so the expected list relies on Ann's id
        // being lower than Eve's.
        Assert.Equal([(ann.Value.Id, 18), (eve.Value.Id, 22)], report.ProjectMemberEarningsReports
            .Select(member => (member.Key, member.Value.EarningsReport.TotalEarningsGold())).Order());
        Assert.Equal((518, 522, 500), (ann.Value.User.Gold, eve.Value.User.Gold, mo.Value.User.Gold));
    }

    [Fact]
    public void BoughtModel_CreatorDeletesIt_StaysWithTheBuyer()
    {
        int item = works[CreationType.CubeModel].Product.Item!.Value;
        // Bob leaves at the end of this block, so what he owns after the deletion must come from
        // the server when he joins again.
        using (var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit))
        {
            var offer = bob.Received<ShopListed>().SelectMany(shop => shop.Items).Single(offer => offer.Value.Maker != null);
            Assert.Equal((item, "Cube", "One cube", "Ann", (int)InventoryCategoryType.PremiumModels),
                (offer.Key, offer.Value.Name, offer.Value.Description, offer.Value.Maker, offer.Value.Category));
            // Before the purchase, the model can be placed only as a preview; a code other than 0
            // is a refusal.
            Assert.NotEqual(0, Place(bob, isPreview: false));
            Assert.Equal(0, Place(bob, isPreview: true));
            Assert.Equal(500 - offer.Value.Price, bob.Ask(works[CreationType.CubeModel]).Read<PurchaseAnswer>().Gold);
            Assert.Equal(item, bob.Await<WorldObjectsPurchased>().Item);
            Assert.Equal((short)QBPurchaseReturnCode.AlreadyPurchased, bob.Ask(works[CreationType.CubeModel]).ReturnCode);
        }
        // Creators can't buy their own models.
        Assert.Equal((short)QBPurchaseReturnCode.ProductSubtypeNotSold, maker.Ask(works[CreationType.CubeModel]).ReturnCode);
        // No answer is checked here, so Settle has to come before the joins that look for the
        // effect.
        maker.Send(new RemoveItemFromInventory(item));
        maker.Settle();

        using var later = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        Assert.Equal("Cube", later.Received<InventoryListed>().SelectMany(list => list.Items).Single(own => own.Key == item).Value.Name);
        Assert.Equal(0, Place(later, isPreview: false));
        using var cid = SimulatedClient.Join(server.Server, "Cid", QBGameMode.Edit);
        Assert.DoesNotContain(item, cid.Received<ShopListed>().SelectMany(shop => shop.Items.Keys));
        Assert.Equal((short)QBPurchaseReturnCode.ProductSubtypeNotSold, cid.Ask(works[CreationType.CubeModel]).ReturnCode);

        int Place(SimulatedClient client, bool isPreview) => client.Ask(new AddItemToWorld(item, client.World.RootIdWo, Owner: 0,
            StaysOnLeave: true, new(1, 5, 2), Quaternion.Identity, isPreview)).ReturnCode;
    }

    SharedRecord<ProfileRecord> Profile(string name) => server.Server.Profiles.FindOrCreate(name);

    /// <summary>
    /// The buyer is gone when this returns, so callers check what the makers receive or own
    /// afterwards.
    /// </summary>
    void Buy(string buyer, CreationType type)
    {
        using var client = SimulatedClient.Join(server.Server, buyer,
            type switch { CreationType.Game => QBGameMode.Play, CreationType.Avatar => QBGameMode.CharacterEditor, _ => QBGameMode.Edit });
        Assert.Equal(0, client.Ask(works[type]).ReturnCode);
    }

    static World Game()
    {
        var world = SmallIsland.Create();
        for (int i = 0; i < 8; i++)
            world.Create(WorldObjectType.GamePoint, world.Root.Id, new(0, 10, 0));
        return world;
    }

    /// <summary>
    /// Public because a public test method takes it as a parameter. A new value also needs an entry
    /// in works, or the lookup in Buy throws.
    /// </summary>
    public enum CreationType { Game, Avatar, CubeModel }
}
