/*
 * Exercises what the server keeps on disk: the shared server.db, one database per world in the
 * worlds folder, and the data folder as a whole. Server tests usually dispose the running server
 * before they edit its files, then restart it and compare what a client or a store sees. Full or
 * vanished drives are simulated with options.Writing, a callback that throws a SqliteException
 * when a captured flag or counter says so. Other tests open Database or StoredWorld directly on a
 * temporary file.
 */
using System.IO.Compression;
using System.Numerics;
using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

/// <summary>Tests the server's files.</summary>
public sealed class StorageTest : IDisposable
{
    /// <summary>
    /// xUnit creates an instance per test case, so no two tests share this file. It starts with
    /// zero bytes, which SQLite accepts as a new database. Some tests declare a local variable of
    /// the same name for server.db, which hides this field.
    /// </summary>
    readonly string file = Path.GetTempFileName();

    public void Dispose() => File.Delete(file);

    [Fact]
    public void DataFolder_FromBeforeVersions_IsStillUsed()
    {
        // The archive is unpacked in the options callback, because the old folder has to be in
        // place before the server opens it. The numbers expected below are stored in that archive
        // and have to change together with it.
        using var server =
            new TestServer(options => ZipFile.ExtractToDirectory(Path.Combine(AppContext.BaseDirectory, "Folders/unversioned.zip"),
                options.DataFolder));
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit))
        {
            Assert.Equal((400, 7), (ann.JoinAnswer!.UserProfile.Gold, ann.Received<ProfileMetaDataSent>().Single().MetaData!.MS));
            Assert.True(ann.Received<MaterialsListed>().Single().Materials[54].IsUnlocked);
            Assert.Contains(ann.Received<InventoryListed>().SelectMany(list => list.Items.Values), item => item.Author == 1);
            Assert.Single(ann.World.Links);
        }
        using (var ann = SimulatedClient.Join(server.Server, "Ann"))
            Assert.Equal(1, ann.Await<GamePassProgressionSent>().Progression!.PlayerPlanetData.HighScoreGamePoints);

        // The first versions of the game can't read the worlds anymore, but add their own tables.
        server.Server.Dispose();
        using (var older = new Database(Path.Combine(server.Options.DataFolder, "server.db")))
        {
            older.Execute("CREATE TABLE objects (world INTEGER, id INTEGER, record BLOB NOT NULL)");
            older.Commit();
        }
        // The additional empty table must neither stop the start nor be taken for the world's
        // content, so the one link has to be there again.
        server.Restart();
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit))
            Assert.Single(ann.World.Links);

        // Older versions of the game reject the folder and change nothing.
        server.Server.Dispose();
        using (var newer = new Database(Path.Combine(server.Options.DataFolder, "server.db")))
        {
            // One entry with a version above the known ones is enough to reject the whole folder.
            newer.Execute("UPDATE versions SET version = 99 WHERE name = 'purchases'");
            newer.Commit();
        }
        Assert.Contains("newer", Assert.Throws<ServerStartException>(() => GameServer.Start(server.Options)).Message);
    }

    [Fact]
    public void SharedFile_Lost_KeepsWorldsFromBeingOverwritten()
    {
        using var server = new TestServer();
        server.Server.Dispose();
        string file = Path.Combine(server.Options.DataFolder, "server.db"), worlds = Path.Combine(server.Options.DataFolder, "worlds");
        // World files without a shared file mean that data was lost. A start would count world ids
        // from the beginning again and could write over those files, so it has to fail and point
        // to the backup.
        File.Delete(file);
        Assert.Contains("backup", Assert.Throws<ServerStartException>(server.Restart).Message);
        // An empty shared file is as bad as a missing one while worlds exist. File.Create returns
        // an open stream, which is disposed at once to release the file.
        File.Create(file).Dispose();
        Assert.Throws<ServerStartException>(server.Restart);
        // With the worlds gone there is nothing left to overwrite, so the same empty file is now
        // accepted as a fresh start.
        Directory.Delete(worlds, true);
        server.Restart();
    }

    /// <summary>The host has only restored the shared file, because the worlds were intact.</summary>
    [Fact]
    public void SharedFile_OlderBackupRestored_KeepsLaterWorlds()
    {
        using var server = new TestServer();
        server.Server.Dispose();
        string file = Path.Combine(server.Options.DataFolder, "server.db"), worlds = Path.Combine(server.Options.DataFolder, "worlds");
        // Copied while the server is stopped and before "castle" exists. The restored file
        // therefore knows nothing of that world, although its own file stays in the folder.
        File.Copy(file, file + ".backup");
        server.Restart();
        server.Server.Worlds.Create(new() { Name = "castle" }, SmallIsland.Create());
        server.Server.Dispose();
        var saved = Read();
        File.Move(file + ".backup", file, overwrite: true);
        server.Restart();
        // Going only by the restored file, the server could give "fort" the id of "castle" and so
        // the same file name. The new world has to get a file of its own.
        server.Server.Worlds.Create(new() { Name = "fort" }, new());
        server.Server.Dispose();
        // Intersect drops the file of "fort", which wasn't there before, and keeps the order of
        // Read. The result equals the saved list only if each earlier file still exists with the
        // same digest.
        Assert.Equal(saved, Read().Intersect(saved));

        (string, string)[] Read() => [.. Directory.GetFiles(worlds).Order().Select(path =>
        {
            // The paths are sorted because GetFiles promises no order, and the two lists are
            // compared element by element.
            using var world = new StoredWorld(path);
            return (Path.GetFileName(path), world.GetDigest());
        })];
    }

    /// <summary>Hosts do that with an SQL program, and what the player has sold and won remains.</summary>
    [Fact]
    public void Account_DeletedByHost_OthersCanBuildAndSeeScores()
    {
        using var server = new TestServer();
        var (ann, game) = (server.Server.Profiles.FindOrCreate("Ann").Value, server.Server.Worlds.Find("sample")!.Value);
        var bob = server.Server.Profiles.FindOrCreate("Bob").Value;
        server.Server.Get<ItemStore>().Add(id => (new(id, ann.Id, 0, ann.Id, 0, "Cube", "One", IsListed: true, IsDeleted: false), [1]));
        // Both get the same score, so Ann would be listed beside Bob if her deleted account
        // weren't left out.
        foreach (var player in new[] { ann, bob })
            server.Server.Get<ProgressStore>().Change(player, game, progress => progress.Game.HighScoreGamePoints = 5);
        server.Server.Dispose();
        using (var shared = new Database(Path.Combine(server.Options.DataFolder, "server.db")))
        {
            // Removes only the account's row. Ann's item and score still carry her id, which now
            // leads to no profile.
            shared.Execute("DELETE FROM profiles WHERE name = 'Ann'");
            shared.Commit();
        }
        server.Restart();
        using var builder = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        // The item stays on sale, but without a maker.
        Assert.Contains(builder.Received<ShopListed>().SelectMany(shop => shop.Items.Values),
            item => item is { Name: "Cube", Maker: null });
        builder.Send(new GetTopHighScoreList());
        Assert.Equal("Bob", Assert.Single(builder.Await<TopHighScoresSent>().Scores.HighScores).Username);
    }

    /// <summary>A host has put a number into quotation marks. The start only reads accounts with start commands.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Account_EditedWrongly_IsNamed(bool hasStartCommand)
    {
        using var server = new TestServer();
        server.Server.CreateSessionPackage(new() { Player = "Ann" });
        int ann = server.Server.Profiles.Find("Ann")!.Value.Id;
        server.Server.Dispose();
        using (var shared = new Database(Path.Combine(server.Options.DataFolder, "server.db")))
        {
            // In SQL, '9999' is text, so json_set stores a JSON string where the record needs a
            // number.
            shared.Execute("UPDATE profiles SET record = json_set(record, '$.User.Gold', '9999')");
            if (!hasStartCommand)
                shared.Execute("DELETE FROM sessions");
            shared.Commit();
        }
        // The error may come from either call. With a start command the account is read during the
        // start. Without one the start succeeds, and only the new package for Ann reads her
        // account. The using declaration stops the started server in that case.
        string message = Assert.Throws<ServerStartException>(() =>
        {
            using var started = GameServer.Start(server.Options);
            started.CreateSessionPackage(new() { Player = "Ann" });
        }).Message;
        Assert.Contains($"ProfileRecord {ann}", message);
        Assert.Contains("$.User.Gold", message);
    }

    [Fact]
    public void Database_OlderTables_AreMigratedInOneTransaction()
    {
        const string First = "CREATE TABLE notes (number INTEGER)";
        using (var old = new Database(file, new TableMigrations("notes", First)))
        {
            old.Execute("INSERT INTO notes (number) VALUES (5)");
            old.Commit();
        }
        // The file has already run the first step, so only the second one is due. It turns the
        // stored 5 into 10.
        var longer = new TableMigrations("notes", First, "ALTER TABLE notes ADD COLUMN twice INTEGER; UPDATE notes SET twice = 2 * number");
        // The step for "notes" works, but dropping a table that doesn't exist fails. Both have to
        // be undone together: if the new column stayed without its version, the next opening would
        // fail when it adds the column again.
        Assert.Throws<SqliteException>(() => new Database(file, longer, new("others", "DROP TABLE others")));
        // The first round migrates the file, and the second shows that a migrated file opens
        // without running the steps again.
        for (int i = 0; i < 2; i++)
            using (var moved = new Database(file, longer, new("others", "CREATE TABLE others (number INTEGER)")))
                Assert.Equal([10], moved.Query("SELECT twice FROM notes", row => row.GetInt32(0)));
        // The file has now gone through two steps for "notes", and a list with only one step
        // counts as too old for it.
        Assert.Throws<ServerStartException>(() => new Database(file, new TableMigrations("notes", First)));
    }

    [Fact]
    public void Record_NestedChanges_AreSavedInOneTransaction()
    {
        using var server = new TestServer();
        var (ann, bob) = (server.Server.Profiles.FindOrCreate("Ann"), server.Server.Profiles.FindOrCreate("Bob"));
        // Ann's sum is 1 + 2 * 10 + 100 = 121 and Bob's is 2 * 10 = 20. Ann's is right only if the
        // nested changes work on the same record as the outer one. With separate copies, the outer
        // change would overwrite the two tens when it is saved.
        ann.Change(profile =>
        {
            profile.Xp += 1;
            for (int i = 0; i < 2; i++)
            {
                ann.Change(same => same.Xp += 10);
                bob.Change(other => other.Xp += 10);
            }
            profile.Xp += 100;
            Assert.Equal(121, ann.Value.Xp);
            // Other threads see the change when it is saved.
            Assert.True(Task.Run(() => Assert.Equal(0, ann.Value.Xp)).Wait(30_000));
        });
        Assert.Equal((121, 20), (ann.Value.Xp, bob.Value.Xp));

        var (store, world) = (server.Server.Get<ProgressStore>(), server.Server.Worlds.Find("sample")!.Value);
        // The same rule for progress: the inner call sets one field and the outer call another,
        // and neither may undo the other.
        store.Change(ann.Value, world, progress =>
        {
            store.Change(ann.Value, world, same => same.FlagTime = 5);
            progress.Game.HighScoreGamePoints = 7;
        });
        Assert.Equal((5, 7), (store.Find(ann.Value, world).FlagTime, store.Find(ann.Value, world).Game.HighScoreGamePoints));

        // First the nested change itself fails. In the next case Bob's nested change succeeds, but
        // the outer one fails afterwards, so Bob's has to be undone too.
        Assert.Throws<RejectedException>(() => ann.Change(_ => bob.Change(Break)));
        Assert.Throws<RejectedException>(() => ann.Change(profile =>
        {
            bob.Change(other => other.Xp = 0);
            Break(profile);
        }));
        // An incomplete change isn't saved either, even if the exception is caught.
        Assert.Throws<InvalidOperationException>(() => ann.Change(_ => Assert.Throws<RejectedException>(() => bob.Change(Break))));
        // These changes save both records again. If a failed change had left its zero in memory,
        // it would be written now and show up here or after the restart.
        ann.Change(profile => profile.Level = 2);
        bob.Change(profile => profile.Level = 2);
        Assert.Equal((121, 20), (ann.Value.Xp, bob.Value.Xp));
        server.Restart();
        Assert.Equal((121, 20), (server.Server.Profiles.Find("Ann")!.Value.Xp, server.Server.Profiles.Find("Bob")!.Value.Xp));

        // Changes the record before it throws, so that there is something to undo.
        static void Break(ProfileRecord profile)
        {
            profile.Xp = 0;
            throw new RejectedException("No");
        }
    }

    /// <summary>On a new computer with a copy of the folder. In a folder that several people share, another login is another person.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Host_HasAnotherLogin_KeepsAccountInOwnFolder(bool ownsFolder)
    {
        using var server = new TestServer(options => (options.HostingPlayer, options.IsFolderOfHost) = ("anna", ownsFolder));
        int anna = Play("anna"), ben = server.Server.Profiles.FindOrCreate("Ben").Value.Id;
        server.Options.HostingPlayer = "annam";
        server.Restart();
        // In the host's own folder the account follows the new login: the id stays, and the old
        // name is no longer found. In a shared folder "annam" gets a new account and "anna" keeps
        // hers.
        Assert.Equal(ownsFolder, Play("annam") == anna);
        Assert.Equal(ownsFolder, server.Server.Profiles.Find("anna") == null);

        // Ben was invited, and now owns a copy of the folder.
        server.Options.HostingPlayer = "ben";
        server.Restart();
        // An account that fits the login goes before the host's previous one. The lookup ignores
        // case, so "ben" finds "Ben", whose name isn't rewritten, and the account of "annam" isn't
        // renamed.
        Assert.Equal(ben, Play("ben"));
        Assert.Equal("Ben", server.Server.Profiles.Find(ben)!.Value.Name);
        Assert.NotNull(server.Server.Profiles.Find("annam"));

        // Joins once with a start package for this login and returns the account's id, so equal
        // ids mean the same account.
        int Play(string login)
        {
            using var player = SimulatedClient.JoinWith(server.Server,
                server.Server.CreateSessionPackage(new() { Player = login, OwnsFolder = ownsFolder }));
            return server.Server.Profiles.Find(login)!.Value.Id;
        }
    }

    [Fact]
    public void Player_DiskFull_CanContinue()
    {
        bool isFull = false;
        using var server = new TestServer(options =>
        {
            // The discard turns the conditional expression into a statement, as a throw expression
            // can't stand alone. 13 is SQLite's code for a full disk.
            options.Writing = () => _ = isFull ? throw new SqliteException("Full", 13) : 0;
            options.HostingPlayer = "Ann";
            options.SampleWorld = () =>
            {
                var world = SmallIsland.Create();
                world.Create(WorldObjectType.GamePoint, world.Root.Id, Vector3.Zero);
                return world;
            };
        });
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Made while there is still space and used again later, when the disk is full. Bob's first
        // visit creates the account that is changed below.
        string package = server.Server.CreateSessionPackage(new() { Player = "Bob" });
        SimulatedClient.JoinWith(server.Server, package).Dispose();
        // When Bob returns, his membership has expired, and he has enough crystals for a tier.
        var bob = server.Server.Profiles.Find("Bob")!;
        bob.Change(profile => profile.User.SubscriptionData = new() { SubscriptionType = SubscriptionType.Membership1 });
        server.Server.Get<ProgressStore>().Change(bob.Value, server.Server.Worlds.Find("sample")!.Value,
            progress => progress.Game.ProgressionGamePoints = 5);
        isFull = true;
        PlayForMinute();
        // A cheap accessory that needs no level and isn't on sale, so that the full disk is the
        // reason for the failure.
        int hat = AccessoryKinds.All.First(kind => kind is { Price: > 0 and < 500, Level: 0, OnSale: null }).Number;
        Assert.Equal((short)QBPurchaseReturnCode.Failed, ann.Ask(new PurchaseProduct(QBProductType.Accessory, new(Accessory: hat))).ReturnCode);
        // Known players, a player with an earlier package and one without a name all get in
        // without a write. Only a package for editing is refused, because a builder's work
        // couldn't be saved.
        using (SimulatedClient.Join(server.Server, "Ann"))
        using (SimulatedClient.JoinWith(server.Server, package))
        using (SimulatedClient.Join(server.Server))
            Assert.Throws<ServerStartException>(() => server.Server.CreateSessionPackage(new() { Player = "Ann", Mode = QBGameMode.Edit }));
        isFull = false;
        // Ann is told once, however many writes have failed. The minute played on the full disk
        // isn't counted, and it isn't made up for later either: after another minute the total is
        // 1, not 2.
        Assert.Equal(WorldLimit.Disk, ann.Received<WorldFull>().Single().Limit);
        Assert.Equal(0, server.Server.Profiles.Find("Ann")!.Value.PlayTime.Playing);
        PlayForMinute();
        Assert.Equal(1, server.Server.Profiles.Find("Ann")!.Value.PlayTime.Playing);
        // Only the purchase is reported as a fault. The play time that couldn't be saved is not.
        Assert.Contains("PurchaseProduct failed", Assert.Single(server.Faults.Take()));

        void PlayForMinute()
        {
            // Two steps of 30,000 ms make the minute, and the server can catch up after each.
            for (int i = 0; i < 2; i++)
            {
                server.Clock.Pass(30_000);
                ann.Settle();
            }
        }
    }

    /// <summary>Otherwise, hosts couldn't start their game when the disk is full.</summary>
    [Fact]
    public void Server_StartedAgainBySameHost_WritesNoAccount()
    {
        int writes = 0;
        using var server = new TestServer(options => options.Writing = () => writes++);
        // The first call has to make both players administrators. The second names the same two in
        // another order and case, so nothing changes and nothing may be written. The third leaves
        // Ann out, which takes a write to end her rights.
        int first = CountWritesFor("Ann", "Bob"), again = CountWritesFor("Bob", "ann"), later = CountWritesFor("Bob");
        Assert.Equal((true, false, true), (first > 0, again > 0, later > 0));
        Assert.Equal((false, true), (IsAdmin("Ann"), IsAdmin("Bob")));

        // Counts how often the Writing callback runs during the appointment.
        int CountWritesFor(params string[] administrators)
        {
            int before = writes;
            server.Server.Profiles.Appoint(administrators);
            return writes - before;
        }

        bool IsAdmin(string name) => server.Server.Profiles.Find(name)!.Value.User.IsAdmin;
    }

    [Fact]
    public void Builder_DiskFull_ReadsWhyAndContinuesWhenThereIsSpace()
    {
        bool isFull = false;
        using var server = new TestServer(options => options.Writing = () => _ = isFull ? throw new SqliteException("Full", 13) : 0);
        int saved;
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit))
        {
            saved = ann.Create(BuiltInItem.CubeModel, ann.World.RootIdWo)!.Value;
            // The disk fills up only after the first model exists, so that model has to survive,
            // while the copy requested next can't be saved and closes the connection.
            isFull = true;
            ann.Send(new CloneWorldObjectTree(saved, Owner: 0, ToRootGroup: true, AsPreview: false));
            ann.Until(() => ann.Statuses.Contains(StatusCode.Disconnect));
            Assert.Contains(StatusCode.DisconnectByServerDiskFull, ann.Statuses);
        }
        isFull = false;
        using var later = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        Assert.Contains(saved, later.World.WorldObjects.Keys);
        // Copying works again once there is space, so the failed attempt has left nothing behind
        // that blocks the world.
        Assert.Equal(0, later.Copy(saved).ReturnCode);
    }

    [Fact]
    public void Publish_WriteFails_PlayersKeepPreviousVersion()
    {
        int writes = int.MaxValue;
        // Exactly one write fails, the one that brings the counter to 0. Later writes make it
        // negative and pass, so the second attempt to publish needs no reset. At int.MaxValue no
        // write in this test gets that far.
        using var server = new TestServer(options => options.Writing = () => _ = --writes == 0 ? throw new SqliteException("Full", 13) : 0);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        Assert.Equal(0, ann.Ask(new PublishPlanet(false)).ReturnCode);
        int model = ann.Create(BuiltInItem.CubeModel, ann.World.RootIdWo)!.Value;
        // Writes for the new model have to be over before the counter is set, or they would use it
        // up. With 2, the next write leaves 1 and passes, and the one after it reaches 0 and
        // fails.
        ann.Settle();
        // The first write only ends reading.
        writes = 2;
        Assert.NotEqual(0, ann.Ask(new PublishPlanet(false)).ReturnCode);
        Assert.Equal(WorldLimit.Disk, ann.Await<WorldFull>().Limit);
        // Bob still gets the version published before the model was built. Only the repeated
        // attempt brings it to players.
        using (var player = SimulatedClient.Join(server.Server, "Bob"))
            Assert.DoesNotContain(model, player.World.WorldObjects.Keys);
        Assert.Equal(0, ann.Ask(new PublishPlanet(false)).ReturnCode);
        using var later = SimulatedClient.Join(server.Server, "Bob");
        Assert.Contains(model, later.World.WorldObjects.Keys);
    }

    /// <summary>The world's own file and the shared one are written one after the other.</summary>
    [Fact]
    public void FirstPublish_AnyWriteFails_OwnerReadsWhetherPlayersGetIt()
    {
        int writes = int.MaxValue;
        bool isLive = false;
        // Each round uses a new server and lets a different write of the first publication fail,
        // from the first to the fourth. The answer to Ann has to match what Bob gets, wherever the
        // failure falls.
        for (int failing = 1; failing <= 4; failing++)
        {
            using var server = new TestServer(options =>
                options.Writing = () => _ = --writes == 0 ? throw new SqliteException("Full", 13) : 0);
            using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
            ann.Ask(new UploadBytes(1, AvatarTest.Picture(512)));
            writes = failing;
            isLive = ann.Ask(new PublishPlanet(true)).ReturnCode == 0;
            // Switches the failure off before anything else is written. The counter is shared by
            // the rounds, so this also lets the next server start undisturbed.
            writes = int.MaxValue;
            if (!isLive)
                Assert.Equal(WorldLimit.Disk, ann.Await<WorldFull>().Limit);
            // Players don't get this model if an earlier version is published.
            int model = ann.Create(BuiltInItem.CubeModel, ann.World.RootIdWo)!.Value;
            using var player = SimulatedClient.Join(server.Server, "Bob");
            // Players see the current world until something is published, so they get the later
            // model exactly when publishing failed. After a success they get the published state
            // without it.
            Assert.Equal(!isLive, player.World.WorldObjects.ContainsKey(model));
            Assert.Equal(isLive, server.Server.Worlds.Find("sample")!.Value.IsPublished);
        }
        // The last round has to succeed. Otherwise four rounds might not cover each write that can
        // prevent the publication.
        Assert.True(isLive);
    }

    /// <summary>The next account and the next world get the ids of those that weren't saved.</summary>
    [Fact]
    public void Create_AfterFailedWrite_ReturnsNewRecord()
    {
        // The world's own file is written before.
        int writes = int.MaxValue;
        // Here the counter is the number of writes still allowed, and all later ones fail. With 0
        // the first write fails, with 2 the third.
        using var server = new TestServer(options => options.Writing = () => _ = --writes < 0 ? throw new SqliteException("Full", 13) : 0);
        var (profiles, worlds) = (server.Server.Profiles, server.Server.Worlds);
        writes = 0;
        Assert.Throws<IOException>(() => profiles.FindOrCreate("Ann"));
        writes = int.MaxValue;
        // Bob may get the id that was meant for Ann, but not her unsaved record, so the name is
        // checked.
        Assert.Equal("Bob", profiles.FindOrCreate("Bob").Value.Name);
        // Allows 0 to 3 writes before the failure, so that it falls between different steps of
        // creating a world. If "castle" could be created after all, the round has nothing to
        // compare.
        for (int possible = 0; possible < 4; possible++)
        {
            writes = possible;
            var failure = Record.Exception(() => worlds.FindOrCreate(new() { Name = $"castle {possible}" }, new World()));
            writes = int.MaxValue;
            if (failure != null)
                Assert.Equal($"fort {possible}", worlds.FindOrCreate(new() { Name = $"fort {possible}" }, new World()).Value.Name);
        }
    }

    [Fact]
    public void Start_IncludedWorldIsDamaged_NamesFile()
    {
        using var server = new TestServer();
        server.Server.CreateSessionPackage(new() { World = "arena" });
        var arena = server.Server.Worlds.Find("arena")!;
        // An edition other than the included one gives the next start a reason to work on this
        // world's file, which is then damaged. A file of 10,000 zero bytes lacks the SQLite
        // header, so it can't be opened as a database.
        arena.Change(world => world.Edition = new("older", null));
        server.Server.Dispose();
        File.WriteAllBytes(Path.Combine(server.Options.DataFolder, "worlds", $"{arena.Value.Id}.db"), new byte[10_000]);
        Assert.Contains($"worlds/{arena.Value.Id}.db", Assert.Throws<ServerStartException>(() => GameServer.Start(server.Options)).Message);
    }

    [Fact]
    public void Join_WorldIsDamaged_GivesReasonAndOthersContinue()
    {
        using var server = new TestServer();
        // Players read the published version and builders the objects themselves, so the world has
        // to be published before one part can be damaged without the other.
        using (var builder = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit, "castle"))
            Assert.Equal(0, builder.Ask(new PublishPlanet(false)).ReturnCode);
        server.Restart();
        string path = Path.Combine(server.Options.DataFolder, "worlds", $"{server.Server.Worlds.Find("castle")!.Value.Id}.db");

        // Only builders need this part.
        using (var file = new Database(path))
        {
            // A single zero byte is no readable record. The file remains a valid database, so
            // players still join with 0, while builders are turned away with -14.
            file.Execute("UPDATE objects SET record = x'00'");
            file.Commit();
        }
        Assert.Equal((0, -14), (Join(QBGameMode.Play), Join(QBGameMode.Edit)));

        server.Restart();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Nobody has entered "castle" since the restart, so the server reads the file only after
        // it was overwritten. Now both modes fail, but Ann, who is in another world, has to go on
        // undisturbed.
        File.WriteAllBytes(path, new byte[10_000]);
        Assert.Equal((-14, -14), (Join(QBGameMode.Play), Join(QBGameMode.Edit)));
        ann.Settle();
        Assert.NotEmpty(server.Faults.Take());

        // Returns the code of the join answer, which stays null until the server has replied.
        int? Join(QBGameMode mode)
        {
            using var client = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Bob", Mode = mode, World = "castle" }));
            client.Until(() => client.JoinCode != null);
            return client.JoinCode;
        }
    }

    /// <summary>For example because the drive was unplugged. An error in the world's thread would end the whole game.</summary>
    [Fact]
    public void Builder_DataFolderDisappears_OnlyTheWorldCloses()
    {
        bool isGone = false;
        using var server = new TestServer(options => options.Writing = () => _ = isGone ? throw new SqliteException("Gone", 10) : 0);
        string folder = server.Options.DataFolder;
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // The flag is needed besides the move, because on some systems an open file can still be
        // written after its folder was renamed. 10 is SQLite's code for an input or output error.
        isGone = true;
        Directory.Move(folder, folder + "-gone");
        ann.Send(new RequestBuiltInItem(BuiltInItem.Group, ann.World.RootIdWo, new(1, 21, 0), 0, true, default, default, new(1)));
        ann.Until(() => ann.Statuses.Contains(StatusCode.Disconnect));
        // The folder has to be back under its old name before Ann can join again. That she can
        // shows that the server itself went on, and the one fault names only the world.
        Directory.Move(folder + "-gone", folder);
        isGone = false;
        Assert.Contains(StatusCode.DisconnectByServerLogic, ann.Statuses);
        using var later = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        Assert.StartsWith("World 1 failed", Assert.Single(server.Faults.Take()));
    }

    // As on network drives that can't share memory. Builders and players open the same file.
    [Fact]
    public void Database_NoSharedMemory_IsOpenedMoreThanOnce()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows always shares memory.");
        // SQLite refuses to open such a file, as drives without shared memory do.
        File.CreateSymbolicLink(file + "-shm", file);
        try
        {
            var notes = new TableMigrations("notes", "CREATE TABLE notes (number INTEGER)");
            using var first = new Database(file, notes);
            // Both connections stay open at once, and each has to read what the other has
            // committed, first in one direction and then in the other.
            using var second = new Database(file, notes);
            first.Execute("INSERT INTO notes (number) VALUES (5)");
            first.Commit();
            Assert.Equal([5], second.Query("SELECT number FROM notes", row => row.GetInt32(0)));
            second.Execute("INSERT INTO notes (number) VALUES (6)");
            second.Commit();
            Assert.Equal([5, 6], first.Query("SELECT number FROM notes", row => row.GetInt32(0)));
        }
        finally
        {
            // Dispose deletes only the database. This removes the link and leaves its target
            // alone.
            File.Delete(file + "-shm");
        }
    }

    [Fact]
    public void CubeModel_ChangedRepeatedly_FileStaysSmall()
    {
        using var stored = new StoredWorld(file);
        stored.Write(new World());
        var world = stored.Open();
        var model = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new(1) } }, 1, 0);
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, Vector3.Zero, model);
        for (byte i = 0; i < 200; i++)
        {
            // The cell changes with the round, so each of the 3000 cubes gets a new value 200
            // times. The remainder is below 50 and fits into a byte.
            List<CubeDelta> deltas = [.. Enumerable.Range(0, 3000).Select(x => new CubeDelta(CubeAction.Added, new(x, 0, 0),
                new((byte)((x + i) % 50))))];
            world.ChangeCubes(model, deltas, [.. deltas.SelectMany(delta => delta.ToBytes())]);
            stored.Commit();
        }
        // If all 600,000 deltas were kept, they would need 1,200,000 bytes at only two bytes each.
        // The limit therefore holds only if earlier ones are replaced or merged. The last cube
        // shows that nothing is lost by that: (2999 + 199) % 50 = 48.
        Assert.InRange(new FileInfo(file).Length, 1, 1_000_000);
        Assert.Equal(new CubeCell((2999 + 199) % 50), stored.Read().Prototypes[model.Id][new(2999, 0, 0)]);
    }

    [Fact]
    public void Link_Removed_IsDeletedFromFile()
    {
        using var stored = new StoredWorld(file);
        stored.Write(new World());
        var world = stored.Open();
        int[] ends = [.. Enumerable.Range(0, 2).Select(_ => world.Create(WorldObjectType.Negate, world.Root.Id, Vector3.Zero).Id)];
        // The two links join the same objects in opposite directions. A deletion that ignored the
        // direction would remove both.
        var (kept, gone) = (world.AddLink(ends[0], ends[1]), world.AddLink(ends[1], ends[0]));
        var (keptObject, goneObject) = (world.AddObjectLink(ends[0], ends[1]), world.AddObjectLink(ends[1], ends[0]));
        // Saved before the removal, so that the second commit has to delete existing rows and
        // can't just leave out new ones.
        stored.Commit();
        world.Remove(gone);
        world.Remove(goneObject);
        stored.Commit();
        Assert.Equal([kept.Id], stored.Read().Links.Keys);
        Assert.Equal([keptObject.Id], stored.Read().ObjectLinks.Keys);
    }

    [Fact]
    public void StoredWorld_HasSaucerAndBumper_OpensWithoutThem()
    {
        using var stored = new StoredWorld(file);
        var old = new World();
        int group = old.Create(WorldObjectType.Group, old.Root.Id, default).Id;
        int lever = old.Create(WorldObjectType.UseLever, group, default).Id;
        old.Create((WorldObjectType)183, group, default);
        var spawner = old.Create(WorldObjectType.WorldObjectSpawnerVehicle, old.Root.Id, default);
        // The spawner refers to its child by id in its own data. Without the child that id would
        // lead nowhere, so the spawner has to go as well and is missing from the expected ids. The
        // group stays with its lever.
        Blueprints.Children(spawner.Data)!.Add("spawnWorldObjectID", old.Create((WorldObjectType)182, spawner.Id, default).Id);
        stored.Write(old);
        int[] kept = [old.Root.Id, group, lever];
        // Compared before Open is called, so ReadForPlayers has to leave the objects out by itself
        // while they are still in the file.
        Assert.Equal(kept, stored.ReadForPlayers().Objects.Select(worldObject => worldObject.Id));
        stored.Open();
        Assert.Equal(kept, stored.Read().Objects.Select(worldObject => worldObject.Id));
    }
}
