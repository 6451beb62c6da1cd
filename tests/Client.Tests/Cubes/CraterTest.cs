/*
 * Checks how explosions and single hits break terrain made of a coarse model, whose cubes are four
 * units wide, and a fine model, which receives the small cubes when a coarse one is split. Ground
 * builds the same block for each test, and CubeAt reads a small cell from the fine model or else
 * the coarse cube around it. The longest test simulates three clients with message queues and
 * demands that their ruins end up equal, whatever the order in which messages travel.
 */
using System.Numerics;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>The damage of explosions to the ground.</summary>
public class CraterTest : CubeTest
{
    // Position on the ground, whose surface is at height 2; toughness; maximum distance of broken cubes; half the size of the tested box.
    public static TheoryData<float, float, RuntimeEventType, float, float, int> Blasts => new()
    {
        { 0, 0, RuntimeEventType.Bazooka, 25, 4.732f, 3 },
        { 2, 2, RuntimeEventType.Bazooka, 50, 3.464f, 3 },
        { 0, 1, RuntimeEventType.Bazooka, 75, 1.732f, 3 },
        { 1, -3, RuntimeEventType.ImpulseGunImpact, 75, 2.366f, 2 },
        { 0, 1, RuntimeEventType.VehicleImpact75, 25, 3.132f, 2 },
        { 0, 0, RuntimeEventType.AvatarImpact25, 25, 1.732f, 1 },
    };

    /// <summary>All clients must compute the same result, because the server doesn't send which cubes broke.</summary>
    [Theory]
    [MemberData(nameof(Blasts))]
    public void Explosion_ToughGround_BreaksCubesInRange(float x, float z, RuntimeEventType type, float toughness, float reach, int size)
    {
        var (terrain, world) = Ground(toughness);
        // The event turns the place of the blast into the small cell from which distances are
        // measured.
        var center = new ExplosionEvent(type, new(x, 2, z), Vector3.UnitY).Position;

        Assert.True(terrain.Break(new(x, 2, z), Vector3.UnitY, type));

        // A cell must satisfy both limits to break. In the first row, with reach 4.732 and size 3,
        // offset (3, 3, 2) at distance 4.69 may break, (3, 3, 3) at 5.2 is too far, and (4, 0, 0)
        // is near enough but outside the box.
        foreach (var (cell, distance) in Around(center, 8))
        {
            var cube = CubeAt(terrain, cell);
            var away = cell - center;
            // The top coarse cubes fill the small cells 0 to 3 in height, so anything higher is
            // air. Below, a cube left within range must be cut in shape and have a full neighbor
            // on the side away from the center.
            if (cell.Y > 3)
                Assert.True(cube.IsEmpty);
            else if (distance >= reach || Math.Max(Math.Abs(away.X), Math.Max(Math.Abs(away.Y), Math.Abs(away.Z))) > size)
                Assert.True(cube.IsFull);
            else if (!cube.IsEmpty)
                Assert.True(!cube.IsFull && CubeAt(terrain, cell + new IntVector(away.X < 0 ? -1 : 1, 0, 0)).IsFull);
        }
        // One update may leave prototypes dirty, so it is repeated until the changes are worked
        // off, before Problems is checked.
        while (world.Inventory.HasDirtyPrototypes)
            world.Inventory.LateUpdate();
        Assert.Empty(Problems);
    }

