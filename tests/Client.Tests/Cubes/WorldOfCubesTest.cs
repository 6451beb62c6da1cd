/*
 * Runs the real client against a server with a small sample world, while simulated clients play
 * the other builders and players. The server's world comes from CreateWorld, which also stores the
 * ids of its objects in the fields that the tests use after joining. A test acts through the
 * client or sends messages as another player, lets run.Until process frames until the effect
 * shows, and compares cubes, visibility or positions. Joining a second time loads the world anew,
 * which shows whether the server recorded the same state that the client had computed.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Cube models in a joined world: destructible ground, and two small models that look alike.</summary>
public sealed class WorldOfCubesTest : IDisposable
{
    /// <summary>
    /// The material of the ground and of one model, which shows that the material alone doesn't
    /// make an object breakable.
    /// </summary>
    const byte Soft = 56;
    const float Depth = -450;

    readonly RunningGame run;
    /// <summary>
    /// These are 0 until CreateWorld has run.
    /// </summary>
    int first, second, group, grouped, soft, toggle;

    public WorldOfCubesTest() => run = new(options => options.SampleWorld = CreateWorld);

    /// <summary>
    /// Looked up at each use, because some tests join twice and must not keep an object of the
    /// earlier session.
    /// </summary>
    static QBCubeModelPrototypeTerrain Terrain => QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;

    static QBCubeModelFineGrainedTerrain FineTerrain => QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>()!;

    static RuntimeEventManager TerrainEvents => QBGameControllerBase.Game.World.RuntimeEventManager!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Ground_BrokenDuringRound_IsEqualForEverybodyAndRestored()
    {
        run.Join();
        // The client reports its empty hands when it joins. Later, that would take the item away again.
        run.Settle();
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => Terrain.ChunkInstances.Any(chunk => chunk.Value.Renderer.Enabled));
        // The intact ground, to compare with after the reset.
        var whole = CubesOf(Terrain);
        int self = QBGameControllerBase.LocalPlayer.WoId;
        // The items fit the events that follow: the CubeGun for single cubes, the Bazooka for
        // explosions.
        run.AskServer(world => SimulatedClient.Arm(world, self, AvatarItemType.CubeGun)
            && SimulatedClient.Arm(world, other.AvatarId, AvatarItemType.Bazooka));

        // Three hits together break a cube of the ground.
        var hit = new VoxelHit { WoId = Terrain.Id, CubePos = new(0, 0, 0), Point = new(0.5f, 2, 0.5f), Normal = Vector3.UnitY };
        Assert.True(TerrainEvents.SendRemoveOneFineGrainedCube(hit, 10));
        Assert.True(TerrainEvents.SendRemoveOneFineGrainedCube(hit, 10));
        Assert.Empty(CubesOf(FineTerrain));
        Assert.True(TerrainEvents.SendRemoveOneFineGrainedCube(hit, 10));
        // A ground cube is 4 units wide and a fine one 1 unit, so it breaks into 4 * 4 * 4 = 64
        // pieces, and the one that was hit is gone.
        Assert.Equal(63, CubesOf(FineTerrain).Count);
        // An object on the ground doesn't break, and neither does the ground below it.
        Assert.False(TerrainEvents.SendRemoveOneFineGrainedCube(new VoxelHit { WoId = soft, Point = new(5, 10, 5), Normal = Vector3.UnitY },
            1000));
        Assert.Equal(63, CubesOf(FineTerrain).Count);
        // Cubes from a tool aren't part of the ground.
        TerrainEvents.SendRuntimeEvent(new SingleCubeFineGrainedEvent(new(20, 6, 20), 5));
        // Without a material the event removes the cube that the previous one added.
        TerrainEvents.SendRuntimeEvent(new SingleCubeFineGrainedEvent(new(20, 6, 20)));
        // The three changes are the broken ground cube, the added cube and its removal. They have
        // to arrive before the next line replaces the CubeGun.
        run.Until(() => run.AskServer(world => world.Terrain.Count) == 3);
        run.AskServer(world => SimulatedClient.Arm(world, self, AvatarItemType.Bazooka));
        // An explosion reaches several chunks, but damages the ground only once.
        Explode(new(62, 2, 3));
        // And one from the other player.
        var event2 = new ExplosionEvent(RuntimeEventType.Bazooka, new(-12, 2, 0), Vector3.UnitY);
        other.Send(new ChangeTerrain(event2.Data));
        // The explosion at x -12 hits the cell -12 / 4 = -3.
        run.Until(() => Terrain.RemovedCubesContainsKey(new(-3, 0, 0)));

        // The ground changed five times, but the other player waits for the four changes that it
        // didn't send itself.
        other.Until(() => other.Received<TerrainChanged>().Count() == 4);
        // The first byte of a change is its event type. Removing a cube from a tool has a type of
        // its own, different from breaking the ground.
        Assert.Equal([RuntimeEventType.FineGrainedSingleCubeRemove, RuntimeEventType.FineGrainedSingleCubeAdd,
            RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube, RuntimeEventType.Bazooka],
            other.Received<TerrainChanged>().Select(data => (RuntimeEventType)data.Change[0]));

        // Players who join later see the same ruins.
        var (ruins, pieces) = (CubesOf(Terrain), CubesOf(FineTerrain));
        run.Join();
        Assert.Equal(ruins, CubesOf(Terrain));
        Assert.Equal(pieces, CubesOf(FineTerrain));
        Assert.True(Terrain.RequiresResetToEdit && FineTerrain.RequiresResetToEdit);

        TerrainEvents.ResetTerrain();
        Assert.Equal(whole, CubesOf(Terrain));
        Assert.False(Terrain.RequiresResetToEdit || FineTerrain.RequiresResetToEdit);
        // Errors may also appear in the frames after the reset, so some pass before the check.
        run.Frames(5);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The server receives the explosion after the request to restore the ground, and the client then restores it.</summary>
    [Fact]
    public void Ground_BrokenWhileOtherBuilderRestoresIt_IsEqualForEverybody()
    {
        run.Join("One", QBGameMode.Edit);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        Explode(new(-12, 2, 0));
        other.Send(new ResetTerrain());
        // The other client settles first, so its request reaches the server while the explosion
        // still waits in this client.
        other.Settle();
        run.Settle();
        run.Frames(2);
        // What this client computed from the messages in their order. After joining again, the
        // same cubes must come from the server.
        var (ruins, pieces) = (CubesOf(Terrain), CubesOf(FineTerrain));
        run.Join("One", QBGameMode.Edit);
        Assert.Equal(ruins, CubesOf(Terrain));
        Assert.Equal(pieces, CubesOf(FineTerrain));
    }

    /// <summary>Every client computes the crater itself, and players who join later always see it.</summary>
    [Fact]
    public void Explosives_BetweenHundredsOfModels_BreakGround()
    {
        run.Join();
        var center = new Vector3(-12, 2, 0);
        // The models below share this one prototype.
        int model = QBGameControllerBase.WOCM.GetWorldObjectClient<QBCubeModelInstance>(soft)!.Pid;
        // Places two layers of 10 * 10 models above the crater, with x and z from -5 to 4 around
        // its center. They crowd the radius of 10, and the ground must still be found among them.
        for (int i = 0; i < 200; i++)
            run.Add<QBCubeModelInstance>(RunningGame.FreeIds + i, WorldObjectType.CubeModel,
                position: center + new Vector3(i % 10 - 5, 2 + i / 100, i / 10 % 10 - 5), data: new() { [QBPrototype.IdKey] = model });
        run.Frames(2);
        SharedWorldObjectGameplayFunctions.Explosion.ApplyProximityDamage(center, damageValue: 0, damageRadius: 10,
            shockwaveAcceleration: 0, local: true, new(RuntimeEventType.Bazooka, center), new HashSet<int>());
        Assert.True(Terrain.RequiresResetToEdit);

        // Players can also build far above the ground.
        var added = new IntVector(20, 60, 20);
        // The cube is of the same material as the ground, so that the explosion can break it.
        TerrainEvents.SendRuntimeEvent(new SingleCubeFineGrainedEvent(added, Soft));
        center = CubeMathFunctions.FineGrainedLocalPosToWorldPos(added);
        SharedWorldObjectGameplayFunctions.Explosion.ApplyProximityDamage(center, damageValue: 0, damageRadius: 10,
            shockwaveAcceleration: 0, local: true, new(RuntimeEventType.Bazooka, center), new HashSet<int>());
        Assert.False(FineTerrain.ContainsCube(added));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Playtester_OtherBuilderRestoresGround_IsLiftedOutOfIt(bool isDriving)
    {
        run.Join("One", QBGameMode.Edit);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        run.Until(() =>
        {
            // Repeated until it works, since the editor may not be ready for play mode at the
            // first attempt.
            editor.EnterPlayMode();
            return editor.IsInPlayInEditMode;
        });
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        run.Until(() => avatar.CurrentState == AvatarRuntimeState.Playing);
        // The surface is at y 2, because the top ground cubes have their center at 0 and are 4
        // units wide. The avatar starts just above it.
        avatar.SetTransform(new(-12, 2.1f, 0), Quaternion.Identity);
        var ball = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBHamsterWheel>()!;
        if (isDriving)
        {
            QBGameControllerBase.Game.PlayerVehicles.AttachWorldObjectToSeat(ball.Id, avatar.Id, ball.Seats.DriverSeat!);
            run.Until(() => avatar.IsSeated);
        }
        Explode(new(-12, 2, 0));
        // Below 0, the player is more than 2 units under the old surface, so the restored cubes
        // would enclose him. On foot he also has to have landed, while a driver stays seated.
        run.Until(() => avatar.WorldPosition.Y < 0 && (isDriving || avatar.IsOnFoot));
        other.Send(new ResetTerrain());
        run.Until(() => !Terrain.RequiresResetToEdit);
        // Back at the surface at y 2. The driver may be higher because he sits in the ball.
        Assert.InRange(avatar.WorldPosition.Y, 1.8f, isDriving ? 4 : 2.2f);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void BuildersEdits_InRuins_SurviveRestoringTheGround()
    {
        run.Join("One", QBGameMode.Edit);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        // Taken before the explosion, so that the cells it empties can be found afterwards.
        var cells = CubesOf(Terrain).Keys;
        // The ground breaks while a cube is being dragged.
        var dragged = new IntVector(-3, 0, 0);
        var corners = CubeBase.IdentityByteCorners;
        corners[0] = corners[7];
        // No CornersChangedDone follows, so the drag is still open when the explosion removes the
        // cube.
        Terrain.CornersChanged(dragged, new Cube(corners, Cube.CreateMaterialArray(56)));
        other.Send(new ChangeTerrain(new ExplosionEvent(RuntimeEventType.Bazooka, new(-12, 2, 0), Vector3.UnitY).Data));
        run.Until(() => Terrain.RemovedCubesContainsKey(dragged));

        // The dragged cell is left out because its unfinished edit is a case of its own. The next
        // steps need at least three lost cells.
        IntVector[] lost = [.. cells.Where(cell => cell != dragged && !Terrain.ContainsCube(cell))];
        // The other builder deletes a cube that the explosion has already removed here, and puts a
        // new one into another gap. The reset must bring back neither the first nor the old cube
        // of the second.
        other.Send(new UpdatePrototype(Terrain.Pid,
            [.. new CubeDelta(CubeAction.Deleted, lost[0]).ToBytes(), .. new CubeDelta(CubeAction.Added, lost[1], new(5)).ToBytes()]));
        run.Until(() => Terrain.ContainsCube(lost[1]));
        Terrain.AddCube(lost[2], new Cube(new CubeCell(6)));
        Terrain.HandleDelta();
        // Read here on the client, because the function below works with the server's world.
        int terrain = Terrain.Pid;
        // The own edit must have reached the server before the reset, or the comparison below
        // would miss it.
        run.Until(() => run.AskServer(world => world.Prototypes[terrain][lost[2]]) == new CubeCell(6));
        TerrainEvents.ResetTerrain();

        // Compares all former cells, including the deleted one, which has to be empty on both
        // sides.
        Assert.Equal(run.AskServer(world => cells.ToDictionary(cell => cell, cell => world.Prototypes[terrain][cell])),
            cells.ToDictionary(cell => cell, cell => Terrain[cell]));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void CubeEdit_MeshIsReady_NotifiesBuilder()
    {
        run.Join("One", QBGameMode.Edit);
        var model = QBGameControllerBase.WOCM.GetWorldObjectClient<QBCubeModelInstance>(first)!;
        var twin = QBGameControllerBase.WOCM.GetWorldObjectClient<QBCubeModelInstance>(second)!;
        var heard = new List<string>();
        model.Changed += change => heard.Add(change.ToString());
        model.ChunksChanged += _ => heard.Add("meshed");

        // The second cube in the same cell replaces the first before a frame has passed, so the
        // builder hears of one addition.
        model.AddCube(new(1, 0, 0), new Cube(new CubeCell(5)));
        model.AddCube(new(1, 0, 0), new Cube(new CubeCell(6)));
        model.ReplaceCube(new(9, 9, 9), 4);
        model.RemoveCube(new(0, 0, 0));
        Assert.Empty(heard);
        // The edit gave the model a prototype of its own, which has the id -1 until the server
        // answers.
        Assert.Equal(-1, model.Pid);
        run.Frames(1);

        Assert.Equal([$"Added {new IntVector(1, 0, 0)}", $"FaceChanged {new IntVector(9, 9, 9)}", $"Deleted {new IntVector(0, 0, 0)}",
            "meshed"], heard);
        // One cube is left: the one at 0 was removed, and changing the material of the empty cell
        // (9, 9, 9) created nothing.
        Assert.Equal(new Bounds(new(1, 0, 0), Vector3.One), model.GetBounds());
        // The twin started with the same prototype and must not see the edit.
        Assert.Equal([new IntVector(0, 0, 0)], CubesOf(twin).Keys);
        model.HandleDelta();
        run.Until(() => model.Pid != -1);
        // The id arrives before the edits have left. They have to be on the server when the other
        // builder joins.
        run.Settle();

        // Changes by another builder become visible, but don't count as own edits.
        heard.Clear();
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        Assert.Equal([new IntVector(1, 0, 0)], other.World.Prototypes[model.Pid].Cubes.Keys);
        other.Send(new UpdatePrototype(model.Pid, new CubeDelta(CubeAction.Added, new(2, 0, 0), new CubeCell(7)).ToBytes()));
        run.Until(() => heard.Count > 0);
        // A list with "Added" in it would mean that the remote cube was taken for an own edit.
        Assert.Equal(["meshed"], heard);
        Assert.Equal(new CubeCell(7), model[new(2, 0, 0)]);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void HiddenModel_OtherBuilderEditsIt_StaysHidden()
    {
        run.Join("One", QBGameMode.Edit);
        var model = QBGameControllerBase.WOCM.GetWorldObjectClient<QBCubeModelInstance>(second)!;
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        other.Send(new AddObjectLink(toggle, second));
        // This builder playtests the world while the other one continues building.
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        run.Until(() =>
        {
            // The other client handles its connection when Service is called, so this keeps it
            // going during the wait.
            other.Peer.Service();
            editor.EnterPlayMode();
            return editor.IsInPlayInEditMode;
        });
        // In play mode the linked toggle hides the model.
        run.Until(() => model.ChunkInstances.All(chunk => !chunk.Value.SceneObject.ActiveSelf));

        int shared = model.Pid;
        // The model needs its own prototype, since an update of the shared one would change the
        // other small models too.
        other.Send(new RequestWoUniquePrototype(null, second));
        run.Until(() => model.Pid != shared);
        // Cell 30 lies outside the first chunk, so a new chunk appears while the model is hidden,
        // and it must start hidden as well.
        other.Send(new UpdatePrototype(model.Pid, new CubeDelta(CubeAction.Added, new(30, 0, 0), new(7)).ToBytes()));
        run.Until(() => model.ChunkInstances.Count == 2);
        Assert.All(model.ChunkInstances, chunk => Assert.False(chunk.Value.SceneObject.ActiveSelf));

        // Without its link to the toggle, the model becomes visible again with both chunks.
        other.Send(new RemoveObjectLink(model.ObjectLinkRefs[0].Id));
        run.Until(() => model.ChunkInstances.All(chunk => chunk.Value.SceneObject.ActiveSelf));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void ModelInGroup_GroupMovesOrDissolves_IsCulledCorrectly()
    {
        run.Join("One", QBGameMode.Edit);
        var registry = QBGameControllerBase.WOCM;
        var (outer, member) = (registry.GetWorldObjectClient<QBGroup>(group)!,
            registry.GetWorldObjectClient<QBCubeModelInstance>(grouped)!);
        registry.CloneWorldObjectTree(outer, localOwner: false, setAsPreviewItem: false, cloneToRootGroup: true);
        QBGroup? copy = null;
        // The copy comes from the server later. It is the group directly under the root that isn't
        // the original.
        run.Until(() =>
            (copy = (QBGroup?)registry.RootGroup.Children.Find(other => other != outer && other.WorldObjectType == WorldObjectType.Group))
                is not null);
        ComesAndGoes(outer, member);
        // The model is two levels below the copied group, as in the original, so culling must
        // follow a turn of its grandparent.
        ComesAndGoes(copy!, (QBCubeModelInstance)((QBGroup)copy!.Children[0]).Children[0]);

        // Moves the model out of its groups, directly under the root. From now on its own position
        // decides.
        registry.OnTransferWorldObjectsToGroupEvent(registry.RootGroup.Id, [member.Id]);
        foreach (float ahead in (float[])[6, -6, 6])
        {
            run.Until(() =>
            {
                var eye = QBGameControllerBase.MainCameraManager.Transform;
                member.WorldPosition = eye.Position + eye.Forward * ahead;
                // The comparison with 0 comes first: the renderer has to be on in front of the
                // camera and off behind it.
                return member.ChunkInstances.All(chunk => chunk.Value.Renderer.Enabled == ahead > 0);
            });
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Rotates the parent of the model, so that the model is in front of the player or behind.</summary>
    void ComesAndGoes(QBWorldObjectClient turned, QBCubeModelInstance model)
    {
        // The model is 6 units ahead of its group, which is placed at the camera, so a turn of 180
        // degrees moves it from the front to the back. The last 0 checks that it comes back.
        foreach (float turn in (float[])[0, 180, 0])
        {
            run.Until(() =>
            {
                var eye = QBGameControllerBase.MainCameraManager.Transform;
                turned.WorldPosition = eye.Position;
                turned.WorldRotation = eye.Rotation * Rotations.FromAngles(0, turn, 0);
                return model.ChunkInstances.All(chunk => chunk.Value.Renderer.Enabled == (turn == 0));
            });
        }
    }

    [Fact]
    public void MaterialAtlas_ServerVersionLoaded_ReplacesSmallOne()
    {
        run.Join();
        var cubes = QBGameControllerBase.MaterialLoader!.CubeModelMaterial;
        int width = cubes.MainTexture!.Width;
        // Reads the texture again at each attempt, because loading replaces it. The server's
        // version is twice as wide.
        run.Until(() => cubes.MainTexture!.Width == 2 * width);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void FallingPlayer_DeepBuilding_LandsOnIt()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        avatar.SetTransform(new(40, Depth + 5, 0), Quaternion.Identity);
        // The avatar may still count as standing from before the move, so a few frames pass before
        // the test waits for the landing.
        run.Frames(5);
        run.Until(() => avatar.IsOnFoot);
        Assert.Equal(AvatarRuntimeState.Playing, avatar.CurrentState);

        // There is no ground beside it.
        avatar.SetTransform(new(80, Depth, 0), Quaternion.Identity);
        run.Until(() => avatar.CurrentState != AvatarRuntimeState.Playing);
        // The fall ends 200 to 250 units below the building, between -700 and -650, not at a fixed
        // height under the ground.
        Assert.InRange(avatar.WorldPosition.Y, Depth - 250, Depth - 200);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// An explosion by this player. Cell n of the ground reaches from 4n - 2 to 4n + 2, so one at x
    /// 62 is between cells 15 and 16, where two chunks meet.
    /// </summary>
    static void Explode(Vector3 place) => SharedWorldObjectGameplayFunctions.Explosion.ApplyProximityDamage(place, 100, 3, 20, local: false,
        new(RuntimeEventType.Bazooka, place, Vector3.UnitY), new HashSet<int>());

    static Dictionary<IntVector, CubeCell> CubesOf(QBCubeModelBase model) => AllCubes.Of(model.PrototypeCubeModel);

    /// <summary>
    /// Builds the world that the server offers and stores the ids for the tests. Places and sizes
    /// belong together, so moving the ground also changes the cells and heights that the tests
    /// expect.
    /// </summary>
    Server.World CreateWorld()
    {
        var world = new Server.World();
        var ground = new Dictionary<IntVector, CubeCell>();
        // The ground has 40 * 4 * 13 = 2080 cubes. At a size of 4, its surface is at y 2 and its
        // bottom at -14.
        for (int x = -20; x < 20; x++)
            for (int y = -3; y <= 0; y++)
                for (int z = -6; z <= 6; z++)
                    ground.Add(new(x, y, z), new(Soft));
        world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, world.Root.Id, Vector3.Zero, world.CreatePrototype(ground, 4));
        // The offset of -1.5 puts the fine cells 0 to 3 at -1.5 to 1.5, so they fill the ground
        // cube at the origin, which reaches from -2 to 2.
        world.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, world.Root.Id, new(-1.5f), world.CreatePrototype([], 1f));
        world.Create(WorldObjectType.SpawnPointBlue, world.Root.Id, new(0, 4, 0));
        // The ball stands above cell (-3, 0, 0), where the explosions of several tests happen.
        world.Create(WorldObjectType.HamsterWheel, world.Root.Id, new(-12, 3, 0));
        // Four models use this prototype, so the first edit of one has to separate it from the
        // others.
        var small = world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 1);
        first = world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(5, 10, 5), small).Id;
        second = world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(9, 10, 5), small).Id;
        soft = world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(5, 10, 9),
            world.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(Soft) }, 1)).Id;
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, new(40, Depth, 0), small);
        toggle = world.Create(WorldObjectType.ModelToggle, world.Root.Id, new(9, 12, 5)).Id;
        // The lever is linked to the toggle, but no model is yet. A test adds that link itself.
        world.AddLink(world.Create(WorldObjectType.UseLever, world.Root.Id, new(8, 12, 5)).Id, toggle);
        group = world.Create(WorldObjectType.Group, world.Root.Id, new(0, 10, 20)).Id;
        // The model is in a group inside a group, 6 units ahead along z. ComesAndGoes relies on
        // this distance.
        grouped = world.CreateModel(WorldObjectType.CubeModel, world.Create(WorldObjectType.Group, group, default).Id,
            new(0, 0, 6), small).Id;
        return world;
    }
}
