/*
 * Checks in a running client when chests and crystals for game points can be taken and which of
 * their meshes show. Each test gets its own RunningGame, joins a player, puts objects into the
 * world before a restart or adds them while the game runs, and then lets frames pass until the
 * expected state is there. Play supplies a playing avatar to the tests in which crystals are
 * touched; the chest tests work on the object directly. Each test ends by checking that no errors
 * were collected.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Goals;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Goals;

public sealed class GamePointsTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void GamePointChest_Disabled_IsHiddenUntilNextRound()
    {
        run.Join();
        var chest = run.Add<QBGamePointChest>(RunningGame.FreeIds, WorldObjectType.GamePointChest, data: new() { ["respawnTime"] = 1 });
        var model = ((QBGamePointChestObject)chest.Component!).ModelController;

        chest.Disable();
        // A disabled chest shows neither mesh; after Reset the closed one is back and the open one
        // stays hidden.
        Assert.Equal((false, false, false), (chest.IsReachable, model.ClosedMesh.ActiveSelf, model.OpenMesh.ActiveSelf));
        chest.Reset();
        Assert.Equal((true, true, false), (chest.IsReachable, model.ClosedMesh.ActiveSelf, model.OpenMesh.ActiveSelf));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It used to stay open, full of crystals that nobody could take.</summary>
    [Fact]
    public void GamePointChest_PlayerOpensItAndLooksAway_Disappears()
    {
        run.Join();
        var parts = (QBGamePointChestObject)run.Add<QBGamePointChest>(RunningGame.FreeIds, WorldObjectType.GamePointChest).Component!;
        run.Frames(2);
        parts.VisualObject.ActiveSelf = true;
        parts.ModelController.Open(staysGray: false);
        run.Frames(2);
        // Hides the chest while it is open. The open mesh must still vanish, so that can't depend
        // on the visual being active.
        parts.VisualObject.ActiveSelf = false;
        run.Until(() => !parts.ModelController.OpenMesh.ActiveSelf, seconds: 5);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>They would give nothing until the next round.</summary>
    [Fact]
    public void Crystals_PlayerRejoins_AreStillTaken()
    {
        var place = new Vector3(0, 7, 12);
        int taken = 0, left = 0;
        run.RestartWith(() =>
        {
            var world = SmallIsland.Create();
            taken = world.Create(WorldObjectType.GamePoint, world.Root.Id, place).Id;
            // Ten units away, so the avatar takes the first crystal without touching this one.
            left = world.Create(WorldObjectType.GamePoint, world.Root.Id, place + 10 * Vector3.UnitX).Id;
            return world;
        });
        Play().SetTransform(place - Vector3.UnitY, Quaternion.Identity);
        run.Until(() => !Find(taken).IsReachable, seconds: 10);
        run.Settle();

        run.Join();
        run.Frames(50);
        Assert.Equal((false, true), (Find(taken).IsReachable, Find(left).IsReachable));
        Assert.Empty(run.TakeErrors());

        // Looks the crystal up by id on each call, so the check after rejoining doesn't use an
        // object kept from before.
        static QBGamePoints Find(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient<QBGamePoints>(id)!;
    }

    /// <summary>They used to stay gray until the next round, because the server already expected another avatar.</summary>
    [Fact]
    public void Crystals_TouchedWhileClassChanges_StayAvailable()
    {
        var avatar = Play();
        avatar.Suspend();
        Assert.True(Touch(1).IsReachable);
        avatar.UnSuspend();
        // The second crystal appears at the same spot relative to the avatar and is taken, which
        // shows that the first was really within reach.
        Assert.False(Touch(2).IsReachable);
        Assert.Empty(run.TakeErrors());

        QBGamePoint Touch(int id)
        {
            var crystal = run.Add<QBGamePoint>(RunningGame.FreeIds + id, WorldObjectType.GamePoint,
                position: avatar.WorldPosition + Vector3.UnitY);
            run.Frames(20);
            return crystal;
        }
    }

    QBAvatarLocal Play()
    {
        run.Join();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
        // The pattern also fails while the avatar is null, so the return below can rely on it.
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        return QBGameControllerBase.LocalPlayer.PlayAvatar!;
    }
}
