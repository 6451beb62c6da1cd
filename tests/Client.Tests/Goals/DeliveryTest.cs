/*
 * Runs a client and a server room in one process to check how the crown of the "pitch-crown" arena
 * is taken, carried, delivered and returned. Tests place the avatar or its vehicle directly at an
 * object, let frames pass, then read the result from the client and, in some cases, from the
 * room's DeliveryModule. Where timing matters, the room is paused while the client goes on, so
 * that its answer meets a changed situation. The tests share the helper that seats the avatar in a
 * hovercraft, and end by asserting that no errors were collected.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Goals;

public sealed class DeliveryTest : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for every test case, theory rows included, so a
    /// crown delivered in one case is back in place for the next. Dispose ends the game after the
    /// case.
    /// </summary>
    readonly RunningGame run = new(static options => options.SampleWorld = TestArenas.All["pitch-crown"]);

    public void Dispose() => run.Dispose();

    /// <summary>Players who joined later saw the crown at its old position, but couldn't take it.</summary>
    [Fact]
    public void Item_DeliveredForGoodBeforePlayerJoins_IsHidden()
    {
        // This second player exists only as a message sender and finishes the delivery before the
        // local client joins, so the client learns of the crown from the joined state and not from
        // a live event.
        using var carrier = SimulatedClient.Join(run.Server, "Two");
        Touch(WorldObjectType.CollectTheItemCollectableInstance, new(-8, 7, 12));
        Touch(WorldObjectType.CollectTheItemDropOff, new(8, 6, 12));

        run.Join();
        var crown = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single();
        Assert.False(((CollectTheItemObject)crown.Component!).VisualObject.ActiveSelf);
        Assert.Empty(run.TakeErrors());

        // Stands at the place before reporting the trigger, and settles afterwards so that the
        // pickup is handled before the drop-off is touched. Single requires exactly one object of
        // the type in the carrier's world.
        void Touch(WorldObjectType type, Vector3 place)
        {
            carrier.Stand(place);
            carrier.Send(new EnterTriggerBox([carrier.World.WorldObjects.Values.Single(thing => thing.WorldObjectType == type).Id,
                carrier.AvatarId]));
            carrier.Settle();
        }
    }

    /// <summary>
    /// The target ignored what drivers carried in their hands, and they lost an item when they passed another one or a weapon.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Item_InVehicle_IsKeptAndCanBeDelivered(bool isTakenByVehicle)
    {
        // Assigned inside the world factory below and used afterwards to tell the added
        // collectable from the arena's own crown.
        int other = 0;
        Vector3 gun = new(20, 8, -25);
        run.RestartWith(() =>
        {
            var world = TestArenas.All["pitch-crown"]();
            // A second complete quest gives the driver another item to pass. With two collectables
            // in the world, the lookup below has to exclude this one by id instead of using
            // Single.
            var quest = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.CollectTheItem), world.Root.Id, new(0, 6, -25),
                part => ItemModels.Of(world, part));
            other = world.PartOf(world.PartOf(quest, "CollectTheItemCollectable"), "CollectableInstance").Id;
            world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, gun, data: new() { ["itemType"] = (int)AvatarItemType.Shotgun });
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (avatar, registry) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.WOCM);
        var crown = registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).First(item => item.Id != other);
        var place = ((CollectTheItemCollectable)crown.Group!).DropOff!;
        // The two rows differ in who takes the crown: on foot, the avatar holds it before
        // entering; otherwise the hovercraft is driven to it and the vehicle's own pickup owner
        // receives it.
        if (!isTakenByVehicle)
        {
            avatar.SetTransform(crown.WorldPosition, Quaternion.Identity);
            run.Until(() => avatar.SceneObject.Get<AvatarPickupOwner>()!.CurrentItem is PickupItemCollectTheItem);
        }

        EnterHovercraft(avatar);
        var mount = avatar.Group!.SceneObject.Get<VehiclePickupOwner>()!;
        if (isTakenByVehicle)
        {
            Drive(crown.WorldPosition);
            run.Until(() => mount.CurrentItem is PickupItemCollectTheItem);
        }
        // Remembered before passing the other item and the shotgun, so that a swap shows up as a
        // different id and a loss as 0.
        int carried = Carried();
        foreach (var passed in (Vector3[])[registry.GetWorldObjectClient(other)!.WorldPosition, gun])
        {
            Drive(passed);
            run.Settle();
            Assert.Equal(carried, Carried());
        }
        Drive(place.WorldPosition + Vector3.UnitY);
        run.Until(() => place.IsUsedUp, seconds: 10);
        Assert.Empty(run.TakeErrors());

        // Gives the id of the carried collectable, or 0 when the vehicle holds nothing or some
        // other kind of item.
        int Carried() => mount.CurrentItem.OrNull() is PickupItemCollectTheItem item ? item.CollectableId : 0;

        // Moves the whole vehicle at once and resets its motor, then runs 20 frames so that the
        // triggers at the new place can react.
        void Drive(Vector3 there)
        {
            avatar.Group!.WorldPosition = there;
            mount.Get<VehicleMotorBase>()!.Reset();
            run.Frames(20);
        }
    }

    /// <summary>Players who got out before the response kept an object that they could neither deliver again nor drop.</summary>
    [Fact]
    public void Item_DriverDeliversItAndGetsOut_IsGone()
    {
        run.RestartWith(static () =>
        {
            var world = TestArenas.All["pitch-crown"]();
            var place = world.Objects.Single(static place => place.WorldObjectType == WorldObjectType.CollectTheItemDropOff);
            // Has to be changed while the world is being built. The end of this test is therefore
            // read from the player's hands, not from IsUsedUp as elsewhere.
            Blueprints.Settings(place.Data)!["doOnce"] = false;
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (avatar, registry) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.WOCM);
        var hands = avatar.SceneObject.Get<AvatarPickupOwner>()!;
        var crown = registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single();
        avatar.SetTransform(crown.WorldPosition, Quaternion.Identity);
        run.Until(() => hands.CurrentItem is PickupItemCollectTheItem);
        EnterHovercraft(avatar);
        run.Settle();
        // While the room is paused, the delivery can be claimed but not answered, which leaves
        // time to get out in between.
        using (run.PauseRoom())
        {
            avatar.Group!.WorldPosition = ((CollectTheItemCollectable)crown.Group!).DropOff!.WorldPosition + Vector3.UnitY;
            avatar.Group!.SceneObject.Get<VehicleMotorBase>()!.Reset();
            run.Frames(10);
            // Proves that the claim came first; without it, leaving the seat would test an
            // ordinary exit with the item.
            Assert.True(((PickupItemCollectTheItem)hands.CurrentItem!).IsClaimed);
            avatar.LeaveSeat();
            run.Frames(2);
        }
        run.Until(() => hands.CurrentItem is PickupItemHand, seconds: 10);
        // The hands only show the client's view, so the room is asked as well whether it still
        // counts the player as carrier.
        Assert.False(run.AskRoom(room => room.Get<DeliveryModule>().Carries(room.Players[0])));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Nothing happened until the carrier left the target and came back.</summary>
    [Fact]
    public void Item_ReceivedAtTarget_IsDelivered()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (avatar, registry) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.WOCM);
        var crown = registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single();
        var place = ((CollectTheItemCollectable)crown.Group!).DropOff!;
        run.Settle();
        // Both moves happen before the room can answer the pickup. The item thus arrives when the
        // avatar already stands at the target, and no new entry into it follows.
        using (run.PauseRoom())
        {
            avatar.SetTransform(crown.WorldPosition, Quaternion.Identity);
            run.Frames(10);
            avatar.SetTransform(place.WorldPosition, Quaternion.Identity);
            run.Frames(10);
        }
        run.Until(() => place.IsUsedUp, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// The response arrives when the player is dead, has respawned or has left the vehicle. Dead players held the object until they
    /// respawned, others had it at their spawn point, and abandoned vehicles kept it.
    /// </summary>
    [Theory]
    [InlineData("dies")]
    [InlineData("respawns")]
    [InlineData("leaves")]
    public void Item_ReceivedTooLate_StaysWhereItWas(string what)
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (avatar, registry) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.WOCM);
        var crown = registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single();
        if (what == "leaves")
            EnterHovercraft(avatar);
        run.Settle();
        // Null for "dies" and "respawns", which selects the steps on foot below. Kept in a
        // variable because the vehicle is still inspected after the avatar has left it.
        var vehicle = avatar.Group as QBVehicleBase;
        using (run.PauseRoom())
        {
            if (vehicle is null)
                avatar.SetTransform(crown.WorldPosition, Quaternion.Identity);
            vehicle?.WorldPosition = crown.WorldPosition;
            vehicle?.SceneObject.Get<VehicleMotorBase>()!.Reset();
            run.Frames(10);
            if (what == "leaves")
                avatar.LeaveSeat();
            else
                avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
            run.Frames(1);
            if (what == "respawns")
            {
                var commands = QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;
                commands.SetToDeadMode();
                commands.EnterPlayingState();
            }
            run.Frames(5);
        }
        run.Settle();
        run.Settle();
        // Players who have left their vehicle are now close enough to take it themselves.
        Assert.Equal(what == "leaves", avatar.SceneObject.Get<AvatarPickupOwner>()!.CurrentItem is PickupItemCollectTheItem);
        Assert.Null(vehicle?.SceneObject.Get<VehiclePickupOwner>()!.CurrentItem);
        Assert.Equal(what == "leaves", run.AskRoom(room => room.Get<DeliveryModule>().Carries(room.Players[0])));
        // The crown must exist exactly once, neither lost nor duplicated by the late answer.
        Assert.Single(registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players who waited for the item had to go away and come back.</summary>
    [Fact]
    public void Item_Returns_GoesToWaitingPlayerWhoCanDropItThere()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        var hands = avatar.SceneObject.Get<AvatarPickupOwner>()!;
        var crown = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single();
        // Disposed by hand further down, since the carrier's departure is what returns the item.
        var carrier = SimulatedClient.Join(run.Server, "Two");
        carrier.Stand(crown.WorldPosition);
        carrier.Send(new EnterTriggerBox([crown.Id, carrier.AvatarId]));
        carrier.Settle();
        avatar.SetTransform(crown.WorldPosition, Quaternion.Identity);
        run.Frames(10);
        run.Settle();
        // The local player already waits at the crown's place but must stay empty-handed while the
        // other one carries it.
        Assert.IsType<PickupItemHand>(hands.CurrentItem);
        carrier.Dispose();
        run.Until(() => hands.CurrentItem is PickupItemCollectTheItem, seconds: 10);

        avatar.Equipable.Unequip();
        run.Settle();
        // The avatar doesn't move after dropping the item, so these frames would reveal an
        // immediate second pickup.
        run.Frames(100);
        run.Settle();
        Assert.IsType<PickupItemHand>(hands.CurrentItem);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Finds the spawner whose spawned object is a hovercraft, stands one unit above it and repeats
    /// Use until it returns true. On return the avatar is seated, so callers can reach the vehicle
    /// through avatar.Group. The play mode must have been entered before.
    /// </summary>
    void EnterHovercraft(QBAvatarLocal avatar)
    {
        var registry = QBGameControllerBase.WOCM;
        var garage = registry.GetWorldObjectsByType(WorldObjectType.WorldObjectSpawnerVehicle).Cast<QBWorldObjectSpawnerVehicle>()
            .First(garage => registry.GetWorldObjectClient(garage.SpawnWorldObjectID) is QBHoverCraft);
        avatar.SetTransform(garage.WorldPosition + Vector3.UnitY, Quaternion.Identity);
        run.Until(avatar.SceneObject.Get<UseInteractorHandler>()!.Use);
        run.Until(() => avatar.IsSeated);
    }
}
