/*
 * Tests building together, publishing, and the state that players find when they join a running
 * game. Typically one client makes a change and a second one waits for the news, because the
 * sender often hears only a response or nothing. Where nothing should arrive, the tests first call
 * Settle or Ask for the clients involved, so that a late message can't be missed. Return codes are
 * compared exactly: 0 is success, -1 a refused request, and -2 one that the player has no right to
 * make. An owner of 0 means that nobody holds the object.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class BuildingTest
{
    [Fact]
    public void World_ChangedByBuilder_IsSentToOthersAndSaved()
    {
        // The test needs logic gates to link, and this world has one to copy.
        using var server = new TestServer(options => options.SampleWorld = SimulatedClient.IslandWithGate);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);

        int group = Create(ann, bob, BuiltInItem.Group, ann.World.RootIdWo);
        int model = Create(ann, bob, BuiltInItem.CubeModel, group);
        int[] gates = ann.CopyGate(2);
        int other = gates[1];
        // The gates have to be in the group so that copying it copies them and their link too.
        ann.Ask(new TransferWorldObjectsToGroup(group, gates));

        // The nested dictionary has to survive saving as well. It's checked after the restart.
        var data = new DataDictionary { { "test", 2.5f }, { "AvatarSettings", new DataDictionary { { "DoubleJump", true } } } };
        ann.Send(new UpdateWorldObjectDataPartial(model, data));
        Assert.Equal(2.5f, bob.Await<WorldObjectDataChanged>().Data["test"]);

        // Rejected: cube models have no connectors, and links can't form a loop.
        foreach (var (from, to) in new[] { (model, other), (gates[0], other), (other, gates[0]) })
            ann.Send(new AddLink(from, to));
        // Of the three links only the one from gates[0] to gates[1] is accepted: the model has no
        // connectors, and the last one would close a loop.
        int link = bob.Await<LinkAdded>().Link;

        // Every client copies the tree by itself: the group, then its members by id, then the link.
        int copy = ann.Copy(group).Read<WorldObjectAnswer>().Object;
        var told = bob.Await<WorldObjectTreeClonedWithPosition>(told => told.Objects[0] == group);
        Assert.Equal([group, copy], told.Objects);
        // The copied link gets the next number. Clients work it out from this, so no second
        // LinkAdded is sent.
        Assert.Equal(link + 1, told.FirstLink);
        Assert.Single(bob.Received<LinkAdded>());

        // Adds a cube to the copy only: first the copy gets its own model, then the cube.
        Assert.Equal(0, ann.Ask(new RequestWoUniquePrototype(null, copy + 1)).ReturnCode);
        // The number is chosen by the server. It's read from Bob's news, which also shows that
        // others learn about the split before the cube arrives.
        int prototype = bob.Await<PrototypeMadeUnique>().Prototype;
        byte[] cube = [2, 0, 1, 0, 0, 0, 0, 7, 5];
        ann.Send(new UpdatePrototype(prototype, cube));
        bob.Await<PrototypeUpdated>();

        // Builders can't take or remove what another one owns.
        Assert.Equal(0, Take(bob));
        // Bob holds the gate now, so Ann can neither take nor remove it until he is done.
        Assert.Equal(-1, Take(ann));
        Assert.Equal(-1, ann.Ask(new UnregisterWorldObject(other)).ReturnCode);
        Assert.Equal(0, bob.Ask(new UnregisterWorldObject(other)).ReturnCode);
        ann.Await<WorldObjectUnregistered>(gone => gone.Object == other);

        // Still locked when the server stops.
        Assert.Equal(0, ann.Ask(new LockHierarchy(copy, true)).ReturnCode);
        // Moves the copied group, not Ann herself. The position has to be saved although the group
        // is still locked.
        ann.Stand(new(7, 8, 9), copy);
        bob.Await<WorldObjectUpdated>();

        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        var world = later.World;
        Assert.Equal(new Vector3(7, 8, 9), world.WorldObjects[copy].Position);
        // The gate that Bob removed is missing, while the group and the model are still there.
        Assert.Equal(new[] { group, model }, world.WorldObjects.Keys.Where(id => id == group || id == model || id == other).Order());
        Assert.Equal(2.5f, world.WorldObjects[model].Data!["test"]);
        Assert.Equal(true, ((DataDictionary)world.WorldObjects[model].Data!["AvatarSettings"]!)["DoubleJump"]);
        // The original link went away with its gate, so the only one left is the copied one.
        var copiedLink = world.Links.Values.Single();
        Assert.Equal((copy, copy + 2, copy + 3), (world.WorldObjects[copy + 2].GroupId, copiedLink.OutputWOID, copiedLink.InputWOID));
        Assert.Equal(prototype, world.WorldObjects[copy + 1].Data!["protoTypeID"]);
        // One cube from the new model and the one that Ann added.
        Assert.Equal(2, world.Prototypes[prototype].Cubes.Count);
        // Avatars are temporary: only the player who is there now has any.
        var avatars = world.WorldObjects.Values
            .Where(part => part.WorldObjectType is WorldObjectType.BuildModeAvatar or WorldObjectType.PlayModeAvatar);
        Assert.All(avatars, avatar => Assert.Equal(later.Actor, avatar.OwnerActorNr));

        // Without a transform the object is only taken and stays where it is.
        short Take(SimulatedClient client) => client.Ask(new TransferOwnership(other, client.Actor, HasTransform: false)).ReturnCode;
    }

    [Fact]
    public void Object_EditedByAnotherBuilder_CannotBeRemoved()
    {
        using var server = new TestServer(options => options.SampleWorld = SimulatedClient.IslandWithGate);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int group = Create(ann, bob, BuiltInItem.Group, ann.World.RootIdWo);
        int model = Create(ann, bob, BuiltInItem.CubeModel, group), neighbor = Create(ann, bob, BuiltInItem.CubeModel, group);
        // Tells the server which object Ann has open. This is neither a lock nor ownership, so Bob
        // could otherwise remove it.
        ann.Send(new SetEditedObject(model));
        ann.Settle();

        // The group counts too, because removing it would remove the model inside it.
        foreach (int around in (int[])[model, group])
        {
            // Both builders are told, with the object, who is editing it and who tried to remove
            // it.
            Assert.Equal(-1, bob.Ask(new UnregisterWorldObject(around)).ReturnCode);
            foreach (var told in (SimulatedClient[])[ann, bob])
                Assert.Equal(new RemovalPrevented(around, ann.Actor, bob.Actor), told.Await<RemovalPrevented>(news => news.Object == around));
        }
        // Objects beside it can be removed, and so can the group after she has left it.
        Assert.Equal(0, bob.Ask(new UnregisterWorldObject(neighbor)).ReturnCode);
        // 0 means that she isn't editing anything anymore.
        ann.Send(new SetEditedObject(0));
        ann.Settle();
        Assert.Equal(0, bob.Ask(new UnregisterWorldObject(group)).ReturnCode);
    }

    [Fact]
    public void Object_MovedByAnotherBuilder_CanStillBeEdited()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        // The copy shows the same cubes as the model, so there is something to split at the end of
        // the test.
        int model = Create(ann, bob, BuiltInItem.CubeModel, ann.World.RootIdWo), copy = ann.Copy(model).Read<WorldObjectAnswer>().Object;
        // From here on Bob holds the copy. Ann's changes to its data must still be accepted,
        // because holding an object only concerns moving it.
        bob.Ask(new TransferOwnership(copy, bob.Actor, HasTransform: false));

        ann.Send(new UpdateWorldObjectDataPartial(copy, new() { ["gamePointAmount"] = 3 }));
        bob.Await<WorldObjectDataChanged>(change => change.Object == copy);
        ann.Send(new RemoveWorldObjectDataPartial(copy, new() { ["gamePointAmount"] = "" }));
        bob.Await<WorldObjectDataRemoved>(change => change.Object == copy);
        // Ann can also start to edit the cubes of an object that Bob holds.
        Assert.Equal(0, ann.Ask(new RequestWoUniquePrototype(null, copy)).ReturnCode);
        // Avatars still belong to their player.
        ann.Send(new UpdateWorldObjectDataPartial(bob.AvatarId, new() { ["levelAmount"] = 3 }));
        // Ann's message has to be handled first, then everything sent to Bob has to arrive. Only
        // then does its absence prove anything.
        ann.Settle();
        bob.Settle();
        Assert.DoesNotContain(bob.Received<WorldObjectDataChanged>(), change => change.Object == bob.AvatarId);
    }

    /// <summary>On a slow connection, Bob releases the object before the news arrives that Ann has locked it.</summary>
    [Fact]
    public void Object_MovedWhileLockedByOther_PositionIsSentToMover()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int model = Create(ann, bob, BuiltInItem.CubeModel, ann.World.RootIdWo);
        ann.Ask(new TransferOwnership(model, ann.Actor, HasTransform: false));
        // The last confirmed position is x = 2, and this is where the object has to stay.
        ann.Ask(new TransferOwnership(model, 0, HasTransform: true, new(2, 0, 0), Quaternion.Identity));
        ann.Ask(new LockHierarchy(model, true));
        // Sent without waiting, as on a slow connection: Bob takes the object and releases it at x
        // = 3 before he could learn that both are refused.
        bob.Send(new TransferOwnership(model, bob.Actor, HasTransform: false));
        bob.Send(new TransferOwnership(model, 0, HasTransform: true, new(3, 0, 0), Quaternion.Identity));
        // His client already shows the object at 3, so the server sends him the valid position.
        Assert.Equal(2, bob.Await<WorldObjectUpdated>(news => news.Object == model).Position.X);
    }

    /// <summary>Ann has moved and released it, and takes it again or locks it to group it. Reports can be slower than requests.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReleasedObject_LateReportArrives_StaysInPlace(bool isLocked)
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int model = Create(ann, bob, BuiltInItem.CubeModel, ann.World.RootIdWo);
        ann.Ask(new TransferOwnership(model, ann.Actor, HasTransform: false));
        // Ann takes the model at 0 and releases it at 500. The report below is 200 old, so it
        // describes the position at 300, when she was still moving it.
        server.Clock.Pass(500);
        ann.Ask(new TransferOwnership(model, 0, HasTransform: true, new(2, 0, 0), Quaternion.Identity));
        // In both cases the object belongs to Ann again, so the server can't reject the late
        // report by its owner. Only the time shows that it's older than the release.
        if (isLocked)
            ann.Ask(new LockHierarchy(model, true));
        else
            ann.Ask(new TransferOwnership(model, ann.Actor, HasTransform: false));
        ann.ReportPose(new(1, 0, 0), of: model, ago: 200);
        ann.Settle();
        // Bob would be the one to see the model jump back to x = 1.
        bob.Settle();
        Assert.DoesNotContain(bob.Received<WorldObjectUpdated>(), news => news.Object == model);
    }

    /// <summary>Positions are relative to the group, but Ann doesn't know yet that the model is in another one.</summary>
    [Fact]
    public void Object_GroupedWhileMoved_IsWhereBuilderReleasedIt()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int root = ann.World.RootIdWo;
        // Both start in the root group. The new group is at a height of 10, which gives the
        // difference in the expected position below.
        int model = Create(ann, bob, BuiltInItem.CubeModel, root), group = Create(ann, bob, BuiltInItem.Group, root);
        // Ann's client isn't given time to react to this before she moves the model.
        bob.Ask(new TransferWorldObjectsToGroup(group, [model]));
        ann.Send(new TransferOwnership(model, ann.Actor, HasTransform: false));
        // The last argument names the group that her position refers to. The server converts it
        // for the group where the model is now: height 30 in the root is 30 - 10 = 20 in the new
        // group.
        ann.Send(new TransferOwnership(model, 0, HasTransform: true, new(5, 30, 0), Quaternion.Identity, root));
        // Ann has to be told as well, because she sent a position for the old group.
        foreach (var builder in (SimulatedClient[])[ann, bob])
            Assert.Equal(new(5, 20, 0), builder.Await<OwnershipTransferred>(news => news.Object == model && news.HasTransform).Position);
    }

    [Fact]
    public void LockedGroup_AnotherBuilderTakesPartOfIt_CanBeUnlocked()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        // Two levels of groups, so the lock has to reach the model inside the inner one.
        int outer = Create(ann, bob, BuiltInItem.Group, ann.World.RootIdWo), inner = Create(ann, bob, BuiltInItem.Group, outer);
        int deep = Create(ann, bob, BuiltInItem.CubeModel, inner);
        ann.Ask(new LockHierarchy(outer, true));
        // Added after the lock, so it's in the locked group without being held by Ann.
        int late = Create(bob, ann, BuiltInItem.CubeModel, outer);
        foreach (int taken in (int[])[deep, late])
            Assert.Equal(0, bob.Ask(new TransferOwnership(taken, bob.Actor, HasTransform: false)).ReturnCode);

        // Unlocking succeeds although two of the objects inside belong to Bob by now.
        Assert.Equal(0, ann.Ask(new LockHierarchy(outer, false)).ReturnCode);
        // The groups that Ann still held are free again, and Bob can take them.
        foreach (int free in (int[])[outer, inner])
            Assert.Equal(0, bob.Ask(new TransferOwnership(free, bob.Actor, HasTransform: false)).ReturnCode);
        // What Bob took stays his: Ann's unlocking doesn't release it.
        foreach (int taken in (int[])[deep, late])
            Assert.Equal(-1, ann.Ask(new TransferOwnership(taken, ann.Actor, HasTransform: false)).ReturnCode);
    }

    [Fact]
    public void PaidMaterial_UsedInWorld_IsAvailableToAllBuilders()
    {
        // A material that has to be bought before it can be used.
        const int Bouncy = 54;
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int model = Create(eve, ann, BuiltInItem.CubeModel, eve.World.RootIdWo);
        int cubes = (int)eve.World.WorldObjects[model].Data!["protoTypeID"]!;
        // Ann must not receive any new object from the refused request, so the batches are counted
        // before and after.
        int before = ann.Received<PendingByteDataBatch>().Count();
        // Eve doesn't have the material yet, so neither adding a cube of it nor creating a whole
        // model from it is accepted.
        Build(eve, 1);
        Assert.NotEqual(0, eve.Ask(new RequestBuiltInItem(BuiltInItem.CubeModel, eve.World.RootIdWo, new(1, Bouncy, 0), Owner: 0,
            StaysOnLeave: true, default, Quaternion.Identity, Vector3.One)).ReturnCode);
        eve.Settle();
        // Eve's messages are handled by now; this makes sure that Ann would have received their
        // results.
        ann.Settle();
        Assert.Empty(ann.Received<PrototypeUpdated>());
        Assert.Equal(before, ann.Received<PendingByteDataBatch>().Count());

        ann.Ask(new PurchaseProduct(QBProductType.MaterialUnlock, new(Material: Bouncy)));
        Build(ann, 2);
        eve.Await<PrototypeUpdated>();
        // Eve hasn't bought anything. The material is allowed because the world contains Ann's
        // cube at x = 2.
        Build(eve, 3);
        ann.Await<PrototypeUpdated>();

        // Each call uses another x, so it adds a new cube instead of repeating an earlier change.
        void Build(SimulatedClient builder, int x) =>
            builder.Send(new UpdatePrototype(cubes, new CubeDelta(CubeAction.Added, new(x, 0, 0), new CubeCell(Bouncy)).ToBytes()));
    }

    [Fact]
    public void Builder_Leaves_ReleasesObjectsAndRemovesPreviews()
    {
        using var server = new TestServer(options => options.SampleWorld = SimulatedClient.IslandWithGate);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // Has no using, because Bob leaves in the middle of the test.
        var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int group = Create(bob, ann, BuiltInItem.Group, bob.World.RootIdWo), inner = Create(bob, ann, BuiltInItem.CubeModel, group);
        int gate = bob.CopyGate(1)[0];
        // The preview is a temporary object of Bob's that the others can see too. It has to
        // disappear with him.
        int tried = bob.Ask(new CloneWorldObjectTree(gate, Owner: bob.Actor, ToRootGroup: true, AsPreview: true))
            .Read<WorldObjectAnswer>().Object;
        // Locking covers the group and the model in it, while the gate is held by taking it. Both
        // ways of holding are released on leaving.
        bob.Ask(new LockHierarchy(group, true));
        bob.Ask(new TransferOwnership(gate, bob.Actor, HasTransform: false));
        foreach (int held in (int[])[group, inner, gate])
            Assert.Equal(-1, ann.Ask(new LockHierarchy(held, true)).ReturnCode);
        // The second report is too early to be sent to Ann.
        bob.ReportPose(new(1, 20, 0), of: gate);
        // The server keeps this position and sends it when the gate is released, as checked at the
        // end.
        bob.ReportPose(new(2, 20, 0), of: gate);
        bob.Settle();

        // Bob opens a second window and closes it again. His first one is still there, so its
        // preview must survive this.
        using (SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit))
            Assert.Contains(tried, Objects());
        // Waits until the second window is gone, which leaves Ann and Bob's first window. Before
        // that, the next check would prove nothing.
        ann.Until(() => server.Ask(QBGameMode.Edit, room => room.Players.Count) == 2);
        Assert.Contains(tried, Objects());

        bob.Dispose();
        foreach (int held in (int[])[group, inner, gate])
        {
            // The release has to be announced, and Ann can lock the object right after it.
            ann.Await<OwnershipTransferred>(change => (change.Object, change.Owner) == (held, 0));
            Assert.Equal(0, ann.Ask(new LockHierarchy(held, true)).ReturnCode);
        }
        // Without this position, Ann would keep seeing the gate at x = 1, the last place she was
        // told about.
        Assert.Equal(new(2, 20, 0), ann.Await<OwnershipTransferred>(change => (change.Object, change.Owner) == (gate, 0)).Position);
        ann.Await<WorldObjectUnregistered>(gone => gone.Object == tried);

        // Reads the objects in the room itself, so the result doesn't depend on which news a
        // client has received.
        int[] Objects() => server.Ask(QBGameMode.Edit, room => room.World.Objects.Select(worldObject => worldObject.Id).ToArray());
    }

    [Fact]
    public void World_Published_PlayersGetItAndCannotChangeIt()
    {
        using var server = new TestServer();
        using var owner = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var builder = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int first = Create(owner, builder, BuiltInItem.CubeModel, owner.World.RootIdWo);
        // Objects that somebody is editing are published too.
        builder.Ask(new LockHierarchy(first, true));
        // Bob is only a guest in Ann's world. Publishing is left to its owner.
        Assert.Equal(-2, builder.Ask(new PublishPlanet(false)).ReturnCode);
        // An incomplete image is rejected.
        owner.Ask(new UploadBytes(1, [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n']));
        Assert.Equal(-1, owner.Ask(new PublishPlanet(true)).ReturnCode);
        Assert.Equal(0, owner.Ask(new PublishPlanet(false)).ReturnCode);
        // Made after publishing, so players don't get it until the next time.
        Create(owner, builder, BuiltInItem.CubeModel, owner.World.RootIdWo);

        using var player = SimulatedClient.Join(server.Server, "Bob");
        Assert.Equal(first, Assert.Single(Models(player)).Id);
        // Bob may build in this world, but not while he plays in it.
        Assert.Equal(-2, player.Ask(new UnregisterWorldObject(first)).ReturnCode);
        Assert.Equal(-2, player.Copy(first).ReturnCode);

        // Current players stay in the old version, even if they are still loading it. New ones get the latest.
        using var loading = new SimulatedClient(server.Server.CreateSessionPackage(new() { Player = "Cid" })) { IsLoading = true };
        // Cid has been admitted to the room but hasn't asked for its content yet. The world is
        // published again at exactly this point.
        loading.Until(() => loading.JoinCode != null);
        Assert.Equal(0, owner.Ask(new PublishPlanet(false)).ReturnCode);
        player.Await<WorldRepublished>();
        // Completes the loading. Cid then still has to hear about the new version, which was
        // published before he was ready.
        loading.Send(new Syncronize());
        loading.Await<WorldRepublished>();
        using var late = SimulatedClient.Join(server.Server, "Eve");
        // Both the first model and the one made after the first publishing.
        Assert.Equal(2, Models(late).Count());
        player.Settle();

        // Counts only models directly in the root group, so parts of avatars aren't included.
        static IEnumerable<WorldObjectNode> Models(SimulatedClient client) =>
            ((WorldObjectNode)client.World.WorldObjects[client.World.RootIdWo]).Members
            .Where(part => part.WorldObjectType == WorldObjectType.CubeModel);
    }

    /// <summary>
    /// Players who returned with the same start command got no second notice, and played on with the mistake that was just corrected.
    /// </summary>
    [Fact]
    public void World_PublishedTwiceInOneMinute_ReturnedPlayersAreNotifiedAgain()
    {
        using var server = new TestServer();
        using var owner = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // Used for both visits, so nothing in the start command tells the server that Bob has
        // returned.
        string invitation = server.Server.CreateSessionPackage(new() { Player = "Bob" });
        for (int i = 0; i < 2; i++)
        {
            using var player = SimulatedClient.JoinWith(server.Server, invitation);
            Assert.Equal(0, owner.Ask(new PublishPlanet(false)).ReturnCode);
            // The second notice must not be left out as a repetition of the first.
            player.Await<WorldRepublished>();
        }
    }

    /// <summary>The builder playtests a world in a second window, again and again.</summary>
    [Fact]
    public void World_ChangedBeforePublishing_PlayersGetItWhenTheyReturn()
    {
        using var server = new TestServer();
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        for (int visit = 0; visit < 3; visit++)
        {
            // The model is not published, and players still find it when they join.
            int model = builder.Create(BuiltInItem.CubeModel, builder.World.RootIdWo)!.Value;
            using (var player = SimulatedClient.Join(server.Server, "Ann"))
                Assert.Contains(model, player.World.WorldObjects.Keys);
            // Only the builder is left then. If the player were still in the room, the next visit
            // would lead to the same room with the old world.
            builder.Until(() => server.Server.Players.Count == 1);
        }
    }

    /// <summary>A player who had left the game open kept everybody else from seeing what builders had made since.</summary>
    [Fact]
    public void World_ChangedBeforePublishing_NewPlayersDontJoinIdleOnes()
    {
        using var server = new TestServer();
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var idle = SimulatedClient.Join(server.Server, "Bob");
        // Made after Bob's room was opened, so that room doesn't have it. Finding the model means
        // being in a newer room.
        int model = builder.Create(BuiltInItem.CubeModel, builder.World.RootIdWo)!.Value;
        // After 20 minutes without a sign of Bob his room still takes new players, so Cid joins
        // him.
        server.Clock.Pass(20 * 60_000);
        using var friend = SimulatedClient.Join(server.Server, "Cid");
        Assert.True(friend.Setup!.Players!.ContainsKey(idle.Actor));
        // Bob has been idle for 40 minutes now, but Cid hasn't. One active player is enough for
        // others to be sent to this room.
        server.Clock.Pass(20 * 60_000);
        // Cid is still playing.
        friend.Settle();
        using var late = SimulatedClient.Join(server.Server, "Eve");
        Assert.True(late.Setup!.Players!.ContainsKey(friend.Actor));

        // Until the server knows that both have left, others join the same room.
        foreach (var client in (SimulatedClient[])[late, friend])
        {
            client.Dispose();
            // Bob hears about it once the server has removed the player from the room. Joining
            // earlier would still lead there.
            idle.Await<PlayerLeft>(gone => gone.Actor == client.Actor);
        }
        // Only the idle Bob is left, so Cid gets a new room with the current world.
        using var back = SimulatedClient.Join(server.Server, "Cid");
        Assert.Contains(model, back.World.WorldObjects.Keys);
        // Bob isn't moved. He's told that there is a newer version, as after publishing.
        idle.Await<WorldRepublished>();
        // Eve has to find Cid in the new room, instead of getting another one or joining Bob.
        using var other = SimulatedClient.Join(server.Server, "Eve");
        Assert.True(other.Setup!.Players!.ContainsKey(back.Actor));
    }

    [Fact]
    public void World_PlayerJoinsLate_SendsCurrentState()
    {
        using var server = new TestServer();
        using var first = SimulatedClient.Join(server.Server);
        first.Stand(new Vector3(4, 5, 6));
        // An earlier position that arrives late.
        first.ReportPose(new Vector3(3, 5, 6), ago: 5000);
        // The health is a float, so the 50 as an int is not accepted and the 40 remains.
        foreach (object health in new object[] { 40f, 50 })
        {
            first.Send(new UpdateWorldObjectRunTimeData(first.AvatarId, new() { { "health", health } }));
        }
        byte[] crater = new ExplosionEvent(RuntimeEventType.AvatarImpact75, new Vector3(1, 2, 3)).Data;
        first.Send(new ChangeTerrain(crater));
        // Makes sure that everything was handled before the next player joins.
        first.Ask(new UpdateGold());

        using var late = SimulatedClient.Join(server.Server);
        Assert.Equal(new Vector3(4, 5, 6), late.World.WorldObjects[first.AvatarId].Position);
        Assert.Equal(40f, late.World.WorldObjects[first.AvatarId].RunTimeData["health"]);
        // Starts with the number of changes in four bytes, here 1. The change follows just as it
        // was sent.
        Assert.Equal([0, 0, 0, 1, .. crater], late.TerrainEvents);
    }

    /// <summary>
    /// The sender's client restores the ground when the connection works again, and would be the only one that doesn't show the crater.
    /// </summary>
    [Fact]
    public void Crater_ArrivesLongAfterGroundWasRestored_IsReturnedToSender()
    {
        using var server = new TestServer();
        using var tester = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var builder = SimulatedClient.Join(server.Server, "Bea", QBGameMode.Edit);
        byte[] crater = new ExplosionEvent(RuntimeEventType.AvatarImpact75, new Vector3(1, 2, 3)).Data;
        tester.Send(new ChangeTerrain(crater));
        tester.Settle();
        // Normally the sender gets nothing back, because its client has already made the crater by
        // itself.
        Assert.Empty(tester.Received<TerrainChanged>());
        // Restores the ground for everybody, so the second crater is made in fresh ground.
        builder.Send(new ResetTerrain());
        builder.Settle();
        // Long enough for the server to treat the tester's next change as late.
        server.Clock.Pass(15_000);
        tester.Send(new ChangeTerrain(crater));
        tester.Settle();
        Assert.Equal(crater, tester.Received<TerrainChanged>().Single().Change);
    }

    [Fact]
    public void Terrain_ChangedByTools_IsRepairedInNextRound()
    {
        using var server = new TestServer();
        using var first = SimulatedClient.Join(server.Server);
        using var other = SimulatedClient.Join(server.Server);
        // Players change this terrain with their tools. The coarse one can't be changed, as tested
        // below.
        int fine = Prototype(first, WorldObjectType.CubeModelTerrainFineGrained);
        byte[] crater = new ExplosionEvent(RuntimeEventType.AvatarImpact75, new Vector3(1, 2, 3)).Data;
        // Without a cube gun, players can't build.
        Change(fine, 2, 0, 1, 0, 2, 0, 3, 7, 5);
        // The refused change has to be handled before the player gets the cube gun, or it would be
        // accepted.
        first.Ask(new UpdateGold());
        server.Arm(first, AvatarItemType.CubeGun);

        Change(fine, 2, 0, 1, 0, 2, 0, 3, 7, 5);
        Change(fine, 2, 0, 4, 0, 2, 0, 3, 7, 6);
        first.Send(new ChangeTerrain(crater));
        // Removes the cube added first. Late players still get all the steps in their order
        // instead of only the result.
        Change(fine, 0, 0, 1, 0, 2, 0, 3);
        // Three, because the crater is announced by another event.
        other.Until(() => other.Received<PrototypeUpdated>().Count() == 3);
        // Rejected: a position far away, a cube that doesn't exist, another shape, and the coarse terrain.
        Change(fine, 2, 1, 44, 0, 2, 0, 3, 7, 5);
        Change(fine, 0, 0, 9, 0, 9, 0, 9);
        Change(fine, 2, 0, 1, 0, 2, 0, 3, 5, 1, 2, 3, 4, 5, 6);
        Change(Prototype(first, WorldObjectType.CubeModelPrototypeTerrain), 0, 0, 0, 0, 0, 0, 0);
        // Waits until the four rejected changes were handled, so they would be in the data of the
        // next player.
        first.Ask(new UpdateGold());

        using (var late = SimulatedClient.Join(server.Server))
        {
            // Begins with the count of 4: two added cubes, the crater and the removal, in the
            // order in which they happened.
            Assert.Equal([0, 0, 0, 4, 1, 5, 0, 1, 0, 2, 0, 3, 1, 6, 0, 4, 0, 2, 0, 3, .. crater, 2, 0, 1, 0, 2, 0, 3], late.TerrainEvents);
            // The terrain itself is sent unchanged. The client has to apply the changes to get the
            // current state.
            Assert.Empty(late.World.Prototypes[fine].Cubes);
        }
        // Still the three from before, so none of the rejected changes was passed on.
        Assert.Equal(3, other.Received<PrototypeUpdated>().Count());
        // The rate is limited too.
        for (short height = 0; height < 100; height++)
            first.Send(new ChangeTerrain(new SingleCubeFineGrainedEvent(new IntVector((short)9, height, (short)9), 7).Data));
        first.Ask(new UpdateGold());
        // The first request shows that all 100 changes were handled, this one that the other
        // player has received what was passed on.
        other.Ask(new UpdateGold());
        // The earlier crater is counted as well, so at least one of the 100 must get through, but
        // at most half.
        Assert.InRange(other.Received<TerrainChanged>().Count(), 2, 50);

        // Lets the game's time run on, so that its return to 0 in the new round can be noticed.
        server.Clock.Pass(2000);
        other.Until(() => other.LogicTime >= 2000);
        server.StartRound();
        Assert.Equal(QBGameStateType.Round, other.Await<GameStateChanged>().State);
        using var later = SimulatedClient.Join(server.Server);
        // The new round starts with the original ground, so the count is 0 and nothing follows.
        Assert.Equal([0, 0, 0, 0], later.TerrainEvents);
        Assert.Equal(0, later.LogicTime);

        void Change(int prototype, params byte[] deltas) =>
            first.Send(new UpdatePrototype(prototype, deltas));

        static int Prototype(SimulatedClient client, WorldObjectType type) =>
            (int)client.World.WorldObjects.Values.First(part => part.WorldObjectType == type).Data!["protoTypeID"]!;
    }

    [Fact]
    public void UnusedModelsAndLinks_ObjectRemoved_AreRemovedFromClients()
    {
        using var server = new TestServer(options => options.SampleWorld = SimulatedClient.IslandWithGate);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int model = Create(ann, bob, BuiltInItem.CubeModel, ann.World.RootIdWo);
        // The copy made next shows this model too, so two objects use it.
        int shared = (int)ann.World.WorldObjects[model].Data!["protoTypeID"]!;
        int copy = ann.Copy(model).Read<WorldObjectAnswer>().Object;
        int[] gates = ann.CopyGate(2);
        ann.Send(new AddLink(gates[0], gates[1]));
        int link = bob.Await<LinkAdded>().Link;

        // Both builders start to change one of two objects with the same model. The second keeps the shared model.
        ann.Ask(new RequestWoUniquePrototype(null, model));
        bob.Send(new RequestWoUniquePrototype(null, copy));
        // Bob's request is announced like a real split, but with the number that the object
        // already had.
        ann.Await<PrototypeMadeUnique>(own => own.Object == copy && own.Prototype == shared);
        Assert.Equal(2, ann.Received<PrototypeMadeUnique>().Count());
        // Bob's request was sent without waiting for its response, so this does it before he goes
        // on.
        bob.Until(() => bob.Responses.Count > 0);

        bob.Ask(new UnregisterWorldObject(gates[1]));
        bob.Ask(new UnregisterWorldObject(copy));
        // The copy was the last object with this model, so clients are told to forget the model as
        // well.
        ann.Await<PrototypeUnregistered>(gone => gone.Prototype == shared);
        var codes = ann.Events.ConvertAll(heard => heard.Code);
        Assert.Equal(link, ann.Received<LinkRemoved>().Single().Link);
        // The link has to be removed first, while both of its ends still exist for the clients.
        Assert.True(codes.IndexOf(QBEventCodes.RemoveLink) < codes.IndexOf(QBEventCodes.UnregisterWorldObject));
    }

    [Fact]
    public void SharedModel_ChangedAfterSplit_SenderReceivesContentOfTheOther()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int model = Create(ann, bob, BuiltInItem.CubeModel, ann.World.RootIdWo);
        int shared = (int)ann.World.WorldObjects[model].Data!["protoTypeID"]!;
        ann.Copy(model);
        // Ann's object gets the new model, and the shared one stays with the copy.
        ann.Ask(new RequestWoUniquePrototype(null, model));

        // Bob doesn't know yet that the object has its own model, so his client would change it there too.
        byte[] removed = [0, 0, 0, 0, 0, 0, 0], added = [2, 0, 1, 0, 0, 0, 0, 7, 5];
        bob.Send(new UpdatePrototype(shared, (byte[])[.. removed, .. added]));
        // Bob first learns about the split, and then gets the content of the new model for the
        // cells that he changed.
        int own = bob.Await<PrototypeMadeUnique>().Prototype;
        byte[] content = bob.Await<PrototypeUpdated>(change => change.Prototype == own).Deltas!;

        var stream = new BytePacker(content);
        var kept = CubeDelta.Read(stream);
        // Bob's client has wrongly deleted this cube in the other object too. The cells come in
        // the order of his change, so this one is restored first.
        Assert.Equal((CubeAction.Added, default(IntVector)), (kept.Action, kept.Position));
        // The cube that he added there has to go, because the separate model never had it.
        Assert.Equal(new CubeDelta(CubeAction.Deleted, new(1, 0, 0)), CubeDelta.Read(stream));
    }

    [Fact]
    public void SharedModel_SplitManyTimes_LimitsTheCellsSent()
    {
        using var server = new TestServer();
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        int model = eve.Create(BuiltInItem.CubeModel, eve.World.RootIdWo)!.Value;
        int shared = (int)eve.World.WorldObjects[model].Data!["protoTypeID"]!;
        // Makes 30 objects that have each split off from the shared model. A sender who doesn't
        // know about the splits would need the content of all of them.
        for (int i = 0; i < 30; i++)
            eve.Ask(new RequestWoUniquePrototype(null, eve.Copy(model).Read<WorldObjectAnswer>().Object));
        byte[] cells =
            [.. Enumerable.Range(0, 5000).SelectMany(x => new CubeDelta(CubeAction.Added, new(x, 0, 0), new CubeCell(4)).ToBytes())];
        // One message with 5000 cells could cause 30 * 5000 = 150,000 cells in return, so a small
        // effort would keep the server busy.
        eve.Send(new UpdatePrototype(shared, cells));
        eve.Ask(new UpdateGold());
        // The server stops after 10 of the 30 models.
        Assert.Equal(10, eve.Received<PrototypeUpdated>().Count());
    }

    [Fact]
    public void World_PartOfAnotherAdded_AdjustsAllIds()
    {
        var from = new World();
        // Used by both parts, and after adding them they must still share one model instead of
        // having two copies.
        var prototype = from.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new CubeCell(3) } }, 2);
        var blueprint = from.Create(WorldObjectType.Blueprint, from.Root.Id, Vector3.One);
        var wheel = from.CreateModel(WorldObjectType.CubeModel, blueprint.Id, Vector3.Zero, prototype);
        var axle = from.CreateModel(WorldObjectType.CubeModel, blueprint.Id, Vector3.Zero, prototype);
        blueprint.Data = ObjectKinds.Of(BlueprintType.Movable).NewData();
        // The blueprint finds its parts by their ids, which are stored in its data. They have to
        // be adjusted along with the objects and the link.
        HashtableFunctions.DeepCopyHashTable(new() { { "Wheel", wheel.Id }, { "Axle", axle.Id } }, Blueprints.Children(blueprint.Data)!);
        from.AddLink(wheel.Id, axle.Id);

        var into = new World();
        // Together with the root these groups take the ids 1 to 11, so none of the old ids can fit
        // by chance.
        for (int i = 0; i < 10; i++)
            into.Create(WorldObjectType.Group, into.Root.Id, Vector3.Zero);
        // Takes the number 1, so the added model has to become number 2.
        into.CreatePrototype([], 1);
        // Goes through the written form, as when a part of a world is sent or saved, so reading
        // and writing are tested too.
        var added = into.Add(World.Read(new BytePacker(from.WritePart(blueprint, false))), into.Root);

        // The blueprint gets the next free id, 12, and its two parts get 13 and 14.
        Assert.Equal((12, into.Root.Id, 2), (added.Id, added.GroupId, added.Members.Count));
        var children = (DataDictionary)((DataDictionary)added.Data!["BlueprintData"]!)["ChildrenMap"]!;
        Assert.Equal([13, 14], children.Values);
        Assert.Equal((13, 14), (into.Links.Values.Single().OutputWOID, into.Links.Values.Single().InputWOID));
        Assert.All(added.Members, member => Assert.Equal(2, into.PrototypeOf(member)!.Id));
        // Removing the blueprint also reports the models that no object uses anymore, so that the
        // caller can tell the clients.
        Assert.Equal([2], into.Remove(added).Select(unused => unused.Id));
        Assert.Empty(into.Links);
    }

    [Fact]
    public void WorldFile_SavedAndLoaded_IsIdentical()
    {
        var world = new World();
        // Has moved corners and a different material on each face, so nothing about the cube can
        // be left out or simplified.
        var slope = new CubeCell([20, 120, 124, 24, 4, 104, 99, 0], [1, 2, 3, 4, 5, 6]);
        // Includes a negative coordinate and a cell without a cube.
        var cells = new Dictionary<IntVector, CubeCell> { { new(-3, 0, 7), slope }, { new(0, 0, 0), default } };
        for (int x = 0; x < 100; x++)
            cells[new(x, 1, 0)] = new CubeCell(11);
        var land = world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, world.Root.Id, new(0.1f), world.CreatePrototype(cells, 4));
        // Neither 0.1 nor a third is exact in binary, so any rounding in the file would change the
        // snapshot.
        var lamp = world.Create(WorldObjectType.PointLight, world.Root.Id, new(1 / 3f), data: new() { { "range", 0.1f }, { "team", 2 } });
        world.AddLink(land.Id, lamp.Id);
        // The slope and the row of 100 cubes. The empty cell isn't counted.
        Assert.Equal(101, world.PrototypeOf(land)!.CubeCount);

        string path = Path.GetTempFileName();
        WorldFile.Save(world, path);
        var loaded = WorldFile.Load(path);
        File.Delete(path);
        // Compares all bytes of the snapshot, so the order and the numbers of the objects have to
        // be the same too.
        Assert.Equal(world.WriteSnapshot(), loaded.WriteSnapshot());

        // The included world has everything that a game needs.
        var types = WorldFile.LoadIncluded("sample")!.Objects.Select(part => part.WorldObjectType).ToHashSet();
        // The world may contain more types than these, but none of them may be missing.
        Assert.Superset(new HashSet<WorldObjectType>
        {
            WorldObjectType.CubeModelPrototypeTerrain, WorldObjectType.CubeModelTerrainFineGrained, WorldObjectType.SpawnPointBlue,
        }, types);
    }

    /// <summary>
    /// Creates an object and waits until the other builder has it too, so both can use it
    /// afterwards. It fails if the request is refused. No other object should be created at the
    /// same time, because the last batch is expected to be this one.
    /// </summary>
    static int Create(SimulatedClient builder, SimulatedClient other, BuiltInItem kind, int group)
    {
        int created = builder.Create(kind, group)!.Value;
        other.Until(() => other.World.WorldObjects.ContainsKey(created));
        Assert.Equal(builder.Actor, other.Received<PendingByteDataBatch>().Last().Instigator);
        return created;
    }
}
