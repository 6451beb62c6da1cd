/*
 * Checks for whom a star counts as taken when playtests, teams and players change. The shared
 * world has one star at place and another ten units along X, and tests pick the first up by
 * putting the avatar one unit below it. One test replaces that world to control the order in which
 * its objects are created, and uses simulated clients to take a star before the player joins.
 * Results are read from the team score or from the state of the star's effects, once the client
 * and the room have caught up.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Goals;

public sealed class StarTest : IDisposable
{
    static readonly Vector3 place = new(0, 7, 12);

    readonly RunningGame run = new(static options => options.SampleWorld = static () =>
    {
        // There are two teams.
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.CollectibleItem, world.Root.Id, place);
        world.Create(WorldObjectType.CollectibleItem, world.Root.Id, place + 10 * Vector3.UnitX);
        return world;
    });

    public void Dispose() => run.Dispose();

    /// <summary>In worlds with teams, it stayed gray.</summary>
    [Fact]
    public void Star_NextPlaytest_CanBeTakenAgain()
    {
        run.Join(mode: QBGameMode.Edit);
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        // The second round is the real check: the score must fall back to 0 and the same star must
        // raise it to 1 again.
        for (int playtest = 1; playtest <= 2; playtest++)
        {
            run.Until(() =>
            {
                // Asked again on each poll until the editor reports that the playtest runs.
                editor.EnterPlayMode();
                return editor.IsInPlayInEditMode;
            });
            run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
            // Has to come before the avatar moves. Otherwise a score of 1 left from the previous
            // round would satisfy the wait below without any star being taken.
            run.Until(() => WinningConditionControl.GetScore(GameStatCounterType.Collectible) == 0);
            QBGameControllerBase.LocalPlayer.PlayAvatar!.SetTransform(place - Vector3.UnitY, Quaternion.Identity);
            run.Until(() => WinningConditionControl.GetScore(GameStatCounterType.Collectible) == 1, seconds: 10);
            run.Until(() =>
            {
                // The button may not exist yet on a given poll, so a missing one is skipped and
                // the next poll tries again.
                Scenes.FindFirst<LeavePlayModeButton>()?.Execute();
                run.Frames(5);
                return !editor.IsInPlayInEditMode;
            });
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players ran to stars that their team already had. It depended on what the builder had placed first.</summary>
    [Fact]
    public void Star_TakenByTeamBeforePlayerJoins_IsGray()
    {
        int taken = 0, left = 0;
        run.RestartWith(() =>
        {
            var world = SmallIsland.Create();
            taken = world.Create(WorldObjectType.CollectibleItem, world.Root.Id, place).Id;
            left = world.Create(WorldObjectType.CollectibleItem, world.Root.Id, place + 10 * Vector3.UnitX).Id;
            // Creates each starting place anew after the stars, so the teams' places come later in
            // the world than the stars do. The array is needed because the loop adds and removes
            // objects while it goes through them.
            foreach (var start in world.Objects.Where(static thing => thing.StartingTeam is not null).ToArray())
            {
                world.Create(start.WorldObjectType, world.Root.Id, start.Position);
                world.Remove(start);
            }
            return world;
        });
        using var finder = SimulatedClient.Join(run.Server, "Two");
        using var opponent = SimulatedClient.Join(run.Server, "Three");
        finder.Stand(place);
        finder.Send(new EnterTriggerBox([taken, finder.AvatarId]));
        // The pickup has to be through before the player joins, as the test is about what a
        // newcomer is told.
        finder.Settle();

        run.Join();
        run.Frames(10);
        // The star states below only mean something if the player has landed in this team, so that
        // is checked first.
        Assert.Equal(QBTeam.Blue, QBGameControllerBase.LocalPlayer.Team);
        Assert.Equal((CollectibleClientState.Invisible, CollectibleClientState.Visible), (StateOf(taken), StateOf(left)));
        Assert.Empty(run.TakeErrors());

        static CollectibleClientState StateOf(int star) =>
            ((QBCollectibleObject)QBGameControllerBase.WOCM.GetWorldObjectClient(star)!.Component!).Effects.State;
    }

    /// <summary>It stayed gray for this player, who could then never find all stars.</summary>
    [Fact]
    public void Star_TakenJustBeforeTeamChange_IsAvailableToNewTeam()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (game, player) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        var (former, next) = (player.Team, game.TeamManager.GetTeamList().Find(team => team != player.Team));
        // The exact position picks the star at place and not the one ten units away.
        var star = ((QBCollectibleObject)QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CollectibleItem)
            .First(static star => star.WorldPosition == place).Component!).Effects;
        // While the room is paused, the star stays in PickingUp, so the team change happens
        // between the touch and its answer. Leaving the block lets the room go on.
        using (run.PauseRoom())
        {
            player.PlayAvatar!.SetTransform(place - Vector3.UnitY, Quaternion.Identity);
            run.Until(() => star.State == CollectibleClientState.PickingUp, seconds: 10);
            TeamMenu.Join(player, next);
            // Takes the avatar away from the star, so that it doesn't pick it up a second time for
            // the new team.
            player.PlayAvatar!.SetTransform(place + 20 * Vector3.UnitY, Quaternion.Identity);
        }
        run.Settle();
        Assert.Equal((next, CollectibleClientState.Visible), (player.Team, star.State));
        TeamMenu.Join(player, former);
        run.Settle();
        // Back in the former team the star is gone, so the pickup did count, but for the team that
        // made it.
        Assert.Equal(CollectibleClientState.Invisible, star.State);
        Assert.Empty(run.TakeErrors());
    }
}
