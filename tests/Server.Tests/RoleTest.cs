/*
 * Checks what happens when players take a class, fail its conditions, switch too quickly or change
 * its body. Each test starts its own server with the world from WithRoles, which also stores the
 * ids of its three roles in the fields. Simulated clients then send requests and wait for the
 * events that follow, while server.Ask reads the state of the room itself. A return code equal to
 * Done means that the server has accepted a request.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class RoleTest
{
    const short Done = 0;

    static readonly Vector3 place = new(5, 20, 0);

    /// <summary>
    /// These ids are 0 until the server has asked WithRoles for its world. xUnit creates a new
    /// instance for each test case, so they don't come from another test.
    /// </summary>
    int scout, guard, veteran;

    [Fact]
    public void Role_Taken_CreatesAvatarAndRemovesThePreviousOne()
    {
        using var server = new TestServer(options => options.SampleWorld = WithRoles);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        // The count has to return to this value once Ann has no class anymore, which shows that no
        // part of either avatar stays behind.
        int objects = server.Ask(QBGameMode.Play, room => room.World.ObjectCount);
        Assert.Equal(Done, Take(ann, scout));
        var first = bob.Await<SpawnRoleActivated>(change => change.Actor == ann.Actor);
        Assert.Equal(place, first.Position);
        // Single also checks that Bob has received just one copied tree. The avatar has to be its
        // second object.
        Assert.Equal(first.Avatar, bob.Received<WorldObjectTreeCloned>().Single().Objects[1]);
        using (var late = SimulatedClient.Join(server.Server))
        {
            var avatar = late.World.WorldObjects[first.Avatar];
            // WithRoles sets the speed of 150 on the role, so finding it here shows that the
            // settings have reached the avatar.
            Assert.Equal((ann.Actor, 150), (avatar.OwnerActorNr, ((DataDictionary)avatar.Data!["AvatarSettings"]!)["SuperSpeed"]));
            var body = Assert.Single(late.World.WorldObjects.Values,
                part => part.GroupId == first.Avatar && part.WorldObjectType == WorldObjectType.Blueprint);
            // Without it, the others wouldn't see Ann.
            Assert.NotEqual(Done, ann.Ask(new UnregisterWorldObject(body.Id)).ReturnCode);
        }

        // Takes another class, and then none.
        ann.Send(new SetTeam(QBTeam.Red));
        Assert.Equal(Done, Take(ann, guard));
        int second = bob.Await<SpawnRoleActivated>(change => change.Avatar != first.Avatar).Avatar;
        bob.Await<WorldObjectUnregistered>(gone => gone.Object == first.Avatar);
        // Passing her own avatar instead of a role gives up the class.
        ann.Send(new SetActiveSpawnRole(ann.AvatarId));
        bob.Await<WorldObjectUnregistered>(gone => gone.Object == second);
        bob.Until(() => server.Ask(QBGameMode.Play, room => room.World.ObjectCount) == objects);

        Assert.Equal(Done, Take(ann, scout));
        ann.Dispose();
        bob.Await<PlayerLeft>(gone => gone.Actor == ann.Actor);
        // Ann leaves while she has a class, so this covers avatars whose owner disappears without
        // choosing another one.
        Assert.True(server.Ask(QBGameMode.Play, room => room.World.Objects.All(part => part.OwnerActorNr != ann.Actor)));
    }

    [Fact]
    public void Role_WrongTeamOrTier_IsRejected()
    {
        using var server = new TestServer(options => options.SampleWorld = WithRoles);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        ann.Send(new SetTeam(QBTeam.Blue));
        // The guard is for red players, so the same request fails in blue and succeeds in red.
        Assert.NotEqual(Done, Take(ann, guard));
        ann.Send(new SetTeam(QBTeam.Red));
        Assert.Equal(Done, Take(ann, guard));
        // Her own avatar can't be taken like a class, although SetActiveSpawnRole accepts its id.
        Assert.NotEqual(Done, Take(ann, ann.AvatarId));

        // The veteran needs Tier1. Previewing that tier is enough, as the second attempt shows.
        Assert.NotEqual(Done, Take(ann, veteran));
        ann.Send(new TogglePreviewTier());
        Assert.Equal(GamePassTier.Tier1, ann.Await<PlayerPlanetDataChanged>().Progress.PreviewGamePassTier);
        Assert.Equal(Done, Take(ann, veteran));
        // Only builders can choose their tier.
        ann.Send(new SetGamePassTier(GamePassTier.Tier3));
        // This toggles the preview back to Tier0. The same event carries the actual tier, so Tier0
        // there shows that the request for Tier3 had no effect.
        ann.Send(new TogglePreviewTier());
        ann.Await<PlayerPlanetDataChanged>(change =>
            change.Progress is { PreviewGamePassTier: GamePassTier.Tier0, GamePassTier: GamePassTier.Tier0 });
    }

    [Fact]
    public void Role_TakenTooOften_IsRejected()
    {
        using var server = new TestServer(options => options.SampleWorld = WithRoles);
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        int taken = 0;
        // Ends at the first rejection. Without a limit on the server, the assertion fails at the
        // 101st success instead of looping forever.
        while (Take(eve, scout) == Done)
            Assert.InRange(++taken, 1, 100);
        // At least three changes in a row have to succeed, so a limit that is too strict fails as
        // well.
        Assert.InRange(taken, 3, 100);
        // Eve can continue soon.
        server.Clock.Pass(1000);
        Assert.Equal(Done, Take(eve, scout));
    }

    /// <summary>
    /// Builders who pressed the key for playtests again and again got stuck, because their client still waited for an avatar. If they
    /// played with a class, they got the usual avatar instead.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Playtests_BegunAndEndedQuickly_AreNeverRejected(bool withClass)
    {
        using var server = new TestServer(options => options.SampleWorld = WithRoles);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        int play = ann.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        for (int i = 1; i <= 100; i++)
        {
            // With 150 ms for each step, the 100 changes take 15 seconds of the server's time.
            server.Clock.Pass(150);
            // Odd steps begin a playtest and even ones end it. Step 1 takes the scout or the play
            // mode role, for example, and step 2 returns to Ann's own avatar.
            if (withClass && i % 2 == 1)
                ann.Send(new CreateSpawnRole(scout));
            else
                ann.Send(new SetActiveSpawnRole(i % 2 == 0 ? ann.AvatarId : play));
            ann.Settle();
            // Received includes the events of earlier steps, so there have to be 7 after step 7. A
            // missing or repeated answer fails at the step that caused it.
            Assert.Equal(i, ann.Received<SpawnRoleActivated>().Count());
        }
    }

    [Fact]
    public void Role_BodyChangedByBuilder_IsSentToEverybody()
    {
        using var server = new TestServer(options => options.SampleWorld = WithRoles);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        ann.Send(new GetAvatarBodies());
        // The bodies can arrive in several batches, so this waits for the last one.
        var offer = ann.Await<PendingByteDataBatch>(batch => batch is { Type: QueryType.Bodies, MoreFollow: false or null });
        Assert.Equal(ann.Actor, offer.Instigator);

        int objects = server.Ask(QBGameMode.Edit, room => room.World.ObjectCount);
        // There is no body 1000, so the event below belongs to the second request.
        ann.Send(new SetSpawnRoleBody(scout, 1000));
        ann.Send(new SetSpawnRoleBody(scout, 3));
        var change = ann.Await<SpawnRoleBodySet>().Bodies;
        Assert.Equal(scout, change.spawnRoleCreatorWoId);
        Assert.Equal(objects, server.Ask(QBGameMode.Edit, room => room.World.ObjectCount));
        // Everybody receives the new bodies before the old ones are removed.
        Assert.All([change.addedBodyWoId, change.addedProtoBodyWoId], id => Assert.Contains(id, ann.World.WorldObjects));
        using var late = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        Assert.Equal(change.addedBodyWoId, Blueprints.Children(late.World.WorldObjects[scout].Data)!["bodyId"]);
        Assert.DoesNotContain(change.deletedProtoBodyWoId, late.World.WorldObjects);

        // The body can be replaced but not removed, because everybody who takes the class needs one.
        Assert.NotEqual(Done, ann.Ask(new UnregisterWorldObject(change.addedBodyWoId)).ReturnCode);
        // Moving a part to the root would take it away from the class just like removing it.
        foreach (int part in new[] { change.addedBodyWoId, late.World.WorldObjects[change.addedProtoBodyWoId].GroupId })
            Assert.NotEqual(Done, ann.Ask(new TransferWorldObjectsToGroup(ann.World.RootIdWo, [part])).ReturnCode);

        // Nor can it be replaced while another builder is editing it.
        late.Send(new SetEditedObject(change.addedBodyWoId));
        // Ann and Bob have separate connections, so the server has to process his request before
        // she sends hers. Otherwise their order would be left to chance.
        late.Settle();
        ann.Send(new SetSpawnRoleBody(scout, 2));
        Assert.Equal(change.addedBodyWoId, ann.Await<RemovalPrevented>().Object);
        late.Send(new SetEditedObject(0));
        late.Settle();

        // Builders can also choose avatars that they have created. Bought ones are rejected, because others would have to buy them too.
        var avatars = server.Server.Get<AvatarStore>();
        var own = avatars.OwnedBy(server.Server.Profiles.FindOrCreate("Ann").Value)[0].Value;
        var bought = avatars.Add(own.Owner, new() { IsBought = true }, StartingBodies.ForSale[0]).Value;
        // Numbers beyond the outfits stand for avatars: the number of outfits plus the id of the
        // avatar.
        ann.Send(new SetSpawnRoleBody(scout, RoleOutfits.All.Length + bought.Id));
        ann.Send(new SetSpawnRoleBody(scout, RoleOutfits.All.Length + own.Id));
        // The condition skips the event for body 3, because the body that is removed now is the
        // one that was added then.
        ann.Await<SpawnRoleBodySet>(next => next.Bodies.deletedBodyWoId == change.addedBodyWoId);
        ann.Settle();
        // Of the requests for 1000, 3, 2, the bought avatar and the own one, those for 3 and the
        // own one have succeeded.
        Assert.Equal(2, ann.Received<SpawnRoleBodySet>().Count());

        // Settings of the class also apply to the avatar that players copy.
        ann.Send(new UpdateWorldObjectDataPartial(scout, new() { ["AvatarSettings"] = new DataDictionary { ["MaxHealth"] = 150 } }));
        Assert.Equal(Done, Take(ann, scout));
        int taken = ann.Await<SpawnRoleActivated>().Avatar;
        Assert.Equal(150, server.Ask(QBGameMode.Edit,
            room => ((DataDictionary)room.World.Find(taken)!.Data!["AvatarSettings"]!)["MaxHealth"]));
    }

    /// <summary>
    /// Waits for the answer, so the outcome is settled when the test continues.
    /// </summary>
    static short Take(SimulatedClient client, int role) => client.Ask(new CreateSpawnRole(role)).ReturnCode;

    World WithRoles()
    {
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.SpawnPointBlue, world.Root.Id, place);
        scout = Role(QBTeam.None, GamePassTier.Tier0);
        guard = Role(QBTeam.Red, GamePassTier.Tier0);
        veteran = Role(QBTeam.None, GamePassTier.Tier1);
        return world;

        // The three roles differ in team and tier alone. They share the place that the first test
        // expects as the avatar's position.
        int Role(QBTeam team, GamePassTier tier) =>
            RoleBodies.CreateRole(world, place, Quaternion.Identity, team, body: 2, tier, (AvatarAttributeSettingType.SuperSpeed, 150)).Id;
    }
}
