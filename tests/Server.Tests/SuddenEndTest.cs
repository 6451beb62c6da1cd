using System.Diagnostics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>
/// Whenever the server stops suddenly, everything that was paid has been delivered, and the other way round. Bob buys from Ann and earns
/// rewards. Afterwards, the test checks the accounts in every state in which the files have been.
/// </summary>
public sealed class SuddenEndTest : IDisposable
{
    const string Game = "sample", OwnWorld = "mine";
    const int Theme = 3, Minute = 1000, Deeds = 9;

    readonly string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
    readonly List<string> copies = [];
    int model, avatar;

    public SuddenEndTest()
    {
        using var server = Start(folder);
        var (ann, bob, rewards) = (server.Profiles.FindOrCreate("Ann"), server.Profiles.FindOrCreate("Bob"), server.Get<RewardStore>());
        foreach (var account in new[] { ann, bob })
            Assert.True(rewards.Give(account, "before", Levels.XpOf(BuilderInventoryModule.MarketPlaceLevel), gold: 2000));
        bob.Change(profile => profile.PlayTime.Playing = 9);
        var game = server.Worlds.Find(Game)!;
        game.Change(world => world.Owner = ann.Value.Id);
        server.Get<ProgressStore>().Change(bob.Value, game.Value, progress => progress.Game.Playtime = TimeSpan.FromMinutes(5));

        using var maker = SimulatedClient.Join(server, "Ann", QBGameMode.Edit);
        model = maker.Ask(new AddWorldObjectToInventory(maker.Create(BuiltInItem.CubeModel, maker.World.RootIdWo)!.Value))
            .Read<InventoryAnswer>().Item;
        Assert.Equal(0, maker.Ask(new AddItemToMarketPlace(model, "Cube", "One cube")).ReturnCode);
        var (avatars, offers) = (server.Get<AvatarStore>(), server.Get<AvatarOfferStore>());
        var own = avatars.OwnedBy(ann.Value)[0].Value;
        offers.Offer(own, "Red", avatars.BodyOf(own.Id), []);
        avatar = offers.OfferOf(own.Id)!.Id;
        avatars.OwnedBy(bob.Value);
    }

    public void Dispose()
    {
        foreach (string used in (string[])[folder, .. copies])
            Directory.Delete(used, true);
    }

    [Fact]
    public void Server_StoppedBetweenWrites_KeepsOnlyCompletePurchases()
    {
        bool isWatched = false;
        using (var server = Start(folder, () =>
        {
            // Both worlds write at the same time.
            lock (copies)
                if (isWatched)
                    Copy();
        }))
        {
            using var builder = SimulatedClient.Join(server, "Bob", QBGameMode.Edit, OwnWorld);
            using var player = SimulatedClient.Join(server, "Bob", QBGameMode.Play, Game);
            isWatched = true;
            Act(builder, player);
            builder.Settle();
            player.Settle();
            Ask(server, Game, QBGameMode.Play, room =>
            {
                room.Get<PlayTimeModule>().Count(room.Players[0], Minute);
                return true;
            });
            isWatched = false;
        }
        int done = 0;
        foreach (string copy in (string[])[.. copies, folder])
        {
            int found = GoThroughBooks(copy);
            Assert.InRange(found, done, Deeds);
            done = found;
        }
        Assert.Equal(Deeds, done);
    }

