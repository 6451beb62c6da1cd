using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class TriggerTest
{
    static readonly Vector3 place = new(5, 10, 0);

    int plate, redPlate, lever, button, other;

    [Fact]
    public void PressurePlate_SeveralPlayersOnIt_StaysDownUntilTheLastLeaves()
    {
        using var server = new TestServer(options => options.SampleWorld = Machines);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var bob = SimulatedClient.Join(server.Server, "Bob");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        // Too far away: Ann receives the current state.
        ann.Send(new EnterTriggerBox([plate, ann.AvatarId]));
        ann.Ask(new UpdateGold());
        Assert.Equal((plate, false), ann.Received<FiringStateChanged>().Select(change => (change.Object, change.Fires)).Single());
        foreach (var player in (SimulatedClient[])[ann, bob, eve])
            player.Stand(place);
        ann.Send(new EnterTriggerBox([plate, ann.AvatarId]));
        ann.Send(new EnterTriggerBox([plate, ann.AvatarId]));
        Assert.True(eve.Await<FiringStateChanged>().Fires);
        bob.Send(new EnterTriggerBox([plate, bob.AvatarId]));
        bob.Ask(new UpdateGold());
        ann.Send(new ExitTriggerBox([plate, ann.AvatarId]));
        // Bob stays on the plate when Ann leaves, and Eve can't remove Bob.
        eve.Send(new ExitTriggerBox([plate, bob.AvatarId]));
        ann.Ask(new UpdateGold());
        eve.Ask(new UpdateGold());
        Assert.Single(eve.Received<FiringStateChanged>());
        using (var late = SimulatedClient.Join(server.Server))
            Assert.Equal(true, late.World.WorldObjects[plate].RunTimeData["triggerBoxState"]);

        // Moving far away releases the plate without an exit message.
        bob.Stand(place + new Vector3(70, 0, 0));
        server.Clock.Pass(1000);
        eve.Await<FiringStateChanged>(change => !change.Fires);
        bob.Stand(place);
        bob.Send(new EnterTriggerBox([plate, bob.AvatarId]));
        bob.Ask(new UpdateGold());

        int before = eve.Received<FiringStateChanged>().Count();
        bob.Dispose();
        eve.Until(() => eve.Received<FiringStateChanged>().Count() > before && !eve.Received<FiringStateChanged>().Last().Fires);
        ann.Send(new EnterTriggerBox([plate, ann.AvatarId]));
        ann.Ask(new UpdateGold());
        server.StartRound();
        eve.Await<FiringStateChanged>(change => !change.Fires && change.Time < 200);
    }

    [Fact]
    public void Trigger_PlayerMayNotUseIt_ResendsCurrentState()
    {
        using var server = new TestServer(options => options.SampleWorld = Machines);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        eve.Send(new SetTeam(QBTeam.Blue));
        eve.Stand(place);
        eve.Send(new EnterTriggerBox([redPlate, eve.AvatarId]));
        eve.Send(new LogicActivateRequest(other, true));
        Assert.Equal([(redPlate, false), (other, false)], Heard(eve, 2));
        // Not a lever, and an object that doesn't exist.
        eve.Send(new LogicActivateRequest(plate, true));
        eve.Send(new LogicActivateRequest(-3, true));
        eve.Ask(new UpdateGold());

        // Only a hit presses a button. A lever needs a player who is close and visible.
        ann.Send(new LogicActivateRequest(lever, true));
        ann.Send(new LogicActivateRequest(button, true));
        Assert.Equal((lever, false), Heard(ann, 1)[0]);
        ann.Stand(place);
        ann.SetMode(SpawnRoleModeType.Hidden);
        ann.Send(new LogicActivateRequest(lever, true));
        ann.SetMode(SpawnRoleModeType.Playing);
        foreach (var player in (SimulatedClient[])[eve, ann, ann])
        {
            player.Send(new CallWorldObject(button,
                new() { { 0, new InteractionData(InteractionPackageType.SixShooterHit).ToByteArray() } }));
            player.Ask(new UpdateGold());
            server.Arm(ann, AvatarItemType.SixShooter);
        }
        ann.Send(new LogicActivateRequest(lever, true));
        eve.Ask(new UpdateGold());
        Assert.Equal([(lever, false), (lever, false), (button, true), (lever, true)], Heard(ann, 4));

        // The lever triggers an explosion. Players who join later see the crater.
        server.Clock.Pass(200);
        ann.Settle();
        using var late = SimulatedClient.Join(server.Server);
        Assert.Equal(true, late.World.WorldObjects[lever].RunTimeData["a"]);
        Assert.Equal([0, 0, 0, 1, .. new ExplosionEvent(RuntimeEventType.Bazooka, new Vector3(8, 12, 0)).Data], late.TerrainEvents);

        static (int, bool)[] Heard(SimulatedClient client, int count)
        {
            client.Until(() => client.Received<FiringStateChanged>().Count() >= count);
            return [.. client.Received<FiringStateChanged>().Select(change => (change.Object, change.Fires))];
        }
    }

    World Machines()
    {
        var world = SmallIsland.Create();
        int group = world.Create(WorldObjectType.Group, world.Root.Id, place).Id;
        (plate, redPlate, lever, button, other) =
            (Create(WorldObjectType.PressurePlate), Create(WorldObjectType.PressurePlate), Create(WorldObjectType.UseLever),
            Create(WorldObjectType.ShootableButton), Create(WorldObjectType.UseLever));
        world.Find(redPlate)!.Data!["team"] = (int)QBTeam.Red;
        world.Find(other)!.Data!["levelAmount"] = 50;
        world.AddLink(lever, world.Create(WorldObjectType.Explosives, group, new(3, 2, 0)).Id);
        return world;

        int Create(WorldObjectType type) => world.Create(type, group, Vector3.Zero).Id;
    }
}
