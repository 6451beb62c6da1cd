/*
 * Plays the included race world with a single key and checks where the vehicles and their driver
 * end up. The constructor joins, leaves the lobby and waits for the race clock to run; GetIn then
 * finds the spawner for the wanted vehicle type, seats the avatar and returns the new vehicle.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Vehicles;

/// <summary>Checks that the race track included with the game is easy: players can just hold a key, or release it.</summary>
public sealed class RaceTest : IDisposable
{
    readonly RunningGame run = new();

    public RaceTest()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // At the end of the countdown, all players are moved to the start again.
        run.Until(static () => WinningConditionControl.GetRunTime(WinningConditionType.TimeAttackFlag) > 0);
    }

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Hovercraft_OnlyForwardKeyHeld_StopsAtEndOfRoad()
    {
        var craft = GetIn<QBHoverCraft>();
        Input.FeedKey(Key.W, true);
        run.Frames(500);
        // A craft that had left the road would be lower than 50. The full health of 150 shows that
        // nothing damaged it on the way.
        Assert.InRange(craft.WorldPosition.Y, 50, 51);
        Assert.Equal(150, craft.Health.Value);
    }

    [Fact]
    public void Ball_KeyReleasedAndDriverLeaves_BothReachEndOfSlide()
    {
        var ball = GetIn<QBHamsterWheel>();
        Input.FeedKey(Key.W, true);
        // From here the ball has to roll on by itself, without any key.
        run.Until(() => ball.WorldPosition.X > 12);
        Input.FeedKey(Key.W, false);
        // The ball has passed both steps.
        run.Until(() => ball.WorldPosition.X > 60);
        Avatar.LeaveSeat();
        run.Until(() => Avatar.WorldPosition.Y < 36);
        // The driver slides on alone; a height from 33.9 to 36 after 200 frames is the end of the
        // slide.
        run.Frames(200);
        Assert.InRange(Avatar.WorldPosition.Y, 33.9f, 36);
    }

    T GetIn<T>() where T : QBVehicleBase
    {
        var world = QBGameControllerBase.WOCM;
        // Single throws unless exactly one spawner offers a vehicle of type T, so the track must
        // hold one of each kind tested.
        var place = world.WorldObjects.Values.OfType<QBWorldObjectSpawnerVehicle>()
            .Single(place => world.GetWorldObjectClient(place.SpawnWorldObjectID) is T);
        Avatar.SetTransform(place.WorldPosition + Vector3.UnitY, Quaternion.Identity);
        run.Frames(50);
        var seats = place.SceneObject.GetBelow<VehicleSeatManager>()!;
        Assert.True(QBGameControllerBase.Game.PlayerVehicles.SpawnVehicleWithDriver(place.Id, Avatar.Id, seats.DriverSeat!));
        run.Until(() => Avatar.IsSeated);
        return (T)Avatar.Group!;
    }
}
