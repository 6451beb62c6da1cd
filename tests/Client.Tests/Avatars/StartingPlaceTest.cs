/*
 * Runs a server and a client together and checks where the avatar of the local player arrives when
 * its place is occupied, buried or below a roof. Each test prepares a world, joins and waits with
 * run.Until, because changes need some frames to reach the other side. Begin then makes the avatar
 * start anew, and its position is compared with the start. Other players are simulated clients,
 * which the local client sees as remote avatars. Several tests also let many frames pass, so that
 * an avatar stuck inside something would lose health before the check.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Avatars;

public sealed class StartingPlaceTest : IDisposable
{
    const byte Lava = 26;

    readonly RunningGame run = new(options => options.SampleWorld = CreateWorld);

    /// <summary>
    /// Looked up at each use, since PlayAvatar can be null. The tests wait for the game to be
    /// initialized, or for a playing avatar, before they rely on it.
    /// </summary>
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    public void Dispose()
    {
        // The input is static, so a key left pressed by a failed test would otherwise still be
        // down in the next one.
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void Spawn_StartIsOccupied_MovesAsideToSafeGround()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // This has to be read before anybody else stands there, as it is the reference for both
        // parts of the test.
        var start = Avatar.WorldPosition;
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2);
        var avatar = (QBAvatarRemote)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;

        // Players in the lobby are invisible and don't block the start.
        run.Until(() => avatar.IsInMode(SpawnRoleModeType.Playing));
        StandAtStart(SpawnRoleModeType.Hidden);
        Begin();
        Assert.Equal(start, Avatar.WorldPosition);

        StandAtStart(SpawnRoleModeType.Playing);
        Begin();
        var way = Avatar.WorldPosition - start;
        // The wall is at +2 and the lava at -2 on the X axis. The free place is therefore expected
        // diagonally to the right, beside the wall, at nearly the same height.
        Assert.True(way is { X: > 1, Z: < -1 } && MathF.Abs(way.Y) < 0.5f, $"{way}");
        run.Until(() => Avatar.IsOnFoot);
        Assert.Empty(run.TakeErrors());

        void StandAtStart(SpawnRoleModeType mode)
        {
            other.SetMode(mode);
            other.Stand(start);
            // Mode and position are set by separate calls, so the test waits until the local
            // client has seen both. Otherwise, Begin could still find the start free.
            run.Until(() => avatar.IsInMode(mode) && Vector3.Distance(avatar.WorldPosition, start) < 0.1f);
        }
    }

    /// <summary>Players who chose a class used to start inside others who were still standing on its plate.</summary>
    [Fact]
    public void Role_SomebodyStandsOnPlate_MovesAside()
    {
        run.RestartWith(static () =>
        {
            var world = CreateWorld();
            RoleBodies.CreateRole(world, new(0, 6.1f, -4), Quaternion.Identity, QBTeam.None, body: 2);
            return world;
        });
        run.Join();
        run.Until(static () => QBGameControllerBase.IsInitialized);
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(static () => QBGameControllerBase.Game.Players.Count == 2);
        var avatar = (QBAvatarRemote)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;
        var role = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).Single();
        other.SetMode(SpawnRoleModeType.Playing);
        other.Stand(role.WorldPosition);
        run.Until(() => avatar.IsInMode(SpawnRoleModeType.Playing) && Vector3.Distance(avatar.WorldPosition, role.WorldPosition) < 0.1f);
        QBGameControllerBase.LocalPlayer.CreateSpawnRole(role.Id);
        // The avatar must belong to the chosen role and be playing before its position means
        // anything.
        run.Until(() => Avatar.SpawnId == role.Id && Avatar.CurrentState == AvatarRuntimeState.Playing);
        // At least 1.5 away shows that it didn't start inside the other player, and at most 4 that
        // it stayed near the plate.
        Assert.InRange(Vector3.Distance(Avatar.WorldPosition, role.WorldPosition), 1.5f, 4);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Each client only learns about the other player after its own player has started.</summary>
    [Fact]
    public void Spawn_TwoPlayersAtSameTime_SecondMovesAside()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        // While the other player is hidden, the start counts as free, so both can end up on the
        // same spot.
        other.SetMode(SpawnRoleModeType.Hidden);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var avatar = (QBAvatarRemote)QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!;
        run.Until(() => avatar.IsInMode(SpawnRoleModeType.Hidden));
        var start = Avatar.WorldPosition;
        other.Stand(start);
        run.Until(() => Vector3.Distance(avatar.WorldPosition, start) < 0.1f);
        Begin();
        Assert.Equal(start, Avatar.WorldPosition);
        // Only now does the other player become an obstacle. The local avatar has to give way by
        // itself, without another Begin, while the other one stays where it is.
        other.SetMode(SpawnRoleModeType.Playing);
        run.Until(() => Vector3.Distance(Avatar.WorldPosition, start) > 1);
        // The position is interpolated on other clients and may differ by rounding.
        Assert.Equal(0, Vector3.Distance(start, avatar.WorldPosition), 0.001f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Builders don't see spawn points and teleporters under the ground. All players were crushed there, again and again.</summary>
    [Fact]
    public void GroundWasRaised_PlayersStartAndTeleport_ArriveOnTop()
    {
        const int Cubes = 5, Size = 4;
        // With the cheat checks switched on, the arrival on top has to work with them as well.
        run.Options.SkipsCheatChecks = false;
        run.RestartWith(static () =>
        {
            var world = CreateWorld();
            var start = world.Objects.First(static part => part.StartingTeam is not null).Position;
            var teleporter = world.CreateWithParts(ObjectKinds.Of(BlueprintType.Teleporter), world.Root.Id, start + new Vector3(8, 0, 0),
                static _ => throw new InvalidOperationException("Teleporters have no cubes."));
            // The exit is 8 further along Z than the entrance, which puts it at start + (8, 0, 8).
            // That is the second place covered below, while the entrance stays free.
            world.PartOf(teleporter, "teleporter2").Position = new(0, 0, 8);
            var land = world.Objects.First(static part => part.WorldObjectType == WorldObjectType.CubeModelPrototypeTerrain);
            // The cubes have their centres 2, 6, 10, 14 and 18 above the covered point. They fill
            // the space from 0 to 20 without a gap.
            foreach (var covered in (Vector3[])[start, start + new Vector3(8, 0, 8)])
                world.PrototypeOf(land)!.Change([.. Enumerable.Range(0, Cubes).Select(up => new CubeDelta(CubeAction.Added,
                    TerrainLog.CellAt(covered + new Vector3(0, Size / 2 + up * Size, 0)), new CubeCell(1)))]);
            return world;
        });
        run.Join();
        run.Until(static () => QBGameControllerBase.IsInitialized);
        // The new surface is 5 * 4 = 20 above the spawn point, whose height is taken from the
        // server.
        float ground = Cubes * Size
            + run.AskServer(static world => world.Objects.First(static part => part.StartingTeam is not null).Position.Y);
        Begin();
        AssertArrives();

        // The entrance is the end with the smaller Z. Moving the avatar onto it is enough to start
        // the teleport.
        var entrance = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTeleporter>().MinBy(end => end.WorldPosition.Z)!;
        Avatar.SetTransform(entrance.WorldPosition, Quaternion.Identity);
        run.Until(static () => TeleportAvatar.IsRunning);
        run.Until(static () => !TeleportAvatar.IsRunning);
        AssertArrives();

        void AssertArrives()
        {
            // The server has to agree about the height, not only the client. The 300 frames that
            // follow give an avatar that is stuck the time to lose health.
            run.Until(() => Avatar.IsOnFoot && run.AskServer(world => MathF.Abs(world.Find(Avatar.Id)!.Position.Y - ground) < 1), seconds: 5);
            run.Frames(300);
            Assert.Equal((AvatarRuntimeState.Playing, 100f), (Avatar.CurrentState, Avatar.Health.Value));
            Assert.InRange(Avatar.WorldPosition.Y, ground - 0.2f, ground + 0.2f);
        }
    }

    /// <summary>
    /// Playtests begin where the builder is, so builders didn't notice that everybody was crushed. Players can walk away from under a lamp,
    /// and must not start on the roof because of it.
    /// </summary>
    [Theory]
    [InlineData(1.2f, 5)]
    [InlineData(1.7f, 5)]
    [InlineData(1.2f, 1)]
    [InlineData(1.7f, 1)]
    public void Spawn_CeilingIsTooLow_BeginsAboveItUnlessItIsSmall(float height, float size)
    {
        run.RestartWith(() => CreateRoofed(height, size));
        run.Join();
        run.Until(static () => QBGameControllerBase.IsInitialized);
        float start = run.AskServer(static world => world.Objects.First(static part => part.StartingTeam is not null).Position.Y);
        Begin();
        // Below a small cube, the avatar must keep its normal start, so only the height is
        // checked.
        if (size == 1)
        {
            Assert.InRange(Avatar.WorldPosition.Y, start - 0.2f, start + 0.2f);
            return;
        }
        run.Until(static () => Avatar.IsOnFoot);
        run.Frames(300);
        Assert.Equal((AvatarRuntimeState.Playing, 100f), (Avatar.CurrentState, Avatar.Health.Value));
        // The underside of the roof is at the given height and its top is higher by its size. With
        // 1.2 and 5, the avatar has to stand 6.2 above the start.
        Assert.InRange(Avatar.WorldPosition.Y, start + height + size - 0.2f, start + height + size + 0.2f);
    }

    /// <summary>Builders who tried out a low room from inside started on its roof, because their feet were below the floor.</summary>
    /// <param name="eyes">Their height above the floor.</param>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(1.5f)]
    public void Playtest_BuilderIsInLowRoom_BeginsInside(float eyes)
    {
        run.RestartWith(static () => CreateRoofed(height: 2, size: 5));
        run.Join(mode: QBGameMode.Edit);
        run.Until(static () => QBGameControllerBase.IsInitialized);
        var floor = run.AskServer(static world => world.Objects.First(static part => part.StartingTeam is not null).Position);
        var builder = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId)!;
        builder.WorldPosition = JetPackCamera.GetLookAtAvatarPosition(floor + new Vector3(0, eyes, 0));
        // The playtest begins where the builder is, so the server must know the new position
        // before the key is pressed.
        run.Until(() => run.AskServer(world => Vector3.Distance(world.Find(builder.Id)!.Position, builder.WorldPosition)) < 0.01f);
        Input.FeedKey(Key.P, true);
        // One frame has to run while the key is down. If it were released at once, the press could
        // go unnoticed.
        run.Frames(1);
        Input.FeedKey(Key.P, false);
        run.Until(static () => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        run.Frames(50);
        // Both eye heights must lead to the same point on the floor. The roof would be 7 above it:
        // 2 for the room and 5 for the cube.
        Assert.InRange(Vector3.Distance(floor, Avatar.WorldPosition), 0, 0.2f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players who died while they were enlarged respawned on the roof, because they were still too large for the room.</summary>
    [Fact]
    public void Respawn_PlayerWasEnlarged_BeginsBelowCeiling()
    {
        var start = EnlargeOutside(height: 3, size: 12);
        Avatar.SetMode(AvatarRuntimeState.Dead);
        run.Frames(5);
        Avatar.SetMode(AvatarRuntimeState.Playing);
        run.Frames(50);
        Assert.InRange(Avatar.WorldPosition.Y, start.Y - 0.2f, start.Y + 0.2f);
        // The avatar was taller than 3 before it died, which is too much for this room, so it must
        // have its normal height again.
        Assert.InRange(Avatar.RigidBody.Controller.Height, 1, 2);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Enlarged players stay large when they teleport. If the ceiling at the exit was too low, they were crushed, or arrived on the roof.
    /// </summary>
    [Fact]
    public void Teleport_PlayerIsEnlarged_ArrivesBelowLowCeiling()
    {
        var start = EnlargeOutside(height: 3, size: 12);
        // Unlike after a respawn, the avatar is still enlarged and taller than the room. It must
        // arrive on the floor all the same and lose no health in 300 frames.
        Avatar.Arrive(start, Quaternion.Identity);
        run.Frames(300);
        Assert.Equal((AvatarRuntimeState.Playing, 100f), (Avatar.CurrentState, Avatar.Health.Value));
        Assert.InRange(Avatar.WorldPosition.Y, start.Y - 0.2f, start.Y + 0.2f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Enlarges the avatar beside its start, which is below a roof.</summary>
    /// <returns>The position of the start.</returns>
    Vector3 EnlargeOutside(float height, float size)
    {
        run.RestartWith(() => CreateRoofed(height, size));
        run.Join();
        run.Until(static () => QBGameControllerBase.IsInitialized);
        var start = Avatar.WorldPosition;
        Begin();
        // A roof with a size of 12 reaches 6 to each side of the start, so at 12 the avatar has
        // open sky and room to grow.
        Avatar.SetTransform(start + new Vector3(0, 0, 12), Quaternion.Identity);
        Avatar.InteractableLocal.AddModifier(AvatarModifierPackageType.Enlarged, -1);
        // The effect needs some frames to enlarge the collider. Returning earlier would let the
        // tests run with an avatar of normal size.
        run.Until(static () => Avatar.RigidBody.Controller.Height > 3);
        return start;
    }

    /// <summary>
    /// Hides the avatar first, so that playing is a new start even if it was playing already. The
    /// place is chosen during the second call, and callers can compare the position without waiting
    /// for a frame.
    /// </summary>
    static void Begin()
    {
        Avatar.SetMode(AvatarRuntimeState.Hidden);
        Avatar.SetMode(AvatarRuntimeState.Playing);
    }

    /// <param name="size">The length of the edges of a cube that is above the spawn point.</param>
    static Server.World CreateRoofed(float height, float size)
    {
        var world = CreateWorld();
        var start = world.Objects.First(static part => part.StartingTeam is not null).Position;
        var roof = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, size);
        // The position is the centre of the cube, so half its size is added to put the underside
        // at the given height. With a height of 2 and a size of 5, the centre is at 4.5 and the
        // cube reaches from 2 to 7.
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, start + new Vector3(0, height + size / 2, 0), roof);
        return world;
    }

    /// <summary>A world with a single spawn point, with a wall to the right and lava to the left.</summary>
    static Server.World CreateWorld()
    {
        var world = SmallIsland.Create();
        // With the red spawn point gone, the blue one is the only start. The tests that search for
        // the first object with a starting team depend on that.
        world.Remove(world.Objects.First(thing => thing.WorldObjectType == WorldObjectType.SpawnPointRed));
        var place = world.Objects.First(thing => thing.WorldObjectType == WorldObjectType.SpawnPointBlue).Position;
        Put(2, new() { [default] = new(1), [new(0, 1, 0)] = new(1) });
        Put(-2, new() { [default] = new(Lava) });
        return world;

        // The sign of x selects the height of the model. The wall, two cubes high, stands level
        // with the spawn point and reaches from 0 to 2, while the lava is lower and ends 0.3 above
        // it.
        void Put(float x, Dictionary<IntVector, CubeCell> cubes) => world.CreateModel(WorldObjectType.CubeModel, world.Root.Id,
            place + new Vector3(x, x > 0 ? 0.5f : -0.2f, 0), world.CreatePrototype(cubes, 1));
    }
}
