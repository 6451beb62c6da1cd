/*
 * Runs a game with its server and a second, simulated client, and checks where the local avatar is
 * put when it begins to play. The other client's modes and positions reach the figure seen here
 * with a delay, so the tests wait with run.Until before they go on. Begin starts the avatar anew,
 * and CreateWorld supplies a start that is blocked on two sides.
 */
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Avatar;

public sealed class StartingPlaceTest : IDisposable
{
    const byte Lava = 26;

    readonly RunningGame run = new(options => options.SampleWorld = CreateWorld);

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Who_begins_where_another_stands_does_so_beside_him_but_in_no_wall_and_no_lava()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // Taken while nobody else is there, so this is the start itself.
        var start = Avatar.WorldPosition;
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        var figure = (QBAvatarRemote)QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure)!;

        // Nobody sees who is in the lobby, so he is in nobody's way.
        run.Until(() => figure.IsInMode(SpawnRoleModeType.Playing));
        StandAtStart(SpawnRoleModeType.Hidden);
        Begin();
        Assert.Equal(start, Avatar.WorldPosition);

        StandAtStart(SpawnRoleModeType.Playing);
        Begin();
        // The wall stands 2 to the right and the lava lies 2 to the left, so the free place is
        // found diagonally: more than 1 along X and below -1 along Z.
        var way = Avatar.WorldPosition - start;
        Assert.True(way is { X: > 1, Z: < -1 } && MathF.Abs(way.Y) < 0.5f, $"{way}");
        run.Until(() => Avatar.IsOnFoot);
        Assert.Empty(run.TakeErrors());

        void StandAtStart(SpawnRoleModeType mode)
        {
            // Both changes must have arrived at the figure, or Begin would decide by the old mode
            // or place.
            other.SetMode(mode);
            other.Stand(start);
            run.Until(() => figure.IsInMode(mode) && Vector3.Distance(figure.WorldPosition, start) < 0.1f);
        }
    }

    /// <summary>Neither hears of the other before he plays himself.</summary>
    [Fact]
    public void Two_who_begin_in_the_same_moment_stand_beside_each_other_and_the_first_in_the_world_keeps_his_place()
    {
        // The other joins before the local player and so is the first in the world, which decides
        // who keeps the place.
        using var other = SimulatedClient.Join(run.Server, "Two");
        other.SetMode(SpawnRoleModeType.Hidden);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var figure = (QBAvatarRemote)QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure)!;
        run.Until(() => figure.IsInMode(SpawnRoleModeType.Hidden));
        var start = Avatar.WorldPosition;
        other.Stand(start);
        run.Until(() => Vector3.Distance(figure.WorldPosition, start) < 0.1f);
        // The other is still hidden, so the start counts as free. Only when he plays does the
        // local avatar step aside.
        Begin();
        Assert.Equal(start, Avatar.WorldPosition);
        other.SetMode(SpawnRoleModeType.Playing);
        run.Until(() => Vector3.Distance(Avatar.WorldPosition, start) > 1);
        // It glides there on the others' screens, and may be a rounding away.
        Assert.Equal(0, Vector3.Distance(start, figure.WorldPosition), 0.001f);
        Assert.Empty(run.TakeErrors());
    }

    static void Begin()
    {
        // Leaving the mode first makes the second call a real change, even if the avatar was
        // playing already.
        Avatar.SetMode(AvatarRuntimeState.Hidden);
        Avatar.SetMode(AvatarRuntimeState.Playing);
    }

    /// <summary>One start, with a wall to the right and lava to the left.</summary>
    static Server.World CreateWorld()
    {
        var world = SmallIsland.Create();
        world.Remove(world.Objects.First(thing => thing.WorldObjectType == WorldObjectType.SpawnPointRed));
        var place = world.Objects.First(thing => thing.WorldObjectType == WorldObjectType.SpawnPointBlue).Position;
        Put(2, new() { [default] = new(1), [new(0, 1, 0)] = new(1) });
        Put(-2, new() { [default] = new(Lava) });
        return world;

        // The sign of x also picks the height: the wall is raised by 0.5, the lava lowered by 0.2.
        void Put(float x, Dictionary<IntVector, CubeCell> cubes) => world.CreateModel(WorldObjectType.CubeModel, world.Root.Id,
            place + new Vector3(x, x > 0 ? 0.5f : -0.2f, 0), world.CreatePrototype(cubes, 1));
    }
}
