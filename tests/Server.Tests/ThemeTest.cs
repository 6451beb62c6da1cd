using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class ThemeTest
{
    [Fact]
    public void Theme_BoughtChangedOrRemoved_RequiresOwner()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        var sold = ann.Ask(new GetThemesData()).Read<ThemesAnswer>().Themes;
        var (cheap, other, dear) = (sold.First(theme => theme.PriceGold > 0), sold.Last(theme => theme.LevelRequirement == 0),
            sold.First(theme => theme.LevelRequirement > 1));

        // Rejected: a builder who doesn't own the world, and invalid requests.
        Assert.Equal(QBPurchaseReturnCode.Failed, Buy(bob, cheap.Id));
        Assert.Equal(QBPurchaseReturnCode.ProductSubtypeNotSold, Buy(ann, 4711));
        Assert.Equal(QBPurchaseReturnCode.InsufficientLevel, Buy(ann, dear.Id));
        Assert.Equal(QBPurchaseReturnCode.Failed, Buy(ann, cheap.Id, new() { ["cycleLength"] = 0f }));
        Assert.Equal(500, ann.Ask(new UpdateGold()).Read<GoldAnswer>().Gold);

        server.Clock.Pass(1000);
        Assert.Equal(QBPurchaseReturnCode.Success, Buy(ann, cheap.Id, new() { ["sunSize"] = 3f }));
        Assert.Equal(500 - cheap.PriceGold, ann.Ask(new UpdateGold()).Read<GoldAnswer>().Gold);
        // The owner didn't know yet that the first purchase was successful.
        Assert.Equal(QBPurchaseReturnCode.Success, Buy(ann, cheap.Id, new() { ["sunSize"] = 3f }));
        Assert.Equal(500 - cheap.PriceGold, ann.Ask(new UpdateGold()).Read<GoldAnswer>().Gold);
        var first = FindTheme(server)!.Value;
        Assert.Equal(QBPurchaseReturnCode.Success, Buy(ann, other.Id));
        var (id, identifier, _) = FindTheme(server)!.Value;
        Assert.Equal((cheap.ThemeIdentifier, 3f, other.ThemeIdentifier), (first.Identifier, first.Settings["sunSize"], identifier));
        bob.Until(() => bob.World.WorldObjects.ContainsKey(id));
        Assert.Equal(server.Server.Time, bob.World.WorldObjects[id].RunTimeData["dayStart"]);

        // The price of this theme doesn't pay for another one, and invalid settings are rejected.
        foreach (var (who, change) in new (SimulatedClient, DataDictionary)[]
        {
            (bob, Settings("sunSize", 2f)), (ann, Settings("sunSize", 2)), (ann, Settings("sunSize", 99f)),
            (ann, Settings("starsTint", new DataDictionary { ["Red"] = 1f })),
            (ann, Settings("weather", true)), (ann, new() { ["identifier"] = dear.ThemeIdentifier }),
        })
            Set(who, id, change);
        Assert.Empty(FindTheme(server)!.Value.Settings);
        Assert.Equal(RejectedException.NotAuthorised, bob.Ask(new UnregisterWorldObject(id)).ReturnCode);
        Set(ann, id, Settings("starsTint", ThemeSettings.FromColor(1, 0.5f, 0)));

        // Players who join later receive the start of the current day.
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        server.Clock.Pass(1000);
        Set(ann, id, Settings("gameStartTime", 70f));
        using var joe = SimulatedClient.Join(server.Server, "Joe", QBGameMode.Edit);
        Set(ann, id, Settings("fogDensity", 0.01f));
        using var kim = SimulatedClient.Join(server.Server, "Kim", QBGameMode.Edit);
        Assert.True(joe.Setup!.DayStart > eve.Setup!.DayStart && eve.Setup.DayStart > ann.Setup!.DayStart);
        Assert.Equal(joe.Setup.DayStart, kim.Setup!.DayStart);

        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        var kept = FindTheme(server)!.Value;
        Assert.Equal((id, other.ThemeIdentifier, 0.5f), (kept.Id, kept.Identifier, ((DataDictionary)kept.Settings["starsTint"]!)["Green"]));
        Assert.Equal(0, later.Ask(new UnregisterWorldObject(id)).ReturnCode);
        Assert.Null(FindTheme(server));
    }

    static QBPurchaseReturnCode Buy(SimulatedClient buyer, int theme, DataDictionary? settings = null) =>
        (QBPurchaseReturnCode)buyer.Ask(new PurchaseProduct(QBProductType.Theme, new(Number: theme, Settings: settings ?? []))).ReturnCode;

    static DataDictionary Settings(string name, object value) => new() { ["settings"] = new DataDictionary { [name] = value } };

    static void Set(SimulatedClient client, int theme, DataDictionary change)
    {
        client.Send(new UpdateWorldObjectDataPartial(theme, change));
        client.Ask(new UpdateGold());
    }

    static (int Id, string Identifier, DataDictionary Settings)? FindTheme(TestServer server) => server.Ask(QBGameMode.Edit, room =>
        room.World.Objects.SingleOrDefault(thing => thing.WorldObjectType == WorldObjectType.Theme) is { } theme
            ? (theme.Id, (string)theme.Data!["identifier"]!, (DataDictionary)theme.Data["settings"]!)
            : ((int, string, DataDictionary)?)null);
}