    /// <summary>
    /// Two players trigger explosions at the same time, while their messages are still on their way. A third one only watches.
    /// </summary>
    [Fact]
    public void Explosions_TwoPlayersAtOnce_LeaveEqualRuinsEverywhere()
    {
        RuntimeEventType[] types = [RuntimeEventType.Bazooka, RuntimeEventType.ImpulseGunImpact, RuntimeEventType.VehicleImpact75,
            RuntimeEventType.SwordTerrainDestroy];
        var random = new Random(5);
        int disputed = 0;
        for (int run = 0; run < 60; run++)
        {
            OfflineTerrain[] grounds = [Ground().Terrain, Ground().Terrain, Ground().Terrain];
            // The toughness equals the default of Ground, so that conflicts are judged by the same
            // rule as the terrain was made for.
            TerrainConflicts[] disputes = [.. grounds.Select(_ => new TerrainConflicts(_ => new() { Toughness = 25 }))];
            Queue<RuntimeEvent>[] toServer = [.. grounds.Select(_ => new Queue<RuntimeEvent>())],
                toPlayer = [.. grounds.Select(_ => new Queue<RuntimeEvent>())];
            // Counts the changes that the first two players still make on their own. Answers to
            // conflicts don't use it up, so the loop also waits until the queues are empty.
            int left = 8;
            while (left > 0 || toServer.Concat(toPlayer).Any(road => road.Count > 0))
            {
                int player = random.Next(3);
                // Each round tries one random action for one random player and does nothing if its
                // condition fails. That mixes the delays without changing the order within a
                // queue.
                switch (random.Next(3))
                {
                    case 0 when left > 0 && player < 2:
                        left--;
                        var place = new Vector3(random.Next(-4, 5), random.Next(0, 3), random.Next(-4, 5));
                        Do(player, random.Next(5) == 0
                            ? new SingleCubeFineGrainedEvent(CubeMathFunctions.WorldPosToFineGrainedLocalPos(place, Vector3.UnitY))
                            : new ExplosionEvent(types[random.Next(types.Length)], place, Vector3.UnitY));
                        break;
                    // The server hands a message to both other players in one go but not back to
                    // its sender, so it passes on messages in a single order.
                    case 1 when toServer[player].TryDequeue(out var sent):
                        for (int other = 0; other < 3; other++)
                            if (other != player)
                                toPlayer[other].Enqueue(sent);
                        break;
                    case 2 when toPlayer[player].TryDequeue(out var heard):
                        // The returned cells are those in dispute. The player sends each as a
                        // change of a single cube, which travels to the others like any other
                        // message.
                        disputes[player].ApplyRemote(heard, grounds[player].Coarse, grounds[player].Fine, out var cells);
                        disputed += cells.Count;
                        foreach (var cell in cells)
                            Do(player, new SingleCubeFineGrainedEvent(cell));
                        break;
                }
            }
            // The 25 * 25 * 25 small cells around the origin must have one shape on the three
            // grounds.
            foreach (var (cell, _) in Around(default, 12))
                Assert.Single(grounds.Select(ground => CubeAt(ground, cell).Corners).Distinct());

            void Do(int player, RuntimeEvent change)
            {
                // An explosion without effect stays local, but a single cube is sent even if
                // nothing changed here, because it may still settle a dispute elsewhere.
                if (disputes[player].ApplyLocal(change, grounds[player].Coarse, grounds[player].Fine)
                    || change is SingleCubeFineGrainedEvent)
                    toServer[player].Enqueue(change);
            }
        }
        // The lower limit proves that conflicts really occurred; the upper one catches answers
        // that keep causing new disputes.
        Assert.InRange(disputed, 60, 6000);
    }

    [Fact]
    public void Explosion_HardGround_ChangesNothing()
    {
        // Neither toughness 0 nor toughness 100 gives way to the blast, and the empty fine model
        // shows that no cube was even split.
        var (terrain, _) = Ground(toughness: 0);
        Assert.False(terrain.Break(new(0, 2, 0), Vector3.UnitY, RuntimeEventType.Bazooka));
        Assert.Equal(0, terrain.Fine.PrototypeCubeModel.CubeCount);
        (terrain, _) = Ground(toughness: 100);
        Assert.False(terrain.Break(new(0, 2, 0), Vector3.UnitY, RuntimeEventType.Bazooka));
    }

    /// <summary>Other clients only receive explosions that changed something, and later ones affect small cubes differently.</summary>
    [Fact]
    public void Explosion_TooFarToRemoveCubes_SplitsThemOnce()
    {
        var (terrain, _) = Ground();
        terrain.Coarse.PrototypeCubeModel.AddCube(new(0, 5, 0), new Cube(new CubeCell(3)));
        AddSlope(terrain, new(0, 9, 0));
        // The coarse cells at heights 5 and 9 have their centers at 20 and 36, so each blast is 5
        // away from one of them. The first blast splits it and reports a change; the second finds
        // only small cubes out of its reach.
        foreach (var place in (Vector3[])[new(0, 20, -5), new(0, 36, -5)])
        {
            Assert.True(terrain.Break(place, Vector3.UnitY, RuntimeEventType.Bazooka));
            Assert.False(terrain.Break(place, Vector3.UnitY, RuntimeEventType.Bazooka));
        }
        // The full cube becomes 4 * 4 * 4 small ones and the slope 24, so 88 in total also proves
        // that none was removed and that the ground stayed whole.
        Assert.Equal(64 + 4 * (3 + 2 + 1), terrain.Fine.PrototypeCubeModel.CubeCount);
    }