    /// <summary>Takes 15 minutes. Run it after changing how data is saved.</summary>
    [Fact(Explicit = true)]
    public void Server_KilledAtRandom_KeepsOnlyCompletePurchases()
    {
        var random = new Random(5);
        int[] found = new int[Deeds + 1];
        Parallel.For(0, 800, new() { MaxDegreeOfParallelism = 4 }, i =>
        {
            string copy;
            double delay;
            lock (random)
                (copy, delay) = (Copy(), random.NextDouble() * 5);
            using var server = Process.Start(new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", copy, "--player", "Bob", "--mode", "edit", "--world", OwnWorld])
            {
                RedirectStandardOutput = true,
            })!;
            string line;
            do
                line = server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The server ended");
            while (!line.StartsWith("pavuroPackage:", StringComparison.Ordinal));
            using var builder = new SimulatedClient(line);
            using var player = new SimulatedClient(RunningServerFile.CreateSessionPackage(copy, new() { Player = "Bob", World = Game })!);
            builder.Until(() => builder.IsPlaying);
            player.Until(() => player.IsPlaying);
            Act(builder, player);
            // Stops the server after the first responses, while it handles the rest. There are eight responses in total.
            builder.Until(() =>
            {
                player.Peer.Service();
                return builder.Responses.Count + player.Responses.Count >= i % Deeds;
            });
            for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalMilliseconds < delay;)
                Thread.SpinWait(20);
            server.Kill();
            server.WaitForExit();
            Interlocked.Increment(ref found[GoThroughBooks(copy)]);
        });
        TestContext.Current.TestOutputHelper?.WriteLine($"Runs by number of completed actions: {string.Join(", ", found)}");
    }

    static GameServer Start(string folder, Action? writing = null) =>
        GameServer.Start(new() { DataFolder = folder, SampleWorld = WorldWithCrystals, Writing = writing });

    static T Ask<T>(GameServer server, string world, QBGameMode mode, Func<Room, T> question) => server.Rooms.Ask(
        new(server.Profiles.Find("Bob")!, server.Worlds.Find(world)!.Value.Id, mode, ""), question).GetAwaiter().GetResult();

    static World WorldWithCrystals()
    {
        var world = SmallIsland.Create();
        for (int i = 0; i < 8; i++)
            world.Create(WorldObjectType.GamePoint, world.Root.Id, new(0, 10, 0));
        return world;
    }

    void Act(SimulatedClient builder, SimulatedClient player)
    {
        builder.Send(new PurchaseProduct(QBProductType.Theme, new(Number: Theme, Settings: [])));
        builder.Send(new PurchaseProduct(QBProductType.Item, new(Item: model)));
        builder.Send(new PurchaseProduct(QBProductType.Avatar, new(Avatar: avatar)));
        builder.Send(new PurchaseProduct(QBProductType.AccessoryBundle, new(Number: AccessoryKinds.Bundle.Number)));
        builder.Send(new SetFirstTimeEvent(FirstTimeEvent.BM_CubeTutorialOutro));
        builder.Send(new PublishPlanet(HasNewPicture: false));
        player.Send(new PurchaseProduct(QBProductType.GamePassTier, new(Choice: (int)GamePassTier.Tier1)));
        player.Send(new ClaimPlayingNewGameRewardedGold());
    }

    /// <summary>Copies the current state of the files.</summary>
    string Copy()
    {
        string copy = Directory.CreateTempSubdirectory("pavuro-").FullName;
        Directory.CreateDirectory(Path.Combine(copy, "worlds"));
        foreach (string file in Directory.EnumerateFiles(folder, "*.db*", SearchOption.AllDirectories))
            File.Copy(file, Path.Combine(copy, Path.GetRelativePath(folder, file)));
        copies.Add(copy);
        return copy;
    }

    /// <summary>Returns how many of Bob's actions are saved. Each of them must be complete.</summary>
    static int GoThroughBooks(string folder)
    {
        using var server = Start(folder);
        using var books = new Database(Path.Combine(folder, "server.db"));
        var (ann, bob) = (server.Profiles.Find("Ann")!.Value, server.Profiles.Find("Bob")!.Value);
        Accounting.Check(books, ann);
        Accounting.Check(books, bob);
        var game = server.Worlds.Find(Game)!.Value;
        // When a world opens, its first tick completes the purchases that are still recorded.
        string?[] themes = [.. Enumerable.Range(0, 2).Select(_ => Ask(server, OwnWorld, QBGameMode.Edit, room =>
            (string?)room.World.Objects.SingleOrDefault(thing => thing.WorldObjectType == WorldObjectType.Theme)?.Data!["identifier"]))];
        using var own = server.Worlds.Open(server.Worlds.Find(OwnWorld)!.Value.Id);
        var deeds = new (bool IsPaid, bool IsThere)[]
        {
            (HasBought(QBProductType.Theme), themes[1] == "Candy"),
            (HasBought(QBProductType.Item), books.Query("SELECT sold FROM items", row => row.GetBoolean(0)).Single()),
            (HasBought(QBProductType.Avatar), server.Get<AvatarStore>().OwnedBy(bob).Count(avatar => avatar.Value.IsBought) == 1),
            (HasBought(QBProductType.AccessoryBundle), server.Get<PurchaseStore>().OwnedBy(bob, QBProductType.Accessory).Count
                == AccessoryKinds.Bundle.Accessories.Length),
            (HasBought(QBProductType.GamePassTier), server.Get<ProgressStore>().Find(bob, game).Game.GamePassTier == GamePassTier.Tier1
                && IsRewarded($"Tier1 in {game.Id}") && game.Earnings.EarningsReport.TotalEarningsGold() == 35),
            (bob.MetaData.FirstTimeState.HasFirstTimeEventOccured(FirstTimeEvent.BM_CubeTutorialOutro),
                IsRewarded($"first {FirstTimeEvent.BM_CubeTutorialOutro}")),
            (books.Query("SELECT 1 FROM rewards WHERE reason LIKE 'new game %'", _ => true).Count == 1, IsRewarded($"game {game.Id}")),
            (bob.PlayTime.Playing == 10, IsRewarded("10 minutes")),
            (server.Worlds.Find(OwnWorld)!.Value.IsPublished, own.IsPublished),
        };
        Assert.All(deeds, deed => Assert.Equal(deed.IsPaid, deed.IsThere));
        return deeds.Count(deed => deed.IsPaid);

        bool HasBought(QBProductType type) => server.Get<PurchaseStore>().OwnedBy(bob, type).Count == 1;

        bool IsRewarded(string reason) => server.Get<RewardStore>().Has(bob, reason);
    }
}
