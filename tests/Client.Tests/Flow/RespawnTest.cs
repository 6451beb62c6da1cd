using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Flow;

/// <summary>Respawning after death, and the effects of the end of a round.</summary>
public sealed class RespawnTest : IDisposable
{
    const byte Brittle = 56;

    readonly RunningGame run = new(static options => options.SampleWorld = static () =>
    {
        var world = TestArenas.All["pitch-kills"]();
        RoleBodies.CreateRole(world, new(0, 30, 0), Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier1);
        RoleBodies.CreateRole(world, new(9, 30, 0), Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier0);
        return world;
    });

    public RespawnTest() => Join();

    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    static IEnumerable<string> Windows => Scenes.FindFirst<UIStack>()!.Names.Skip(2);

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void DeadPlayer_PressesKeyOrRevives_PlaysAgain()
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Killed");
        Assert.Contains("One", Scenes.FindFirst<CauseOfDeathLabel>()!.Text.Value);
        // A player who is still shooting must not press a button.
        Assert.Equal(new Vector2(Screen.Width, Screen.Height) / 2, Input.PointerPosition);
        // The player meant to jump.
        Press(Key.Space);
        Assert.Equal("Killed", Windows.Last());
        run.Until(() => Scenes.FindFirst<DeathMessage>()!.GoOnButton.IsInteractable);
        Press(Key.Space);
        Assert.Equal("Revive", Windows.Last());
        AwaitReviveButtons();
        // The player died just before pressing the respawn key.
        Press(Key.K);
        // Players who keep pressing keys don't get an ad.
        Assert.Equal("Respawn", Windows.Last());
        Press(Key.Space);
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);

        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn
            && !Avatar.InteractableLocal.HasModifierEffect(AvatarModifierEffect.Invulnerable));
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        Scenes.FindFirst<ReviveUIHandler>()!.WatchAdButton.Click();
        run.Frames(1);
        // The player sees a brief ad, and continues.
        Assert.Equal("BriefAdvertisement", Windows.Last());
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        Assert.Empty(Windows);
        // The cause of death is still there, but the player is protected.
        Die();
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);

        // The respawn key skips the offer to revive.
        Press(Key.K);
        AwaitReturn();
        // So does the menu's button.
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(1);
        Scenes.FindFirst<RespawnButton>()!.Respawn();
        AwaitReturn();
        run.Frames(2);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());

        void AwaitReturn()
        {
            Assert.True(Avatar.IsInMode(SpawnRoleModeType.Dead));
            run.Until(() =>
            {
                Assert.DoesNotContain("Revive", Windows);
                return Avatar.CurrentState == AvatarRuntimeState.Playing;
            });
            Assert.True(Avatar.InteractableLocal.HasModifierEffect(AvatarModifierEffect.Invulnerable));
        }
    }

    /// <summary>Players who pressed the key right after they were killed returned to the fight in less than half of the usual time.</summary>
    [Theory]
    [InlineData(true, 2.5f, 3.1f)]
    [InlineData(false, 0.9f, 1.5f)]
    public void DeadPlayer_PressesRespawnKeyAtOnce_WaitsIfKilledByOther(bool isKilled, float least, float most)
    {
        run.Leave();
        run.RestartWith(TestArenas.All["pitch-time"]);
        Join();
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.Players.Count == 2
            && !Avatar.InteractableLocal.HasModifierEffect(AvatarModifierEffect.Invulnerable));
        var killer = isKilled ? QBGameControllerBase.Game.Players.First(static player => player != QBGameControllerBase.LocalPlayer) : null;
        Avatar.InteractableLocal.TakeDamage(1000, killer, PlayerKilledByType.RailGun);
        float diedAt = Time.Now;
        Press(Key.K);
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        Assert.InRange(Time.Now - diedAt, least, most);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>If the player was killed while the menu was open, it covered the game again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Revive_LongAd_WaitsUntilPlayerIsReady(bool isMenuOpen)
    {
        QBGameControllerBase.PlayModeUI!.InLobbyState = isMenuOpen;
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        Scenes.FindFirst<ReviveUIHandler>()!.BriefAd = 0;
        Scenes.FindFirst<ReviveUIHandler>()!.WatchAdButton.Click();
        run.Until(() => Windows.LastOrDefault() == "ReadyToGetUp");
        run.Frames(60);
        Assert.Equal(AvatarRuntimeState.ReviveWait, Avatar.CurrentState);
        Press(Key.Space);
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        run.Frames(2);
        Assert.Equal((false, true), (QBGameControllerBase.PlayModeUI!.InLobbyState, Input.CursorLocked));
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The bars wait meanwhile, and a space in the message doesn't decline an offer.</summary>
    [Fact]
    public void Player_KilledWhileTyping_FinishesMessage()
    {
        Press(Key.T);
        Input.FeedText("Look");
        run.Frames(1);
        Die();
        run.Until(() => Windows.LastOrDefault() == "Killed");
        run.Frames(150);
        Input.FeedText(" out");
        Press(Key.Space);
        Assert.Equal("Killed", Windows.Last());
        Press(Key.Return);
        run.Until(() => QBGameControllerBase.ChatLog.Lines.LastOrDefault()?.Text == "Look out");
        run.Until(() => Windows.Last() == "Revive");
        AwaitReviveButtons();
        Press(Key.Space);
        Assert.Equal("Respawn", Windows.Last());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The line that names the killer needs more than one line, and the buttons stuck out of the bar.</summary>
    [Fact]
    public void ReviveBar_PlayersHaveLongNames_ContainsButtons()
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        var offer = Scenes.FindFirst<ReviveUIHandler>()!;
        offer.Object.GetBelow<CauseOfDeathLabel>()!.Show(new('W', 80));
        run.Frames(1);
        var (bar, button) = (offer.Object.Rect!, offer.WatchAdButton.Rect);
        Assert.True(bar.Contains(button.ToScreen(button.Min)));
    }

    /// <summary>
    /// The Return key pressed the button on the bar instead, and then the space bar ended the message. On the first and last bar, this still
    /// happened while the camera was moving, and at low frame rates if the key was released in the same frame. In the frame after the first
    /// bar had appeared, the chat closed again immediately.
    /// </summary>
    [Theory]
    [InlineData("Killed", 0)]
    [InlineData("Killed", 1)]
    [InlineData("Revive", 90)]
    [InlineData("Revive", 90, true)]
    [InlineData("Respawn", 1)]
    public void DeadPlayer_PressesReturn_CanWrite(string bar, int frames, bool isReleasedInSameFrame = false)
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == (bar == "Killed" ? bar : "Revive"));
        if (bar == "Respawn")
            Scenes.FindFirst<ReviveUIHandler>()!.ContinueButton.Click();
        run.Frames(frames);
        Input.FeedKey(Key.Return, true);
        if (!isReleasedInSameFrame)
            run.Frames(1);
        Input.FeedKey(Key.Return, false);
        run.Frames(2);
        Input.FeedText("Nice");
        Press(Key.Space);
        Input.FeedText(" shot");
        Press(Key.Return);
        run.Until(() => QBGameControllerBase.ChatLog.Lines.LastOrDefault()?.Text == "Nice shot", seconds: 5);
        Assert.Equal(bar, Windows.Last());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The chat closed before the mouse button was released, and the text became part of the next message.</summary>
    [Fact]
    public void DeadPlayer_ClicksButtonsOfChat_SendsMessage()
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        run.Frames(3);
        Press(Key.T);
        Input.FeedText("Nice");
        run.Frames(2);
        var line = InputField.Active!.FindAbove<SendMessageControl>()!;
        Click("Channel");
        Input.FeedText(" shot");
        run.Frames(2);
        Click("Send");
        run.Until(() => QBGameControllerBase.ChatLog.Lines.LastOrDefault() is { Type: not QBGameMsgType.Chat, Text: "Nice shot" },
            seconds: 5);
        Assert.False(line.Object.ActiveSelf);
        Assert.Equal("Revive", Windows.Last());
        Assert.Empty(run.TakeErrors());

        void Click(string name)
        {
            var button = line.Object.Find(name)!.Rect;
            Input.FeedPointer(button.ToScreen((button.Min + button.Max) / 2));
            run.Frames(1);
            Input.FeedKey(Key.MouseLeft, true);
            run.Frames(5);
            Input.FeedKey(Key.MouseLeft, false);
            run.Frames(2);
        }
    }

    /// <summary>
    /// The first bar closes by itself. Players who pressed its key or button a moment too late declined the offer on the next bar, and
    /// lost their boosters.
    /// </summary>
    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Escape)]
    [InlineData(Key.MouseLeft)]
    public void DeadPlayer_ContinuesTooLate_KeepsOffer(Key key)
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        var button = Scenes.FindFirst<ReviveUIHandler>()!.ContinueButton.Rect;
        Input.FeedPointer(button.ToScreen((button.Min + button.Max) / 2));
        run.Frames(30);
        Press(key);
        Assert.Equal("Revive", Windows.Last());
        AwaitReviveButtons();
        Press(key);
        Assert.Equal("Respawn", Windows.Last());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Experienced players press the key once for each bar, without looking. The offer ignored their second press, so they became ghosts.
    /// </summary>
    [Theory, InlineData(1), InlineData(5)]
    public void DeadPlayer_PressesKeyInRhythm_PlaysAgain(int frameTime)
    {
        run.FrameTime = frameTime;
        Die();
        run.Until(static () => Scenes.FindFirst<DeathMessage>()?.GoOnButton.IsInteractable == true);
        Press(Key.Space);
        // Each press takes two frames. The second one is 0.15 s after the first, and only a double press.
        run.Frames(15 / frameTime - 2);
        Press(Key.Space);
        Assert.Equal("Revive", Windows.Last());
        // 0.25 s after the first press.
        run.Frames(10 / frameTime - 2);
        Press(Key.Space);
        Assert.Equal("Respawn", Windows.Last());
        Press(Key.Space);
        run.Until(static () => Avatar.CurrentState is not (AvatarRuntimeState.Dead or AvatarRuntimeState.Revive));
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The button that removes the checkpoint appears where the player accepts the offer.</summary>
    [Fact]
    public void DeadPlayer_AcceptsOfferTooLate_KeepsCheckpoint()
    {
        run.Leave();
        run.RestartWith(static () =>
        {
            var world = TestArenas.All["pitch-kills"]();
            world.Create(WorldObjectType.CheckPoint, world.Root.Id, new(0, 6, 24));
            return world;
        });
        Join();
        var player = QBGameControllerBase.LocalPlayer;
        player.SetCheckpoint(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CheckPoint).Single().Id);
        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn);
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        run.Frames(3);
        var offer = Scenes.FindFirst<ReviveUIHandler>()!.WatchAdButton.Rect;
        // At its left end, because the button for the menu is at the right one.
        Input.FeedPointer(offer.ToScreen(new(offer.Min.X + 10, (offer.Min.Y + offer.Max.Y) / 2)));
        run.Until(() => Windows.LastOrDefault() == "Respawn", seconds: 20);
        run.Frames(3);
        Press(Key.MouseLeft);
        Assert.NotNull(player.GetCheckpoint());
        run.Frames(60);
        Press(Key.MouseLeft);
        Assert.Null(player.GetCheckpoint());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The key was pressed to walk or to see the players, not to select buttons, even if it repeats.</summary>
    [Theory]
    [InlineData(Key.Up, false)]
    [InlineData(Key.Tab, false)]
    [InlineData(Key.Up, true)]
    [InlineData(Key.Tab, true)]
    public void Player_KilledWhileHoldingKey_ContinuesAsUsual(Key key, bool pressesAgain)
    {
        Input.FeedKey(key, true);
        run.Frames(2);
        Die();
        run.Until(() => Windows.LastOrDefault() == "Killed");
        if (pressesAgain)
        {
            run.Frames(10);
            Input.FeedKey(key, false);
            run.Frames(10);
            Input.FeedKey(key, true);
        }
        run.Frames(3);
        Assert.Equal(["Killed"], Windows);
        run.Until(() =>
        {
            Input.FeedKey(key, true, repeat: true);
            return Windows.LastOrDefault() == "Revive";
        }, seconds: 20);
        AwaitReviveButtons();
        Press(Key.Space);
        Assert.Equal("Respawn", Windows.Last());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Holding the key for the player lists, or an arrow key to walk on, moved the focus. Then the space bar started an ad or opened the menu.
    /// </summary>
    [Theory]
    [InlineData(Key.Tab)]
    [InlineData(Key.Right)]
    public void DeadPlayer_HoldsKeyOfGame_RespawnsWithSpace(Key key)
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        Hold();
        Press(Key.Space);
        Assert.Equal("Respawn", Windows.Last());
        Hold();
        Press(Key.Space);
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        run.Frames(2);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());

        void Hold()
        {
            Input.FeedKey(key, true);
            for (int i = 0; i < 3; i++)
            {
                run.Frames(30);
                Input.FeedKey(key, true, repeat: true);
            }
            run.Frames(2);
            Input.FeedKey(key, false);
            run.Frames(2);
        }
    }

    [Fact]
    public void DeadPlayer_PressesNothing_BecomesGhostUntilRespawn()
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        Scenes.FindFirst<ReviveUIHandler>()!.ContinueButton.Click();
        run.Until(() => Avatar.CurrentState != AvatarRuntimeState.Dead);
        Assert.Equal(AvatarRuntimeState.Ghost, Avatar.CurrentState);
        Press(Key.Space);
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        run.Frames(2);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// The player was killed while watching an ad for it in the menu. It disappeared as soon as they continued. Without other boosters, they
    /// were still offered another ad to keep it.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void DeadPlayer_GetsBooster_KeepsItForNextLife(bool hadOther)
    {
        var (boosts, offer) = (QBGameControllerBase.LocalPlayer.BoostController, Scenes.FindFirst<KeepOffer>()!);
        if (hadOther)
            boosts.ActivateBoost(BoostType.JumpPowerFloatMultiplier);
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        boosts.ActivateBoost(BoostType.MovementSpeedFloatMultiplier);
        Assert.Equal(hadOther, offer.IsWanted);
        Scenes.FindFirst<ReviveUIHandler>()!.ContinueButton.Click();
        Assert.Equal([BoostType.MovementSpeedFloatMultiplier], boosts.GetActiveBoosts().Select(boost => boost.Type));
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData("Revive", AvatarRuntimeState.Revive)]
    [InlineData("Respawn", AvatarRuntimeState.Ghost)]
    [InlineData("BriefAdvertisement", AvatarRuntimeState.ReviveWait)]
    public void DeadPlayer_RoundEnds_SeesWinnerAndPlaysNextRound(string window, AvatarRuntimeState state)
    {
        using SimulatedClient one = SimulatedClient.Join(run.Server, "Two"), other = SimulatedClient.Join(run.Server, "Three");
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        if (window == "Respawn")
            Scenes.FindFirst<ReviveUIHandler>()!.ContinueButton.Click();
        else if (window == "BriefAdvertisement")
            Scenes.FindFirst<ReviveUIHandler>()!.WatchAdButton.Click();
        run.Until(() => Windows.LastOrDefault() == window && Avatar.CurrentState == state);
        one.Die(other);
        run.Until(() => Scenes.FindFirst<DebriefingWinnerGUI>() is not null);
        run.Until(() => !Windows.Any());
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Wait);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Offers would cover the poster until the next round.</summary>
    [Fact]
    public void Player_DiesAfterRoundEnd_GetsNoOffers()
    {
        using SimulatedClient one = SimulatedClient.Join(run.Server, "Two"), other = SimulatedClient.Join(run.Server, "Three");
        one.Die(other);
        run.Until(() => QBGameControllerBase.Game.IsRoundOver);
        Avatar.SetTransform(new(0, -1000, 0), Quaternion.Identity);
        run.Until(() => Avatar.IsInMode(SpawnRoleModeType.Dead));
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player gives up while trying a tier, and somebody wins before the server has ended the trial.</summary>
    [Fact]
    public void Trial_EndsAfterRound_PlayerGetsNoOffers()
    {
        using SimulatedClient one = SimulatedClient.Join(run.Server, "Two"), other = SimulatedClient.Join(run.Server, "Three");
        QBGameControllerBase.OperationRequests.TogglePreviewTier();
        run.Until(() => TierTrial.IsOn);
        other.HasHit(one.Actor);
        using (run.PauseRoom())
        {
            one.Send(new PostGameMsg(QBGameMsgType.AvatarKilled,
                new() { { 0, one.Actor }, { 1, other.Actor }, { 2, (byte)PlayerKilledByType.Sword } }));
            Press(Key.K);
            run.Frames(2);
            Assert.True(TierTrial.IsOn && Avatar.IsInMode(SpawnRoleModeType.Dead));
        }
        run.Until(() => QBGameControllerBase.Game.IsRoundOver, seconds: 10);
        run.Until(() =>
        {
            Assert.DoesNotContain("Respawn", Windows);
            return !QBGameControllerBase.Game.IsRoundOver;
        });
        run.Frames(20);
        Assert.Empty(Windows);
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player chose a class, gave up while trying a tier, and got the class before the server had ended the trial.</summary>
    [Fact]
    public void Trial_EndsAfterNewClassArrives_PlayerGetsNoOffers()
    {
        QBGameControllerBase.OperationRequests.TogglePreviewTier();
        run.Until(() => TierTrial.IsOn);
        using (run.PauseRoom())
        {
            QBGameControllerBase.LocalPlayer.CreateSpawnRole(
                QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator)[1].Id);
            Press(Key.K);
            run.Frames(2);
            Assert.True(TierTrial.IsOn && Avatar.IsInMode(SpawnRoleModeType.Dead));
        }
        run.Until(() => !TierTrial.IsOn);
        run.Frames(20);
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Its pictures continued after the respawn, and offered classes that the player could no longer use.</summary>
    [Fact]
    public void TrialCelebration_PlayerDies_Closes()
    {
        QBGameControllerBase.OperationRequests.TogglePreviewTier();
        run.Until(() => TierTrial.IsOn);
        TierUnlockedPopupController.Open(Scenes.FindFirst<UIStack>()!, GamePassTier.Tier1, wasPurchased: false, wasTempUnlocked: true);
        Assert.Equal("TierUnlocked", Windows.Last());
        Die();
        run.Until(() => Windows.Last() == "Revive");
        // Players who revive can still use the tier.
        Assert.Contains("TierUnlocked", Windows);
        AwaitReviveButtons();
        Press(Key.Space);
        run.Until(() => Windows.Last() == "Respawn");
        Assert.Equal(["Respawn"], Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player chose it just before they died.</summary>
    [Fact]
    public void DeadPlayer_NewClassArrives_PlaysWithoutOffers()
    {
        Die();
        run.Until(() => Windows.LastOrDefault() == "Revive");
        TakeTrialClass();
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The next kill didn't count, because the server still took the player for dead.</summary>
    [Fact]
    public void DeadPlayer_ReturnsToDefaultClass_CanBeKilledAgain()
    {
        using var other = SimulatedClient.Join(run.Server, "Two");
        var player = QBGameControllerBase.LocalPlayer;
        // From a window during play, after unlocking the class.
        player.CreateSpawnRole(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator)[1].Id);
        run.Until(() => player.WoId != player.DefaultSpawnRoleId && Avatar.CurrentState == AvatarRuntimeState.Playing);
        Die();
        player.SetActiveSpawnRole(player.DefaultSpawnRoleId);
        run.Until(() => player.WoId == player.DefaultSpawnRoleId && Avatar.CurrentState == AvatarRuntimeState.Playing);
        // The server rejects a second death within half a second.
        run.Settle();
        Thread.Sleep(600);
        Die();
        run.Settle();
        other.Settle();
        Assert.Equal(2, other.Received<GameMsgPosted>().Count());
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players began the next round below the world, or inside the ground.</summary>
    [Theory, InlineData(1), InlineData(2)]
    public void RoundEnd_GroundAtStartDestroyed_NextRoundBeginsAtStart(int layers)
    {
        JoinOnBrittleGround(layers);
        using SimulatedClient one = SimulatedClient.Join(run.Server, "Two"), other = SimulatedClient.Join(run.Server, "Three");
        var start = Avatar.WorldPosition;
        DestroyGround();
        one.Die(other);
        run.Until(() => QBGameControllerBase.Game.IsRoundOver);
        run.Until(() => Avatar.WorldPosition.Y < start.Y - 2);
        run.Until(() => !QBGameControllerBase.Game.IsRoundOver);
        run.Frames(20);
        Assert.Equal(AvatarRuntimeState.Playing, Avatar.CurrentState);
        Assert.InRange(Vector3.Distance(start, Avatar.WorldPosition), 0, 0.2f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player fell into the same hole again.</summary>
    [Fact]
    public void DeadPlayer_GroundAtSafeSpotDestroyed_GetsNoRevival()
    {
        JoinOnBrittleGround(layers: 1);
        DestroyGround();
        run.Until(() => Avatar.IsInMode(SpawnRoleModeType.Dead));
        Assert.Equal(AvatarRuntimeState.Dead, Avatar.CurrentState);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The poster covered the menu, or players couldn't close the menu before the next round.</summary>
    [Fact]
    public void Debriefing_MenuOpen_WaitsUntilItCloses()
    {
        var (game, screens) = (QBGameControllerBase.Game, QBGameControllerBase.PlayModeUI!);
        bool IsPosterShownAfterEscape()
        {
            bool wasMenuOpen = screens.InLobbyState;
            // Menus ignore keys shortly after they have opened.
            run.Until(() =>
            {
                Press(Key.Escape);
                return screens.InLobbyState != wasMenuOpen;
            });
            run.Frames(2);
            return Scenes.FindFirst<DebriefingWinnerGUI>() is not null;
        }
        Assert.False(IsPosterShownAfterEscape());
        game.NetworkGameStateListener.ChangeState(
            QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds, 20_000, fromSnapshot: false);
        game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
        Assert.Equal([true, false, false], Enumerable.Range(0, 3).Select(_ => IsPosterShownAfterEscape()));
        // The next round ends without a winner before the menu closes.
        Assert.False(IsPosterShownAfterEscape());
        game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
        game.OnWinningConditionFulfilled.All!.Invoke(null);
        Assert.False(IsPosterShownAfterEscape());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Debriefing_NextRoundHasNoWinner_ForgetsPreviousWinner()
    {
        var game = QBGameControllerBase.Game;
        var screen = Scenes.FindFirst<WinningConditionDebriefing>()!.Object;
        game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
        Reopen();
        Assert.NotNull(Scenes.FindFirst<DebriefingWinnerGUI>());
        game.OnWinningConditionFulfilled.All!.Invoke(null);
        Reopen();
        Assert.Null(Scenes.FindFirst<DebriefingWinnerGUI>());

        void Reopen()
        {
            screen.SetActive(false);
            run.Frames(2);
            screen.SetActive(true);
            run.Frames(2);
        }
    }

    /// <summary>After an interruption, the poster covered the running round, and the player couldn't move.</summary>
    [Fact]
    public void Debriefing_NextRoundHasBegun_IsNotShown()
    {
        var (game, now) = (QBGameControllerBase.Game, QBNetworkGame.ServerTimeInMilliSeconds);
        game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
        game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, now - 10_000, 10_000, fromSnapshot: false);
        game.NetworkGameStateListener.ChangeState(QBGameStateType.Round, now, 60_000, fromSnapshot: false);
        run.Frames(5);
        Assert.Null(Scenes.FindFirst<DebriefingWinnerGUI>());
        Assert.Empty(run.TakeErrors());
    }

    void Join()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.CanSafelySpawn);
    }

    void JoinOnBrittleGround(int layers)
    {
        run.Leave();
        run.RestartWith(() =>
        {
            var world = TestArenas.All["pitch-kills"]();
            world.Remove(world.Objects.First(thing => thing.WorldObjectType == WorldObjectType.CubeModelPrototypeTerrain));
            var land = from x in Enumerable.Range(-9, 19)
                       from y in Enumerable.Range(2 - layers, layers)
                       from z in Enumerable.Range(-9, 19)
                       select KeyValuePair.Create(new IntVector(x, y, z), new CubeCell(Brittle));
            world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, world.Root.Id, Vector3.Zero, world.CreatePrototype(land, 4));
            return world;
        });
        Join();
    }

    /// <summary>Two rockets make a hole in one layer of ground, or a crater in two.</summary>
    static void DestroyGround()
    {
        foreach (int depth in (int[])[0, 3])
            QBGameControllerBase.Game.World.RuntimeEventManager!.SendRuntimeEvent(
                new ExplosionEvent(RuntimeEventType.Bazooka, Avatar.WorldPosition - depth * Vector3.UnitY, Vector3.UnitY));
    }

    void TakeTrialClass()
    {
        QBGameControllerBase.OperationRequests.TogglePreviewTier();
        QBGameControllerBase.LocalPlayer.CreateSpawnRole(
            QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator)[0].Id);
        run.Until(() => TierTrial.IsInTempClass && Avatar.CurrentState == AvatarRuntimeState.Playing);
        run.Frames(2);
    }

    /// <summary>At first, the bar ignores input that was meant for the previous one.</summary>
    void AwaitReviveButtons() => run.Until(static () => Scenes.FindFirst<ReviveUIHandler>()!.ContinueButton.IsInteractable);

    static void Die() => Avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);

    void Press(Key key)
    {
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(1);
    }
}