    [Fact]
    public void Explosion_SlopedCube_LeavesSmallCubesInsideSlope()
    {
        var (terrain, _) = Ground();
        AddSlope(terrain, new(0, 1, 0));

        // Small cell (1, 4, 2) lies in coarse cell (0, 1, 0), as each coordinate is divided by 4
        // and rounded down.
        Assert.True(RemoveCubes.RemoveOneCube.HandleRemoveOneCube(new(1, 4, 2), terrain.Coarse, terrain.Fine));

        Assert.False(terrain.Coarse.ContainsCube(new(0, 1, 0)));
        // Steps of 3, 2 and 1 cubes, minus the one that was hit.
        Assert.Equal(4 * (3 + 2 + 1) - 1, terrain.Fine.PrototypeCubeModel.CubeCount);
        Assert.True(terrain.Fine.ContainsCube(new(0, 6, 3)));
        Assert.False(terrain.Fine.ContainsCube(new(0, 7, 3)));
        Assert.False(terrain.Fine.ContainsCube(new(1, 4, 2)));
        // This cell lies at the left, at the back and on top of the slope, so those sides are
        // unbroken, while small cubes adjoin it at the right and below. The front is left out of
        // the comparison.
        Assert.Equal(FaceFlags.Top | FaceFlags.Back | FaceFlags.Left,
            CellGrid.AllSides & ~terrain.Fine[new(0, 6, 3)].BrokenSides & ~FaceFlags.Front);
    }

    /// <summary>
    /// Damage equal to the toughness already destroys the cube, and 29.9 of 30 does not. Toughness
    /// 0 makes a cube immune instead of weak.
    /// </summary>
    [Theory]
    [InlineData(30, 29.9f, CubeDamageState.ReceivedDamage)]
    [InlineData(30, 30, CubeDamageState.Destroyed)]
    [InlineData(0, 1000, CubeDamageState.NoDamage)]
    public void Cube_RepeatedDamage_BreaksWhenToughnessIsReached(float toughness, float damage, CubeDamageState expected) =>
        Assert.Equal(expected, RemoveCubes.RemoveOneCube.CanRemoveCube(new(1), damage, _ => new() { Toughness = toughness }));

    static (OfflineTerrain Terrain, OfflineCubeWorld World) Ground(float toughness = 25)
    {
        // Seven by four by seven coarse cubes reach from small cell -12 to 15 sideways and down to
        // -12, so the boxes that the tests inspect don't leave the block at its sides or bottom.
        var world = new OfflineCubeWorld();
        var prototype = new RuntimePrototypeCubeModel(world.Inventory) { Scale = 4 };
        for (int x = -3; x <= 3; x++)
            for (int y = -3; y <= 0; y++)
                for (int z = -3; z <= 3; z++)
                    prototype.AddCube(new(x, y, z), new(new CubeCell(3)));
        return (new(world, prototype, toughness), world);
    }

    /// <summary>Adds a cube that is highest at the back.</summary>
    static void AddSlope(OfflineTerrain terrain, IntVector cell)
    {
        // Corners 0 and 1 move onto 7 and 6, so one upper edge falls onto the edge below it and
        // the cube becomes a wedge.
        var corners = CubeBase.IdentityByteCorners;
        corners[0] = corners[7];
        corners[1] = corners[6];
        terrain.Coarse.PrototypeCubeModel.AddCube(cell, new Cube(corners, Cube.CreateMaterialArray(3)));
    }

    /// <summary>The small cube of a cell, whether or not it has been split off.</summary>
    static CubeCell CubeAt(OfflineTerrain terrain, IntVector cell) => terrain.Fine[cell] is { IsEmpty: false } small
        ? small : terrain.Coarse[CubeMathFunctions.FromLocalPosToLocalPos(cell, terrain.Coarse, terrain.Fine)];

    /// <summary>
    /// Returns absolute cells, but distances from the center, measured in cells. A reach of 8 gives
    /// 17 * 17 * 17 of them.
    /// </summary>
    static IEnumerable<(IntVector Cell, float Distance)> Around(IntVector center, int reach)
    {
        for (int x = -reach; x <= reach; x++)
            for (int y = -reach; y <= reach; y++)
                for (int z = -reach; z <= reach; z++)
                    yield return (center + new IntVector(x, y, z), new Vector3(x, y, z).Length());
    }
}
