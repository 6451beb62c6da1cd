/*
 * Plays the client in a RunningGame and checks the menus, notifications, run results and posters
 * around a round. A typical test joins a world, waits for IsInitialized, lets some frames pass and
 * calls Play, which presses Return until the lobby is left. It then moves the avatar or feeds
 * scores and round states directly into the game's managers, and reads the screens from the scene.
 * The game, the input and the scenes are reached through static members, so each test needs a
 * fresh run and must dispose of it. Where a test ends with run.TakeErrors, an error reported on
 * the way fails it too.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.GameModes;

/// <summary>The screens that lead into a game and show its score.</summary>
public sealed class RoundScreensTest : IDisposable
{
    /// <summary>
    /// The default world, used when a test joins without naming one. Tests that need special
    /// objects replace it with RestartWith before they join. The test framework creates a new
    /// instance of the class, and so a new game, for each test case.
    /// </summary>
    readonly RunningGame run = new(static options => options.SampleWorld = TestArenas.All["pitch-kills"]);

    /// <summary>
    /// Input is static, so a key or text left over from one test would otherwise reach the next
    /// one.
    /// </summary>
    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    /// <summary>
    /// In the crowded case, the own team has 2 players and the other none, so Return moves the
    /// player to the other team. Otherwise it is 1 to 1, and the player stays. The player joins the
    /// own team without any selection before the first menu opens.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ReturnKey_PressedInMenus_LeadsIntoPlay(bool isCrowded)
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        var stack = Scenes.FindFirst<UIStack>()!;
        // There is one other player, in the same team or in the other one. Return selects the smaller team.
        var (players, own) = (QBGameControllerBase.Game.QBPlayerContainer, QBGameControllerBase.LocalPlayer.Team);
        players.Add(new QBPlayer(100, 100, "", BuildTarget.StandAlone, new() { UserName = "Other" }, isReady: true));
        players.UpdateTeam(100, isCrowded ? own : own == QBTeam.Blue ? QBTeam.Red : QBTeam.Blue);
        Press(Key.Return);
        Assert.Equal("TeamMenu", stack.Names.Last());
        // A third player joins and leaves while the menu is open.
        players.Add(new QBPlayer(101, 101, "", BuildTarget.StandAlone, new() { UserName = "Third" }, isReady: true));
        players.UpdateTeam(101, own);
        // The open menu must follow the third player: 0 and 2 become 0 and 3, or 1 and 1 become 1
        // and 2. After the player has left, the former numbers return.
        Assert.Equal(isCrowded ? ["0", "3"] : ["1", "2"], CountsInMenu());
        players.Remove(101);
        Assert.Equal(isCrowded ? ["0", "2"] : ["1", "1"], CountsInMenu());
        Press(Key.Return);
        Assert.Equal("Briefing", stack.Names.Last());
        Press(Key.Return);
        Assert.Equal("SpawnRoleMenu", stack.Names.Last());
        Press(Key.Return);
        Assert.Equal(isCrowded, QBGameControllerBase.LocalPlayer.Team != own);
        // In play, two entries remain on the stack, and the lobby is closed.
        Assert.Equal((2, false), (stack.Names.Count(), QBGameControllerBase.PlayModeUI!.InLobbyState));
        Assert.Empty(run.TakeErrors());

        // Sorts the texts, because the position of the own team among the buttons depends on which
        // team the player got. Sorting as text is enough for single digits.
        static string[] CountsInMenu() =>
            [.. Scenes.FindFirst<TeamMenu>()!.Object.GetAllBelow<TeamSelectButton>().Select(static team => team.PlayerCount.Value).Order()];
    }

    [Fact]
    public void Briefing_ScoreChanges_IsUpdated()
    {
        run.Join(world: "hunt");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        // Pressed only once, so that the player is still in the menus when the score changes.
        Press(Key.Return);
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        int limit = game.WinningConditionManager.GetSingletonWinnerConditionByType<AllCollectiblesCollected>()!.Limit;
        var standing = Scenes.FindFirst<CollectiblesWinningCondition>()!;
        Assert.Equal($"0/{limit}", standing.Progress.Value);
        // Without IsIncrement, the value 3 replaces the count instead of being added to it. The
        // tests below use the same form to set a score directly, without playing for it.
        game.GameStatCounterManager.Apply(
            new(me.ActorNr, me.Team, GameStatCounterType.Collectible, 3, -1, CountsForTeam: true, IsIncrement: false));
        Assert.Equal($"3/{limit}", standing.Progress.Value);
        Assert.Equal(3f / limit, standing.ProgressBar.Progress);
        var timer = Scenes.FindFirst<RoundTimer>()!;
        // The timer has to stand directly behind the progress of the main goal.
        Assert.Equal(standing.Object.SiblingIndex + 1, timer.Object.SiblingIndex);
        Assert.Matches(@"^\d\d:\d\d$", timer.TimeLeftText.Value);
        // Announces the end of the round by hand. The progress must start from zero again,
        // although no new round has begun yet.
        game.OnWinningConditionFulfilled.All!.Invoke(null);
        Assert.Equal($"0/{limit}", standing.Progress.Value);
        // Players who join between two rounds see how long the next one takes.
        game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds - 4000, 15_000,
            fromSnapshot: false);
        run.Frames(1);
        // Four of the 15 seconds between the rounds have passed, yet the timer shows neither 15
        // nor 11 seconds. It shows the full length of the next round with a full bar.
        Assert.Equal(("10:00", 1), (timer.TimeLeftText.Value, timer.ProgressBar.Progress));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RunCountdown_PlayerHasBestTime_ShowsIt()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        var me = QBGameControllerBase.LocalPlayer;
        // The best time must exist before the countdown opens. 62,500 milliseconds are 1 minute, 2
        // seconds and 50 hundredths, shown as 01:02:50.
        QBGameControllerBase.Game.GameStatCounterManager.Apply(
            new(me.ActorNr, me.Team, GameStatCounterType.TimeAttackFlag, 62_500, -1, CountsForTeam: false, IsIncrement: false));
        Play();
        run.Until(() => Scenes.FindFirst<RunStandings>() is not null, seconds: 10);
        run.Frames(2);
        Assert.Equal("01:02:50", Scenes.FindFirst<RunStandings>()!.OwnTime.Value);
        // IsInFlagDebriefing covers the countdown before a run as well as the result after it.
        // Once it is false, the run has begun, and the standings must be gone.
        run.Until(() => Scenes.FindFirst<RunStandings>() is null && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The next run used to begin at the flag, and small objects near the start were invisible.</summary>
    [Fact]
    public void RunResult_PlayerDies_NextRunBeginsAtStart()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (avatar, control) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.FlagDebriefingControl);
        // Waits for the end of the first countdown, so that the position read next is the one at
        // which a run begins.
        run.Until(() => avatar.IsInMode(SpawnRoleModeType.Playing) && !control.IsInFlagDebriefing);
        // Keeps the start position after the avatar has moved away. The object serves again below,
        // as the thing whose visibility is checked.
        var start = SceneObject.Create("Start");
        start.Transform.Position = avatar.WorldPosition;
        var flag = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeAttackFlag).First().WorldPosition;
        // Places the avatar just above the flag. If the next run began where the last one ended,
        // the distance to the start would give it away.
        avatar.SetTransform(flag + Vector3.UnitY, Quaternion.Identity);
        // Shows the result of a run of one second without running it. The number is the time of
        // the run in milliseconds.
        control.StartFlagDebriefing(1000);
        // The player may die only once a respawn is possible, because the button is used directly
        // after the death.
        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn);
        avatar.Health.Value = 0;
        Scenes.FindFirst<TimeAttackFlagResult>()!.PlayButton.ConfirmPlay();
        run.Until(() => !control.IsInFlagDebriefing);
        Assert.InRange(Vector3.Distance(start.Transform.Position, avatar.WorldPosition), 0, 4);
        // Registers a sphere at the start with the culling. After two frames, its distance must be
        // 0 or 1, which shows that the culling measures from where the avatar is now and not from
        // the flag.
        var sphere = new CullingSubscriberDynamic(1, CullingApiWrapper.DynamicObjectsDistanceBand, start);
        run.Frames(2);
        Assert.InRange(CullingApiWrapper.GetDistance(sphere.CullingIndex), 0, 1);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The avatar stayed dead below the world during the countdown, and then died once more.</summary>
    [Fact]
    public void RunResult_AvatarHasFallen_WaitsAtStartForNextRun()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (control, avatar) = (QBGameControllerBase.FlagDebriefingControl, QBGameControllerBase.LocalPlayer.PlayAvatar!);
        // The result must follow a run that has really begun, so both the countdown and the
        // spawning have to be over.
        run.Until(() => !control.IsInFlagDebriefing && avatar.CurrentState == AvatarRuntimeState.Playing);
        control.StartFlagDebriefing(5000);
        // Far below the island, so the avatar dies while the result is shown.
        avatar.SetTransform(new(0, -1000, 0), Quaternion.Identity);
        run.Until(() => avatar.IsInMode(SpawnRoleModeType.Dead));
        // Presses Space again and again, because the result may not close while the dead player
        // still has to wait. Each Press includes its own delay, so the loop doesn't flood the
        // input.
        run.Until(() =>
        {
            Press(Key.Space);
            return Scenes.FindFirst<TimeAttackFlagResult>() is null;
        });
        // The avatar must be alive again and wait for the countdown, at a height on the island and
        // not at -1000.
        Assert.Equal(AvatarRuntimeState.TimeAttackFlagDebriefing, avatar.CurrentState);
        Assert.InRange(avatar.WorldPosition.Y, 0, 100);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The key for the chat did nothing here, and the Return key after the message began the next run.</summary>
    [Fact]
    public void RunResult_PlayerWrites_StaysUntilNextRunIsWanted()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var control = QBGameControllerBase.FlagDebriefingControl;
        run.Until(() => !control.IsInFlagDebriefing);
        control.StartFlagDebriefing(46_000);
        // Gives the result time to open before the first key is pressed.
        run.Frames(60);
        // Opens the chat. Until the message is sent, keys belong to it: Space must not start the
        // next run, and Return must only send the text.
        Press(Key.T);
        Input.FeedText("Beat that");
        Press(Key.Space);
        Press(Key.Return);
        // The text must arrive unchanged. Space was fed as a key and not as text, so it adds
        // nothing to the message.
        run.Until(() => QBGameControllerBase.ChatLog.Lines.LastOrDefault()?.Text == "Beat that", seconds: 5);
        Assert.NotNull(Scenes.FindFirst<TimeAttackFlagResult>());
        // The chat is closed now, so the same key has its usual meaning again and ends the result.
        Press(Key.Space);
        // The avatar walks around meanwhile. If it has fallen off the island, the player has to wait, and the button remembers the press.
        if (QBGameControllerBase.LocalPlayer.RespawnTime > Time.Now)
        {
            // The press has been accepted although the button can't be used yet. The result must
            // close by itself soon after the respawn time, without a second press.
            Assert.False(Scenes.FindFirst<TimeAttackFlagResult>()!.PlayButton.Button!.Interactable);
            run.Until(() => QBGameControllerBase.LocalPlayer.RespawnTime <= Time.Now);
            run.Frames(2);
        }
        Assert.Null(Scenes.FindFirst<TimeAttackFlagResult>());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players who finished right behind another one were told that theirs was the best time, too.</summary>
    [Theory]
    [InlineData(49_900, "Your Best Time")]
    [InlineData(50_100, "Best Time!")]
    public void RunResult_OtherPlayerFinishesAtTheSameTime_SaysWhoWasFaster(int otherTime, string expected)
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me, control) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer, QBGameControllerBase.FlagDebriefingControl);
        run.Until(() => !control.IsInFlagDebriefing);
        // The other player is only an entry in the list of players and has no client, so the test
        // decides when each time arrives.
        game.QBPlayerContainer.Add(new QBPlayer(100, 100, "", BuildTarget.StandAlone, new() { UserName = "Other" }, isReady: true));
        control.StartFlagDebriefing(50_000);
        run.Frames(2);
        var result = Scenes.FindFirst<TimeAttackFlagResult>()!;
        // Until the times have been counted, it is unknown who was faster, so the text must be
        // empty.
        Assert.Equal("", result.DescriptionText.Value);
        // The time of the other player arrives first, as if both had finished together. With
        // 49,900 against 50,000 the own time is only a personal best. With 50,100 it is the best
        // of all, and the sunshine appears.
        Count(game.QBPlayerContainer[100], otherTime);
        Count(me, 50_000);
        run.Frames(2);
        Assert.Equal((expected, otherTime > 50_000), (result.DescriptionText.Value, result.SunshineObject.ActiveSelf));
        Assert.Empty(run.TakeErrors());

        void Count(QBPlayer player, int time) => game.GameStatCounterManager.Apply(
            new(player.ActorNr, player.Team, GameStatCounterType.TimeAttackFlag, time, -1, CountsForTeam: true, IsIncrement: false));
    }

    /// <summary>The button was disabled as soon as a player respawned, so those who pressed the key could never start over.</summary>
    [Fact]
    public void Run_PlayerRespawnsAfterCheckpoint_CanStartOver()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (me, control) = (QBGameControllerBase.LocalPlayer, QBGameControllerBase.FlagDebriefingControl);
        var avatar = me.PlayAvatar!;
        run.Until(() => !control.IsInFlagDebriefing && avatar.CurrentState == AvatarRuntimeState.Playing);
        // Kept for the comparison at the end, because the avatar is moved to the checkpoint next.
        var start = avatar.WorldPosition;
        var checkpoint = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CheckPoint)[0];
        avatar.SetTransform(checkpoint.WorldPosition, Quaternion.Identity);
        // Touching the checkpoint registers it for the player. Without this wait, a respawn would
        // still lead to the start, and the test would not show the difference.
        run.Until(() => me.CheckpointWOID == checkpoint.Id);
        Press(Key.K);
        var reset = Scenes.FindFirst<DeathUIBoostMenuController>()!.ResetButton;
        // Press has let 20 frames pass since the key, and the button must still be usable then.
        Assert.True(reset.IsInteractable);
        reset.Click();
        run.Until(() => control.IsInFlagDebriefing);
        // An id of -1 means that no checkpoint is set. Starting over must clear it, or the next
        // respawn would lead back to the checkpoint instead of the start.
        Assert.Equal((-1, AvatarRuntimeState.Playing), (me.CheckpointWOID, avatar.CurrentState));
        Assert.InRange(Vector3.Distance(start, avatar.WorldPosition), 0, 4);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RunCountdown_RoundEnds_Disappears()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        // The countdown has to be visible first, as its absence would otherwise prove nothing.
        run.Until(() => Scenes.FindFirst<TimeAttackFlagCountDownNotification>() is not null, seconds: 10);
        // Ends the round during the countdown. The pause begins now and lasts 20 seconds, so the
        // notification can't have been replaced by that of a new round after three frames.
        QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds,
            20_000, fromSnapshot: false);
        run.Frames(3);
        Assert.Null(Scenes.FindFirst<TimeAttackFlagCountDownNotification>());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The countdown used to continue while the run's time was already running.</summary>
    [Fact]
    public void RunCountdown_ClientStalls_EndsWhenRunBegins()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        run.Until(() => Scenes.FindFirst<TimeAttackFlagCountDownNotification>() is not null, seconds: 10);
        // Blocks the thread for the full countdown, so no frame is run. The countdown is given in
        // seconds. Its display must follow the time that has passed and not the number of frames.
        Thread.Sleep(1000 * TimeAttackFlagCountDownNotification.Countdown);
        run.Frames(3);
        Assert.False(QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing);
        // After the stall, the text must jump to the end instead of counting down the numbers that
        // were missed.
        Assert.Equal("GO!", Scenes.FindFirst<TimeAttackFlagCountDownNotification>()!.CountdownText.Value);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>When the run began, the view used to jump back to where the start point leads.</summary>
    [Fact]
    public void RunCountdown_PlayerTurns_KeepsView()
    {
        run.Join(world: "race");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        run.Until(() => Scenes.FindFirst<TimeAttackFlagCountDownNotification>() is not null, seconds: 10);
        float start = MainCameraManager.Instance.Transform.Angles.Y;
        // Turns the view with the mouse while the avatar is still held at the start.
        Input.FeedMotion(new(500, 0));
        run.Frames(100);
        // The countdown must still be running here. Otherwise the player would have turned after
        // the beginning of the run, which is another case.
        Assert.True(QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing);
        float wanted = MainCameraManager.Instance.Transform.Angles.Y;
        // The turn must be clearly larger than the tolerance of 2 degrees used below, so that a
        // jump back to the first direction can't go unnoticed.
        Assert.True(MathF.Abs(Numbers.AngleBetween(start, wanted)) > 20);
        run.Until(() => !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing);
        // Some frames pass after the beginning, so that a late reset of the camera would be seen
        // too.
        run.Frames(20);
        Assert.Equal(0, Numbers.AngleBetween(wanted, MainCameraManager.Instance.Transform.Angles.Y), 2f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The time in the menus must not count.</summary>
    [Fact]
    public void RunCountdown_PlayerOpensTeamMenu_StartsAgainAfterwards()
    {
        run.RestartWith(CreateTimeAttack);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var control = QBGameControllerBase.FlagDebriefingControl;
        // The menu has to be opened during the countdown, which is the case in question.
        run.Until(() => control.IsInFlagDebriefing, seconds: 10);
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(2);
        Scenes.FindFirst<TeamMenuButton>()!.ShowTeamMenu();
        double opened = Time.Real;
        // Stays in the menu two seconds longer than a whole countdown. If the countdown went on
        // behind the menu, the run would have begun by now.
        run.Until(() => Time.Real - opened > TimeAttackFlagCountDownNotification.Countdown + 2);
        Play();
        // The run time becomes positive only when the new countdown has ended.
        run.Until(static () => WinningConditionControl.GetRunTime(WinningConditionType.TimeAttackFlag) > 0, seconds: 10);
        // At most one second may have passed. A run that had begun behind the menu would already
        // have a longer time.
        Assert.InRange(control.RunTime, 0, 1000);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// After a death, players can take a class that their new tier has unlocked. Its first run used to include the time of the last one.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Run_PlayerTakesAnotherClass_BeginsAgain(bool hasDied)
    {
        run.RestartWith(static () =>
        {
            var world = CreateTimeAttack();
            // Adds a second class. The one that is already there is the usual one, so the search
            // for a role that isn't usual finds this one.
            RoleBodies.CreateRole(world, new(0, 7, -12), Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier0);
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (control, me) = (QBGameControllerBase.FlagDebriefingControl, QBGameControllerBase.LocalPlayer);
        var former = me.PlayAvatar!;
        run.Until(() => former.CurrentState == AvatarRuntimeState.Playing && !control.IsInFlagDebriefing);
        // The start of the first run, in milliseconds. The run of the new class must begin later
        // by at least a whole countdown.
        int start = control.RunStartTime;
        if (hasDied)
            former.Health.Value = 0;
        // Makes sure that the two cases differ: the class is taken either after a death or in the
        // middle of the run.
        Assert.Equal(hasDied, former.IsInMode(SpawnRoleModeType.Dead));
        me.CreateSpawnRole(SpawnRole.Of(me.Team).Find(static role => !role.IsUsual)!.Id);
        // A change of class creates a new avatar. The old one may still be playing at first, so
        // the avatar must also be a different one.
        run.Until(() => me.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing } next && next != former);
        Assert.True(control.IsInFlagDebriefing);
        run.Until(() => !control.IsInFlagDebriefing);
        // The lower limit shows that the player had a full countdown. The upper one, a minute,
        // only catches a start time that makes no sense.
        Assert.InRange(control.RunStartTime - start, 1000 * TimeAttackFlagCountDownNotification.Countdown, 60_000);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Players can still slide or drive to the flag after opening the menu. If they then chose another class, the next run began at their
    /// last checkpoint, and its time counted.
    /// </summary>
    [Theory]
    [InlineData("Continue", false)]
    [InlineData("Back", true)]
    [InlineData("Another class", false)]
    [InlineData("Class of a tier", false)]
    public void RunResult_MenuIsOpen_NextRunBeginsAtStart(string choice, bool hasDied)
    {
        run.RestartWith(static () =>
        {
            var world = CreateTimeAttack();
            world.Remove(world.Objects.First(static start => start.WorldObjectType == WorldObjectType.SpawnPointRed));
            world.Create(WorldObjectType.CheckPoint, world.Root.Id, new(0, 6, 24));
            // Gives the player another class to choose. It belongs to no team in particular, so it
            // can be taken whichever team the player has joined.
            RoleBodies.CreateRole(world, new(0, 7, -12), Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier0);
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (control, me) = (QBGameControllerBase.FlagDebriefingControl, QBGameControllerBase.LocalPlayer);
        var objects = QBGameControllerBase.WOCM;
        var former = me.PlayAvatar!;
        run.Until(() => former.CurrentState == AvatarRuntimeState.Playing && !control.IsInFlagDebriefing);
        var checkpoint = objects.GetWorldObjectsByType(WorldObjectType.CheckPoint).Single();
        // Sets the checkpoint without touching it. If the next run wrongly began there, the
        // distance check at the end would fail.
        me.SetCheckpoint(checkpoint.Id);
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        // Moves the avatar to the flag while the menu is open, so the run ends behind it, and the
        // result appears.
        former.SetTransform(objects.GetWorldObjectsByType(WorldObjectType.TimeAttackFlag).Single().WorldPosition, Quaternion.Identity);
        run.Until(static () => Scenes.FindFirst<TimeAttackFlagResult>() is not null);
        // Only the way back through the menu is tested with a dead avatar.
        if (hasDied)
            former.Health.Value = 0;
        Assert.Equal(hasDied, former.IsInMode(SpawnRoleModeType.Dead));
        var other = SpawnRole.Of(me.Team).Find(static role => !role.IsUsual)!;
        // The page of a tier leaves the player in the world until the server responds.
        if (choice == "Class of a tier")
        {
            // Takes the class without going through the menu.
            me.CreateSpawnRole(other.Id);
        }
        else if (choice != "Continue")
        {
            Scenes.FindFirst<SpawnRoleMenuButton>()!.ShowSpawnRoleMenu();
            run.Frames(2);
            var menu = Scenes.FindFirst<SpawnRoleMenu>()!;
            // Going back keeps the class, whereas Take changes it. Both must lead to a new run.
            if (choice == "Back")
                menu.Back();
            else
                menu.Switch.Take(other, me.Team);
        }
        // Continuing and going back are done at once. For another class, the new avatar has to
        // arrive first, which happens only after an answer of the server.
        run.Until(() => choice is "Continue" or "Back" || me.PlayAvatar is { } next && next != former);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(5);
        // The result stays only if the player simply continues. Any visit to the class menu or
        // change of class has already discarded it, and the next countdown begins without a
        // further key.
        Assert.Equal(choice == "Continue", Scenes.FindFirst<TimeAttackFlagResult>() is not null);
        if (choice == "Continue")
            Press(Key.Space);
        Assert.True(control.IsInFlagDebriefing);
        run.Until(() => !control.IsInFlagDebriefing);
        // Whatever the choice was, the player is alive and has no checkpoint left.
        Assert.Equal((AvatarRuntimeState.Playing, -1), (me.PlayAvatar!.CurrentState, me.CheckpointWOID));
        // More than 20 units from the checkpoint counts as being at the start. The start points of
        // this world must therefore stay that far away from it when objects are moved.
        Assert.NotInRange(Vector3.Distance(checkpoint.WorldPosition, me.PlayAvatar!.WorldPosition), 0, 20);
        Assert.InRange(control.RunTime, 0, 1000);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Only this player still saw the time as that of the former team, and therefore another winner.</summary>
    [Fact]
    public void RunResult_ArrivesAfterTeamChange_DoesNotCountForFormerTeam()
    {
        run.RestartWith(CreateTimeAttack);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        Play();
        var (game, player) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        var (avatar, control) = (player.PlayAvatar!, QBGameControllerBase.FlagDebriefingControl);
        // Lets the run last for more than a tenth of a second, so that reaching the flag yields a
        // time above zero.
        run.Until(() => avatar.CurrentState == AvatarRuntimeState.Playing && control is { IsInFlagDebriefing: false, RunTime: > 100 });
        var (former, next) = (player.Team, game.TeamManager.GetTeamList().Find(team => team != player.Team));
        bool hasCounted = false;
        // Remembers whether a change for the former team has arrived at all. Without this, the
        // final count of zero would also be reached if the result had been lost.
        game.GameStatCounterManager.OnCounterTypeChanged += (_, change) => hasCounted |= change.Team == former;
        // While the room is paused, the server answers nothing. The client reaches the flag and
        // changes its team first, and the result of the run comes in afterwards, still marked with
        // the former team.
        using (run.PauseRoom())
        {
            var flag = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeAttackFlag).Single();
            avatar.SetTransform(flag.WorldPosition, Quaternion.Identity);
            run.Until(() => control.IsInFlagDebriefing, seconds: 10);
            TeamMenu.Join(player, next);
        }
        // Lets the delayed messages arrive before the counts are read.
        run.Settle();
        Assert.True(hasCounted);
        Assert.Equal(next, player.Team);
        // The time must have been taken from the former team again, although it was counted there
        // for a moment.
        Assert.Equal(0, game.GameStatCounterManager.GetTeamCount(GameStatCounterType.TimeAttackFlag, former));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The next round used to begin at the checkpoint of the last one, and the run never started.</summary>
    [Fact]
    public void TeamMenu_OpenWhileRoundChanges_NextRunBeginsAtStart()
    {
        run.RestartWith(static () =>
        {
            var world = CreateTimeAttack();
            // This checkpoint is far enough from the start to tell the two places apart.
            world.Create(WorldObjectType.CheckPoint, world.Root.Id, new(0, 6, 24));
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (avatar, control, round) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.FlagDebriefingControl,
            QBGameControllerBase.Game.NetworkGameStateListener);
        run.Until(() => avatar.CurrentState == AvatarRuntimeState.Playing && !control.IsInFlagDebriefing);
        var start = avatar.WorldPosition;
        // Set directly, as if the player had passed the checkpoint in the last round.
        QBGameControllerBase.LocalPlayer.SetCheckpoint(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CheckPoint).Single().Id);
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(2);
        Scenes.FindFirst<TeamMenuButton>()!.ShowTeamMenu();
        // The avatar must be away from the start at this point. If it stood there already, its
        // position after the menu would prove nothing.
        Assert.NotInRange(Vector3.Distance(start, avatar.WorldPosition), 0, 10);
        // One round ends and the next begins while the menu stays open. Each state gets a few
        // frames, so that the game handles both instead of only the last one.
        foreach (var state in (QBGameStateType[])[QBGameStateType.RoundEnded, QBGameStateType.Round])
        {
            round.ChangeState(state, QBNetworkGame.ServerTimeInMilliSeconds, 20_000, fromSnapshot: false);
            run.Frames(3);
        }
        // Closes the menu through the stack. Pressing Return would select a team and go through
        // the other menus.
        Scenes.FindFirst<UIStack>()!.Close(Scenes.FindFirst<TeamMenu>()!.Object);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(3);
        Assert.Equal(AvatarRuntimeState.Playing, avatar.CurrentState);
        // The new round has discarded the checkpoint, so the avatar stands at the start, and the
        // countdown of the run has begun.
        Assert.InRange(Vector3.Distance(start, avatar.WorldPosition), 0, 2);
        Assert.True(control.IsInFlagDebriefing);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players could take a class to the other team, which has none, by going back and continuing the game.</summary>
    [Fact]
    public void TeamMenu_ReopenedAfterJoiningTeamWithoutClasses_CannotBeClosed()
    {
        run.RestartWith(static () =>
        {
            var world = SmallIsland.Create();
            world.Create(WorldObjectType.KillLimit, world.Root.Id, new(0, 20, 0));
            // Only the blue team gets a class. A red player can therefore only play with the
            // default role.
            RoleBodies.CreateRole(world, new(0, 8, 0), Quaternion.Identity, QBTeam.Blue, body: 2);
            return world;
        });
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        var player = QBGameControllerBase.LocalPlayer;
        TeamMenu.Join(player, QBTeam.Blue);
        // Takes the class of the blue team. The wait ends when the role differs from the default
        // one and the lobby is closed, so the player really has something to lose by changing the
        // team.
        player.CreateSpawnRole(SpawnRole.Of(QBTeam.Blue).Last().Id);
        run.Until(() => player.WoId != player.DefaultSpawnRoleId && !QBGameControllerBase.PlayModeUI!.InLobbyState);
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(2);
        Scenes.FindFirst<TeamMenuButton>()!.ShowTeamMenu();
        run.Frames(2);
        // The menu can be left as long as the present role fits the team.
        Assert.True(Scenes.FindFirst<TeamMenu>()!.BackButton.ActiveSelf);
        double now = Time.Real;
        // Menus ignore input shortly after they have opened. The click below doesn't go through
        // Press, so the same delay is needed here.
        run.Until(() => Time.Real - now > 0.4);
        Scenes.FindFirst<TeamMenu>()!.Object.GetAllBelow<TeamSelectButton>()
            .First(static team => team.TeamName.Value == "Red Team").Button.Click();
        Assert.Equal(("Briefing", QBTeam.Red), (Scenes.FindFirst<UIStack>()!.Names.Last(), player.Team));
        // The first Escape leads from the briefing back to the team menu. The second would close
        // that menu, which must not happen now, because the role belongs to the other team.
        Press(Key.Escape);
        Press(Key.Escape);
        Assert.Equal("TeamMenu", Scenes.FindFirst<UIStack>()!.Names.Last());
        Play();
        run.Until(() => player.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        // Having gone through the menus again, the player has the default role and not the class
        // of the blue team.
        Assert.Equal(player.DefaultSpawnRoleId, player.WoId);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The avatar, still of the class that the player has lost, used to play defenseless behind the menu.</summary>
    [Fact]
    public void ClassMenu_TrialEndedByDeath_NextRoundWaitsForPlayer()
    {
        run.RestartWith(TestArenas.All["pitch-tiers"]);
        run.Join("Ida");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var player = QBGameControllerBase.LocalPlayer;
        // Starts the trial of a higher tier. The class can be taken only after the tier has become
        // usable, so the next line waits for it.
        QBGameControllerBase.OperationRequests.TogglePreviewTier();
        run.Until(() => GamePassesManager.UsableTier == GamePassTier.Tier1);
        player.CreateSpawnRole(SpawnRole.Of(player.Team).First(role => role.Tier == GamePassTier.Tier1).Id);
        // Waits for the data of the role as well as the avatar, because a former avatar may still
        // be playing while the new role is on its way.
        run.Until(() => player.SpawnRoleDataMediator.TierRequirement.Value == GamePassTier.Tier1
            && player.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        // More damage than the avatar can survive. The death ends the trial.
        player.PlayAvatar!.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
        // Makes the game run ten times faster until the class menu opens after the death. The
        // normal speed returns before the round changes, so that the frames counted there last as
        // long as usual.
        Time.Scale = 10;
        run.Until(() => Scenes.FindFirst<SpawnRoleMenu>() is not null);
        Time.Scale = 1;
        foreach (var state in (QBGameStateType[])[QBGameStateType.RoundEnded, QBGameStateType.Round])
        {
            QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(
                state, QBNetworkGame.ServerTimeInMilliSeconds, 20_000, fromSnapshot: false);
            // Enough frames for an avatar to appear in the new round if nothing held it back.
            run.Frames(100);
        }
        // The player hasn't chosen a class yet, so the avatar must stay hidden even though the
        // round has begun.
        Assert.Equal(AvatarRuntimeState.Hidden, player.PlayAvatar!.CurrentState);
        Press(Key.Return);
        run.Until(() => player.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        // Return takes a class that needs no tier, as the trial is over.
        Assert.Equal(GamePassTier.Tier0, player.SpawnRoleDataMediator.TierRequirement.Value);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Run_OtherGoalIsMoreImportant_StartsWhenPlayerSpawns()
    {
        const int LongAgo = 1_000_000;
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        var control = QBGameControllerBase.FlagDebriefingControl;
        // Pretends that a run began 1,000 seconds ago, which leaves a start time that is far too
        // old.
        control.EndFlagCountDown(QBNetworkGame.ServerTimeInMilliSeconds - LongAgo);
        Play();
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar!.IsInMode(SpawnRoleModeType.Playing));
        // With the old start, the run time would be at least 1,000,000 milliseconds. Anything up
        // to half of that shows that spawning has set a new start, without depending on how fast
        // the test runs.
        Assert.InRange(control.RunTime, 0, LongAgo / 2);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>In the arena, the flag is the main goal. Runs have their own countdown, after the round has begun.</summary>
    [Theory]
    [InlineData(null, true, true)]
    [InlineData("arena", false, true)]
    [InlineData("hunt", false, true)]
    [InlineData("race", false, false)]
    public void KillAndCountdownNotifications_DifferentWorlds_DependOnMainGoal(string? world, bool killsCount, bool countsBefore)
    {
        // Without a name, the default world is used, where kills are the main goal. It is the only
        // case that expects the notification about a kill.
        run.Join(world: world);
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        // Notifications of the countdown must be over, and the player must be in the world, before
        // the kill is counted.
        run.Until(() => me.PlayAvatar!.IsInMode(SpawnRoleModeType.Playing)
            && !QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing);
        game.GameStatCounterManager.Apply(
            new(me.ActorNr, me.Team, GameStatCounterType.Kill, 1, -1, CountsForTeam: true, IsIncrement: false));
        run.Frames(5);
        Assert.Equal(killsCount, Scenes.FindFirst<KillPrimaryNotification>() is not null);
        // The round is ended in two steps: the state changes first, and then the fulfilled
        // condition is announced. The avatar is hidden between the rounds, which is what the test
        // waits for.
        game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds, 20_000,
            fromSnapshot: false);
        game.OnWinningConditionFulfilled.All!.Invoke(null);
        run.Until(() => me.PlayAvatar!.IsInMode(SpawnRoleModeType.Hidden));
        run.Frames(5);
        // Only the race has no countdown before the next round.
        Assert.Equal(countsBefore, Scenes.FindFirst<WaitCountdownNotification>() is not null);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RoundTime_OneMinuteLeft_ShowsNotification()
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        int length = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBRoundCube>()!.DurationInMilliseconds;
        // Chooses the beginning so that 60.5 seconds are left. With a length of 600 seconds, for
        // example, the round began 539.5 seconds ago. Half a second later, the time passes one
        // minute, and the notification is due.
        QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(QBGameStateType.Round,
            QBNetworkGame.ServerTimeInMilliSeconds + 60_500 - length, length, fromSnapshot: false);
        run.Until(() => Scenes.FindFirst<HurryUpNotification>() is not null, seconds: 10);
        // The text must show the full minute, although the test may see the notification a few
        // frames late.
        Assert.Equal("01:00", Scenes.FindFirst<HurryUpNotification>()!.TimeText.Value);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RoundTime_RoundEndsWhileMenuIsOpen_ShowsNoCountdown()
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        // With the menu open, the notification can't be shown at once. It must not be kept for
        // later either.
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(5);
        var game = QBGameControllerBase.Game;
        int length = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBRoundCube>()!.DurationInMilliseconds;
        // The round began exactly one length ago, so no time is left when the next frames run.
        game.NetworkGameStateListener.ChangeState(QBGameStateType.Round, QBNetworkGame.ServerTimeInMilliSeconds - length, length,
            fromSnapshot: false);
        game.OnWinningConditionFulfilled.All!.Invoke(null);
        run.Frames(5);
        Assert.Null(Scenes.FindFirst<HurryUpNotification>());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void WinningWarning_MenuIsOpen_IsShown()
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(5);
        // The warning concerns the other team, and the player must see it even with the menu open.
        LetOtherNearlyWin();
        run.Until(() => Scenes.FindFirst<WinningWarningNotification>() is not null, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void WinningWarning_OwnTeamNearLimit_CountsDownAt15And5And1()
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        int limit = game.WinningConditionManager.GetSingletonWinnerConditionByType<KillLimit>()!.Limit;
        // Pairs the kills that are still missing with the expected text. Only 15, 5 and 1 give a
        // warning, and 16 and 14 show that the neighbours don't. The last text is in the singular.
        foreach (var (left, text) in ((int, string?)[])
            [(16, null), (15, "15 KILLS LEFT!"), (14, null), (5, "5 KILLS LEFT!"), (1, "1 KILL LEFT!")])
        {
            // Removes the warning of the previous step. Otherwise its text would be read again at
            // 14, where none is expected.
            Scenes.FindFirst<WinningWarningNotification>()?.Close();
            run.Until(() => Scenes.FindFirst<WinningWarningNotification>() is null);
            // Sets the score so that the given number is missing. With a limit of 20, for example,
            // 15 left would mean 5 kills.
            game.GameStatCounterManager.Apply(
                new(me.ActorNr, me.Team, GameStatCounterType.Kill, limit - left, -1, CountsForTeam: true, IsIncrement: false));
            run.Frames(10);
            Assert.Equal(text, Scenes.FindFirst<WinningWarningNotification>()?.OwnText.Value);
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>After a close finish, the winners read that the others still needed one kill.</summary>
    [Fact]
    public void WinningWarning_RoundEndsWhileItWaits_IsNotShown()
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        int limit = game.WinningConditionManager.GetSingletonWinnerConditionByType<KillLimit>()!.Limit;
        // Both teams are now one kill short of the limit, so two warnings are due, and one of them
        // has to wait.
        game.GameStatCounterManager.Apply(
            new(me.ActorNr, me.Team, GameStatCounterType.Kill, limit - 1, -1, CountsForTeam: true, IsIncrement: false));
        LetOtherNearlyWin();
        // Adds a further notification to those that wait. It must disappear with the round, too.
        NotificationController.PushNotification(NotificationType.CurrentProgress, NotificationLifetime.High);
        // The first warning has to be visible before the round ends, so that the others are really
        // still waiting.
        run.Until(() => Scenes.FindFirst<WinningWarningNotification>() is not null);
        game.OnWinningConditionFulfilled.All!.Invoke(null);
        game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds, 20_000,
            fromSnapshot: false);
        run.Frames(10);
        // Neither the visible warning nor a waiting notification may appear after the end of the
        // round.
        Assert.Null(Scenes.FindFirst<WinningWarningNotification>());
        Assert.Null(Scenes.FindFirst<CurrentProgressNotification>());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void WinningWarning_BuilderHasLeftPlaytest_IsNotShown()
    {
        var editor = StartPlaytest();
        // The button may not exist yet, or one use may not be enough, so it is tried every five
        // frames until the playtest is over.
        run.Until(() =>
        {
            Scenes.FindFirst<LeavePlayModeButton>()?.Execute();
            run.Frames(5);
            return !editor.IsInPlayInEditMode;
        });
        // The score changes only after the builder is back in the editor, where a warning about
        // the round has no place.
        LetOtherNearlyWin();
        run.Frames(20);
        Assert.Null(Scenes.FindFirst<WinningWarningNotification>());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Progress_PlayerRespawns_IsShown()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        // The notification appears with the respawn, so the limit includes the time the player
        // stays dead.
        run.Until(() => Scenes.FindFirst<CurrentProgressNotification>() is not null, seconds: 20);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Progress_BuilderLeavesPlaytestAfterDeath_IsNotShown()
    {
        var editor = StartPlaytest();
        run.Frames(5);
        // Leaves directly after the death, before the respawn that would show the progress. The
        // notification must not follow the builder into the editor.
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        ((ILeaveEditPlayModeHandler)QBGameControllerBase.PlayModeUI!).LeaveEditPlayMode();
        run.Until(() => !editor.IsInPlayInEditMode);
        run.Frames(20);
        Assert.Null(Scenes.FindFirst<CurrentProgressNotification>());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Results suppress the other shortcuts. Builders first had to start another run, or to wait for the next round.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PlaytestKey_ResultIsShown_EndsPlaytest(bool isRun)
    {
        var editor = StartPlaytest(isRun ? "race" : null);
        run.Frames(5);
        if (isRun)
        {
            // Shows the result of a run of five seconds without running it.
            QBGameControllerBase.FlagDebriefingControl.StartFlagDebriefing(5000);
            run.Until(() => Scenes.FindFirst<TimeAttackFlagResult>() is not null);
        }
        else
        {
            var game = QBGameControllerBase.Game;
            game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds, 20_000,
                fromSnapshot: false);
            // A round needs a result for its poster, so a time limit is passed as the fulfilled
            // condition. The wait below ends when the poster is visible, because the key is of
            // interest only then.
            game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
            run.Until(() => Scenes.FindFirst<WinningConditionDebriefing>()!.Debriefing.Object.ActiveSelf);
        }
        Press(Key.P);
        // The builder must be back at editing the terrain, not only out of the playtest.
        run.Until(() => !editor.IsInPlayInEditMode && editor.EditModeStateMachine!.CurEvent == EditorEvent.ESTerrainEdit);
        Assert.Null(Scenes.FindFirst<TimeAttackFlagResult>());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Joins as a builder and begins a playtest, in the default world if none is named.
    /// EnterPlayMode is called again in each check until it takes effect, because the editor may
    /// not be ready for it at once. The test has to be outside any menu only if it calls Play
    /// itself.
    /// </summary>
    DesktopEditModeController StartPlaytest(string? world = null)
    {
        run.Join(mode: QBGameMode.Edit, world: world);
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        run.Until(() =>
        {
            editor.EnterPlayMode();
            return editor.IsInPlayInEditMode;
        });
        return editor;
    }

    /// <summary>
    /// A small island with a flag that ends a timed run. It is created anew with each call, so a
    /// test can add or remove objects before the server takes it.
    /// </summary>
    static Server.World CreateTimeAttack()
    {
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.TimeAttackFlag, world.Root.Id, new(0, 6, 12));
        return world;
    }

    /// <summary>Adds a player to the other team, which then needs one more kill.</summary>
    static void LetOtherNearlyWin()
    {
        // The world must have a kill limit, and the actor number 100 must be free. As the new
        // player belongs to the other team, the score is one below the limit for the opponents.
        var (game, own) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer.Team);
        var opponents = own == QBTeam.Blue ? QBTeam.Red : QBTeam.Blue;
        game.QBPlayerContainer.Add(new QBPlayer(100, 100, "", BuildTarget.StandAlone, new() { UserName = "Other" }, isReady: true));
        game.QBPlayerContainer.UpdateTeam(100, opponents);
        int limit = game.WinningConditionManager.GetSingletonWinnerConditionByType<KillLimit>()!.Limit;
        game.GameStatCounterManager.Apply(
            new(100, opponents, GameStatCounterType.Kill, limit - 1, -1, CountsForTeam: true, IsIncrement: false));
    }

    [Fact]
    public void RoundResult_PlayerHasLeft_CountsForTeam()
    {
        run.Join(world: "arena");
        var (game, statistics) = (QBGameControllerBase.Game, QBGameControllerBase.Game.GameStatCounterManager);
        var time = new TimeLimit(new(null, 100, statistics));
        // With no kills counted, the end of the time has no winner.
        Assert.False(new RoundResult(time).HasWinner);
        // The actor is not in the list of players. The three kills are added to a count of zero
        // and go to the team as well.
        statistics.Apply(new(100, QBTeam.Red, GameStatCounterType.Kill, 3, -1, CountsForTeam: true, IsIncrement: true));
        // Removes the counts of the actor, as happens when a player leaves. The team must keep its
        // 3 kills and win with them.
        statistics.RemoveStatsFromActor(100);
        var result = new RoundResult(time);
        Assert.Equal(("Winner: " + game.TeamManager.GetTeamName(QBTeam.Red), 3), (result.WinnerText, result.Score));
    }

    /// <summary>Only the hat and the shadow of the winner remained on the poster.</summary>
    [Fact]
    public void Poster_WinnerLeaves_KeepsLastImage()
    {
        run.Join();
        using var winner = SimulatedClient.Join(run.Server, "Winner");
        run.Until(() => QBGameControllerBase.IsInitialized && QBGameControllerBase.Game.Players.Count == 2);
        Play();
        var (game, other) = (QBGameControllerBase.Game, QBGameControllerBase.Game.QBPlayerContainer[winner.Actor]);
        // Three kills make the other player the winner, since nobody else has a score.
        game.GameStatCounterManager.Apply(
            new(other.ActorNr, other.Team, GameStatCounterType.Kill, 3, -1, CountsForTeam: true, IsIncrement: false));
        var poster = Scenes.FindFirst<WinningConditionDebriefing>()!;
        // The poster is shown by hand, and the capture is started as a routine of the camera,
        // without waiting for the end of a round.
        poster.Debriefing.Object.SetActive(true);
        var capture = poster.CaptureCamera;
        capture.StartRoutine(capture.Capture(new(new TimeLimit(new(null, 100, game.GameStatCounterManager)))));
        run.Until(() => capture.Picture.Enabled);
        var stage = Scenes.Active.Roots.Single(static root => root.Name == "Winners");
        bool isWhole = true;
        int images = 0;
        // Looks at the stage after each image: every part must have a mesh. A single incomplete
        // image makes isWhole false for good, even if later ones are complete.
        stage.GetBelow<Camera>(includeInactive: true)!.AfterRender += _ =>
        {
            images++;
            isWhole &= stage.GetAllBelow<MeshFilter>(includeInactive: true).TrueForAll(static part => part.Mesh != null);
        };
        run.Frames(5);
        // About one image per frame shows that the check above is really being called. Without
        // this, isWhole would stay true if nothing were drawn.
        Assert.InRange(images, 4, 6);
        // The winner leaves while the camera is still drawing. The picture must stay visible, and
        // no image without the avatar may replace the last good one.
        winner.Dispose();
        run.Until(() => game.Players.Count == 1);
        run.Frames(5);
        Assert.True(isWhole && capture.Picture.Enabled);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The poster was empty.</summary>
    [Fact]
    public void Poster_WinnerLeavesBeforeItAppears_ShowsWinner()
    {
        run.RestartWith(TestArenas.All["pitch-flag"]);
        run.Join();
        using var winner = SimulatedClient.Join(run.Server, "Winner");
        run.Until(() => QBGameControllerBase.IsInitialized && QBGameControllerBase.Game.Players.Count == 2);
        Play();
        var flag = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.Flag).Single();
        // The simulated player stands at the flag before reporting it, as a real one would.
        winner.Stand(flag.WorldPosition);
        winner.Send(new ReportCaptureFlag(flag.Id));
        run.Until(() => QBGameControllerBase.Game.IsRoundOver);
        run.Frames(5);
        winner.Dispose();
        run.Until(() => QBGameControllerBase.Game.Players.Count == 1);
        // The winner has to be gone before the poster opens. If it were already visible, this
        // would be the case of the previous test.
        Assert.Null(Scenes.FindFirst<DebriefingWinnerGUI>());
        run.Until(() => Scenes.FindFirst<DebriefingWinnerGUI>() is not null);
        // The poster has its picture even though the player no longer exists when it opens.
        Assert.True(Scenes.FindFirst<WinningConditionDebriefing>()!.CaptureCamera.Picture.Enabled);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RoundResult_FlagTimeOfEarlierRound_DoesNotWin()
    {
        run.Join(world: "race");
        // Adds the flag as a further goal, so that a flag time could decide the round.
        QBGameControllerBase.Game.WinningConditionManager.CreateWinnerCondition(static place => new FlagReached(place));
        var (statistics, me) = (QBGameControllerBase.Game.GameStatCounterManager, QBGameControllerBase.LocalPlayer);
        // Restores a time from an earlier round. It must neither win this one nor appear as the
        // player's score, so the result shows a dash.
        statistics.Recall(GameStatCounterType.Flag, me.Team, me.ActorNr, 332_000);
        var result = new RoundResult(new TimeLimit(new(null, 100, statistics)));
        Assert.Equal(("Time's Up!", "–"), (result.WinnerText, result.Contestants.Single().Score));
    }

    [Theory]
    [InlineData("arena", GameStatCounterType.Kill, "It's a tie between Storm and Ember!")]
    [InlineData("race", GameStatCounterType.TimeAttackFlag, "It's a tie between One and Other!")]
    public void RoundResult_Tie_NamesBothWinners(string world, GameStatCounterType type, string expected)
    {
        run.Join(world: world);
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        game.QBPlayerContainer.Add(new QBPlayer(100, 100, "", BuildTarget.StandAlone, new() { UserName = "Other" }, isReady: true));
        // With several teams, the other player has to be an opponent, or the tie would be within
        // one team. The race has only one, and there the players themselves compete.
        if (game.TeamManager.TeamCount > 1)
            game.QBPlayerContainer.UpdateTeam(100, me.Team == QBTeam.Blue ? QBTeam.Red : QBTeam.Blue);
        run.Until(() => Scenes.FindFirst<WinningConditionDebriefing>() is not null);
        var poster = Scenes.FindFirst<WinningConditionDebriefing>()!.Debriefing;
        // With a score for the local player only, there is a single winner. The same score for the
        // other player then makes it a tie.
        Count(me);
        Assert.Equal(world == "arena" ? "Winner: " + game.TeamManager.GetTeamName(me.Team) : "One", Read());
        Count(game.QBPlayerContainer[100]);
        Assert.Equal(expected, Read());

        void Count(QBPlayer player) => game.GameStatCounterManager.Apply(
            new(player.ActorNr, player.Team, type, 3, -1, CountsForTeam: true, IsIncrement: false));

        // Creates a new result each time, so that the poster reflects the counts at the moment of
        // the call.
        string Read()
        {
            poster.Show(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
            return poster.WinnerText.Value;
        }
    }

    [Fact]
    public void RoundResult_NobodyWonAlone_ListsBestContestantsFirst()
    {
        run.Join(world: "race");
        var game = QBGameControllerBase.Game;
        // The names A to E belong to the actors 100 to 104. With the local player, there are six
        // players for four places on the list.
        for (int i = 0; i < 5; i++)
            game.QBPlayerContainer.Add(new QBPlayer(100 + i, 100 + i, "", BuildTarget.StandAlone,
                new() { UserName = $"{(char)('A' + i)}" }, isReady: true));
        var time = new TimeLimit(new(null, 100, game.GameStatCounterManager));
        Assert.All(new RoundResult(time).Contestants, one => Assert.Equal(("–", false), (one.Score, one.IsBest)));
        // D and E share the best time, and B is slower. The two winners are marked as best and
        // come first, followed by B, and then one of the players without a time.
        Run((101, 70_000), (103, 62_000), (104, 62_000));
        var result = new RoundResult(time);
        Assert.Equal("It's a tie between D and E!", result.WinnerText);
        Assert.Equal([("D", "01:02:00", true), ("E", "01:02:00", true), ("B", "01:10:00", false)],
            result.Contestants.Take(3).Select(one => (one.Name, one.Score, one.IsBest)));
        Assert.Equal(4, result.Contestants.Count);

        // All are equally good. There isn't enough space for all of them, but the local player is included, even in last place.
        var me = QBGameControllerBase.LocalPlayer;
        // Removing and adding the local player again puts it at the end of the list, the worst
        // position when all times are equal.
        game.QBPlayerContainer.Remove(me.ActorNr);
        game.QBPlayerContainer.Add(me);
        Run([.. game.Players.Select(player => (player.ActorNr, 60_000))]);
        Assert.Contains(new RoundResult(time).Contestants, one => one.Players.Contains(me));

        // Sets the times in the order of the arguments, each replacing the former time of its
        // player.
        void Run(params (int Actor, int Milliseconds)[] runs)
        {
            foreach (var (actor, milliseconds) in runs)
                game.GameStatCounterManager.Apply(new(actor, game.QBPlayerContainer[actor].Team, GameStatCounterType.TimeAttackFlag,
                    milliseconds, -1, CountsForTeam: false, IsIncrement: false));
        }
    }

    [Fact]
    public void StarMeter_StarIsFlying_CountsOnArrivalOrAtRoundEnd()
    {
        run.Join(world: "hunt");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        var stars = game.Get<StarCounter>();
        // Marks one star as still flying towards the meter. The game already counts 5, so the
        // meter shows 5 - 1 = 4 until the star lands.
        stars.Launch();
        Count(5);
        run.Frames(2);
        Assert.StartsWith("4/", Read());
        stars.Land();
        run.Frames(2);
        Assert.StartsWith("5/", Read());
        // This star never lands. The end of the round must count it anyway, so the meter goes to
        // 6.
        stars.Launch();
        Count(6);
        game.OnWinningConditionFulfilled.All!.Invoke(
            new(game.WinningConditionManager.GetSingletonWinnerConditionByType<AllCollectiblesCollected>()!));
        // Clears the conditions for the next round. The meter must keep the final score until that
        // round begins.
        game.WinningConditionManager.Reset();
        run.Frames(2);
        Assert.StartsWith("6/", Read());
        game.NetworkGameStateListener.ChangeState(QBGameStateType.Round, 0, 1000, fromSnapshot: false);
        run.Frames(2);
        Assert.StartsWith("0/", Read());
        Assert.Empty(run.TakeErrors());

        void Count(int count) => game.GameStatCounterManager.Apply(
            new(me.ActorNr, me.Team, GameStatCounterType.Collectible, count, -1, CountsForTeam: true, IsIncrement: false));

        static string Read() => Scenes.FindFirst<GameMeterCount>()!.CountText.Value;
    }

    [Fact]
    public void RoundResult_LocalPlayerFoundLastStar_DelaysPoster()
    {
        run.Join(world: "hunt");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        run.Until(() => me.PlayAvatar!.IsInMode(SpawnRoleModeType.Playing));
        game.QBPlayerContainer.Add(new QBPlayer(100, 100, "", BuildTarget.StandAlone, new() { UserName = "Other" }, isReady: true));
        // The local player must be evaluated first and the other one second, each with a fresh
        // count.
        var (own, others) = (FindAllAs(me), FindAllAs(game.QBPlayerContainer[100]));
        // The poster comes more than three seconds later if the local player has found the last
        // star. Only then does the result have a search time.
        Assert.True(own.PosterDelay > others.PosterDelay + 3);
        Assert.True(own.SearchTime > 0);
        Assert.Equal(0, others.SearchTime);
        Assert.Empty(run.TakeErrors());

        RoundResult FindAllAs(QBPlayer finder)
        {
            var stars = game.WinningConditionManager.GetSingletonWinnerConditionByType<AllCollectiblesCollected>()!;
            // Removes the stars of the previous finder. Otherwise the limit would already be
            // reached, and the result would not belong to this player alone.
            game.WinningConditionManager.Reset();
            game.GameStatCounterManager.Apply(
                new(finder.ActorNr, finder.Team, GameStatCounterType.Collectible, stars.Limit, -1, CountsForTeam: true,
                    IsIncrement: false));
            return new(stars);
        }
    }

    /// <summary>When a round is won by the flag, all other scores are cleared.</summary>
    /// <param name="isHidden">Whether the player has the menu open.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void KillMeter_RoundWonByFlag_KeepsLastScore(bool isHidden)
    {
        run.Join(world: "arena");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Play();
        var (game, me) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer);
        var own = Scenes.FindFirst<GameMeterCount>()!.Teams[0].Score;
        // The meter must keep the score even if it is hidden while the kill and the flag are
        // counted.
        QBGameControllerBase.PlayModeUI!.InLobbyState = isHidden;
        Count(GameStatCounterType.Kill, 3);
        // The flag wins the round, which sets the kills to 0. The meter must still show the 3 from
        // before.
        Count(GameStatCounterType.Flag, 62_500);
        Assert.Equal((0, "3"), (game.GameStatCounterManager.GetTeamCount(GameStatCounterType.Kill, me.Team), own.Value));
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // Only the beginning of the next round sets the meter to 0.
        game.NetworkGameStateListener.ChangeState(QBGameStateType.Round, 0, 1000, fromSnapshot: false);
        run.Frames(2);
        Assert.Equal("0", own.Value);
        Assert.Empty(run.TakeErrors());

        void Count(GameStatCounterType type, int count)
        {
            game.GameStatCounterManager.Apply(new(me.ActorNr, me.Team, type, count, -1, CountsForTeam: true, IsIncrement: false));
            run.Frames(2);
        }
    }

    [Fact]
    public void ScoreBoard_ScoresChange_SortsAndKeepsOrderOfTies()
    {
        run.Join();
        var game = QBGameControllerBase.Game;
        for (int i = 0; i < 3; i++)
            game.QBPlayerContainer.Add(new QBPlayer(100 + i, 100 + i, "", BuildTarget.StandAlone,
                new() { UserName = $"{(char)('A' + i)}" }, isReady: true));
        var board = new ScoreBoardSingleBase();
        var screen = new Overlay("Board") { Components = { board } };
        // Two rows for four players, so the board must choose who is shown.
        for (int i = 0; i < 2; i++)
        {
            var (place, name, score, member) = (new Label(), new Label(), new Label(), new Box("Member"));
            var row = new ScoreData { PlacementText = place, NameText = name, ScoreText = score, Background = new Picture("Background"),
                MemberUI = member };
            screen.Children.Add(new Row($"{i}") { Components = { row }, Children = { place, name, score, member, row.Background.Object } });
            board.Rows.Add(row);
        }
        // From here on, the test uses the board of the copied screen, so Read shows the rows that
        // belong to the copy.
        board = screen.Copy().Get<ScoreBoardSingleBase>()!;
        board.Initialize(GameStatCounterType.Kill);
        // B reaches 4 kills before A. With equal scores, the one who was there first stays ahead,
        // although A comes first in the list of players.
        Count(GameStatCounterType.Kill, 101, 4);
        Count(GameStatCounterType.Kill, 100, 4);
        Assert.Equal("1 B 4, 2 A 4", Read());
        // C takes the first place and B moves down, so A no longer has a row.
        Count(GameStatCounterType.Kill, 102, 5);
        Assert.Equal("1 C 5, 2 B 4", Read());
        // Shorter times are better. Players without a time come last.
        Count(GameStatCounterType.TimeAttackFlag, 100, 62_500);
        Count(GameStatCounterType.TimeAttackFlag, 101, 9_990);
        board.Initialize(GameStatCounterType.TimeAttackFlag);
        // For times, the order is reversed: 9,990 milliseconds come before 62,500. C has no time
        // and isn't shown, in spite of having the most kills.
        Assert.Equal("1 B 00:09:99, 2 A 01:02:50", Read());

        void Count(GameStatCounterType type, int actor, int value) =>
            game.GameStatCounterManager.Apply(
                new(actor, game.QBPlayerContainer[actor].Team, type, value, -1, CountsForTeam: false, IsIncrement: false));

        string Read() =>
            string.Join(", ", board.Rows.Select(row => $"{row.PlacementText.Value} {row.NameText.Value} {row.ScoreText.Value}"));
    }

    /// <summary>
    /// Goes through the menus with the Return key until the lobby is closed, for example team,
    /// briefing and class. If the lobby is closed already, nothing is pressed. After ten keys it
    /// gives up without an error, so a test that gets stuck fails at its next check.
    /// </summary>
    void Play()
    {
        for (int i = 0; i < 10 && QBGameControllerBase.PlayModeUI!.InLobbyState; i++)
            Press(Key.Return);
    }

    /// <summary>Waits first, because menus ignore input shortly after they have opened.</summary>
    void Press(Key key)
    {
        double now = Time.Real;
        run.Until(() => Time.Real - now > 0.4);
        // The key is down for exactly one frame. The 20 frames after its release let the game
        // react, so callers can check the screens directly.
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(20);
    }
}
