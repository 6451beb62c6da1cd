/*
 * Lets simulated clients take an item from a pickup spawner on a test server, and checks who may
 * hold it and what the others hear. WithBazooka builds the world and stores the spawner's id in
 * pickup, so pickup is valid only after the server has called it. Hold sends what a player claims
 * to hold, and StateFor waits for what the server announces.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class ItemsTest
{
    static readonly Vector3 place = new(0, 20, 0);

    int pickup;

    [Fact]
    public void AnItemIsTakenByWhoIsThereAndComesBack()
    {
        using var server = new TestServer(options => options.SampleWorld = WithBazooka);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        ann.ReportPose(place + Vector3.One, TransformPackageType.Stop);
        Hold(ann, AvatarItemType.Bazooka);
        ann.Send(new EnterTriggerBox([pickup, ann.Figure]));
        Assert.Equal((PickupItemState.Pickup, ann.Actor), StateFor(ann, 1));
        Assert.Equal((PickupItemState.Pickup, ann.Actor), StateFor(bob, 1));
        // A player who joins later hears of the pickup too, so the state isn't only sent at the
        // moment it changes.
        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal(PickupItemState.Pickup, StateFor(late, 1).State);
        Assert.Equal(PickupItemState.Listening, StateFor(bob, 2).State);

        // He is far away; a sword lies nowhere at all; and what he has laid down is gone.
        Hold(bob, AvatarItemType.Bazooka);
        Hold(ann, AvatarItemType.Sword);
        Hold(ann, AvatarItemType.Hand);
        ann.ReportPose(place * 3, TransformPackageType.Stop);
        Hold(ann, AvatarItemType.Bazooka);
        // These answers show that the claims before them have been handled. Eve joins after that,
        // so her world shows what the server accepted, not what Ann and Bob claimed.
        bob.Ask(new UpdateGold());
        ann.Ask(new UpdateGold());
        using var eve = SimulatedClient.Join(server.Server);
        Assert.Equal([AvatarItemType.Hand, AvatarItemType.Hand], new[] { ann, bob }.Select(player =>
            (AvatarItemType)(int)((DataDictionary)eve.World.WorldObjects[player.Figure].RunTimeData["currentItem"]!)["type"]!));
    }

    static void Hold(SimulatedClient player, AvatarItemType item) =>
        player.Send(new UpdateWorldObjectRunTimeData(player.Figure, new() { { "currentItem", new DataDictionary { ["type"] = (int)item } } }));

    static (PickupItemState State, int Actor) StateFor(SimulatedClient player, int count)
    {
        // count starts at 1 and includes earlier changes: with 2, this waits for two changes and
        // returns the one at index 1.
        player.Until(() => player.Heard<PickupItemStateChanged>().Count() >= count);
        var change = player.Heard<PickupItemStateChanged>().ElementAt(count - 1);
        return (change.State, change.Actor);
    }

    World WithBazooka()
    {
        var world = SmallIsland.Create();
        pickup = world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, place, data: new() { ["itemType"] = (int)AvatarItemType.Bazooka, ["respawnTime"] = 2 }).Id;
        return world;
    }
}
