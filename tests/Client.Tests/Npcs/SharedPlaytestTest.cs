/*
 * Tests an oculus, an AdvancedGhost object, as builders meet it in edit mode and in playtests that
 * several players share. The constructor prepares a server whose world is the pitch-oculi arena
 * and remembers the id of one oculus. The tests join the game and look up the client's object by
 * that id. Some change its state on the client, others directly in the server's room.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.Npcs;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Npcs;

public sealed class SharedPlaytestTest : IDisposable
{
    /// <summary>
    /// Written by the world factory in the constructor, so it is valid only once the server has
    /// built its world.
    /// </summary>
    int oculusId;
    readonly RunningGame run;

    /// <summary>
    /// The game is created here and not in a field initializer, because its lambda writes an
    /// instance field, which initializers can't access.
    /// </summary>
    public SharedPlaytestTest() => run = new(options => options.SampleWorld = () =>
    {
        var world = TestArenas.All["pitch-oculi"]();
        var oculus = world.Objects.First(thing => thing.WorldObjectType == WorldObjectType.AdvancedGhost);
        (oculusId, oculus.Data!["Lives"]) = (oculus.Id, 1);
        return world;
    });

    public void Dispose() => run.Dispose();

    /// <summary>Builders who had placed it far from the center of the world didn't see it in playtests.</summary>
    [Fact]
    public void Oculus_MovedFarAwayByBuilder_IsActiveThere()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        var oculus = QBGameControllerBase.WOCM.GetWorldObjectClient<QBAdvancedGhost>(oculusId)!;
        var place = new Vector3(500, 30, 0);
        MainCameraManager.Instance.CancelTransitionCam();
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place - 10 * Vector3.UnitZ);
        // The camera is now far from the oculus, which must become inactive first. Without this
        // wait, the next one could succeed before the move has had any effect.
        run.Until(() => !oculus.Behavior.Object.ActiveSelf, seconds: 10);
        oculus.SyncPos = place;
        run.Until(() => oculus.Behavior.Object.ActiveSelf, seconds: 10);
    }

    /// <summary>Only its eye could be clicked. Clicks on the ring around it added cubes behind it.</summary>
    [Fact]
    public void Oculus_BuilderPointsAtItsCubes_IsHitWithoutBeingSolid()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        var oculus = QBGameControllerBase.WOCM.GetWorldObjectClient<QBAdvancedGhost>(oculusId)!;
        // Points straight down from 3 above the oculus and 1.5 to its side, so that it meets the
        // ring and not the eye.
        var ray = new Ray(oculus.WorldPosition + new Vector3(1.5f, 3, 0), -Vector3.UnitY);
        Assert.True(CollisionDetection.QBHit(ray, out var hit, 10, null, EditModeObjectPicker.DefaultMask));
        Assert.Equal(oculusId, new SelectionController().FindSelectable(hit));
        // The same ray with the mask of the character controller must find nothing, since players
        // may not bump into these cubes.
        Assert.False(CollisionDetection.QBHit(ray, out hit, 3, null, QbCharacterController.LayerMask));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>It was alive for builders who joined later, although nobody could defeat it anymore.</summary>
    [Fact]
    public void Oculus_DefeatedBeforeBuilderJoins_StaysDefeatedUntilNextPlaytest()
    {
        // Ann activates the play role before the oculus is defeated, so a playtest is already
        // running when the builder joins.
        using var ann = SimulatedClient.Join(run.Server, "Ann", QBGameMode.Edit);
        int play = ann.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        ann.Send(new SetActiveSpawnRole(play));
        ann.Await<SpawnRoleActivated>();
        run.Join("One", QBGameMode.Edit);
        Assert.True(run.AskRoom(room => new NpcHealth(room.World.Find(oculusId)!).Take(1000, room.Time)));
        // Joining again makes the client take the state from the server, as a builder does who
        // arrives after the defeat.
        run.Leave();

        run.Join("One", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.IsInitialized);
        var oculus = QBGameControllerBase.WOCM.GetWorldObjectClient<QBAdvancedGhost>(oculusId)!;
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        Play();
        Assert.True(oculus.Interactable!.IsDead);

        // The next playtest can only begin when nobody is left in this one, so Ann goes first and
        // the local player then leaves play mode.
        ann.Dispose();
        run.Until(() => QBGameControllerBase.Game.Players.Count == 1);
        // The button may not exist yet, in which case nothing is pressed and the loop tries again
        // after five frames.
        run.Until(() =>
        {
            Scenes.FindFirst<LeavePlayModeButton>()?.Execute();
            run.Frames(5);
            return !editor.IsInPlayInEditMode;
        });
        Play();
        Assert.False(oculus.Interactable.IsDead);
        Assert.Empty(run.TakeErrors());

        // Asks for play mode until the editor confirms it, then waits until the avatar is playing.
        // Only then is the health of the oculus worth checking.
        void Play()
        {
            run.Until(() =>
            {
                editor.EnterPlayMode();
                return editor.IsInPlayInEditMode;
            });
            run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        }
    }
}
