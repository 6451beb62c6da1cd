/*
 * Lets a second builder playtest and take a vehicle from a spawner, while the local client stays
 * in edit mode and must keep showing the spawner's parked vehicle.
 */
using System.Numerics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Vehicles;

public sealed class VehicleSpawnerTest
{
    /// <summary>It disappeared while a builder was working on it, and nobody could select it.</summary>
    [Fact]
    public void SpawnerVehicle_OtherBuilderPlaytests_StaysVisibleToBuilder()
    {
        using var run = new RunningGame(static options => options.SampleWorld = TestArenas.All["pitch-crown"]);
        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.IsInitialized);
        var registry = QBGameControllerBase.WOCM;
        var spawner = (QBWorldObjectSpawnerVehicle)registry.GetWorldObjectsByType(WorldObjectType.WorldObjectSpawnerVehicle)[0];
        // The spawner refers to this object by id; it is what the local builder sees and selects.
        var parked = registry.GetWorldObjectClient(spawner.SpawnWorldObjectID)!;

        using var ann = SimulatedClient.Join(run.Server, "Ann", QBGameMode.Edit);
        int avatar = ann.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        // Ann joins as a builder, so she first activates the play mode avatar, then sets it to
        // playing and stands at the spawner before she asks for a vehicle.
        ann.Send(new SetActiveSpawnRole(avatar));
        ann.Await<SpawnRoleActivated>();
        ann.Send(new UpdateWorldObjectRunTimeData(avatar, new() { { LiveValue.SpawnRoleModeType, (int)SpawnRoleModeType.Playing } }));
        ann.Stand(spawner.WorldPosition, avatar);
        ann.Send(new SpawnVehicleWithDriver(Vector3.Zero, Quaternion.Identity, 0, SeatType.Driver, new(spawner.Id, avatar)));
        run.Until(() => spawner.SpawnState == SpawnState.Taken);
        // The parked vehicle must still be active after the client has had a few frames to react
        // to the new state.
        run.Frames(5);
        Assert.True(parked.SceneObject.IsActive);
        Assert.Empty(run.TakeErrors());
    }
}
