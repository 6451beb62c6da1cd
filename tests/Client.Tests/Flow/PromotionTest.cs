/*
 * Runs a whole game with its server to check when ads and promotions open, and that play, the menu
 * or quitting carries on afterwards. A test chooses the server's options, joins, and waits for
 * IsInitialized before it touches the static members of QBGameControllerBase, which the tests
 * share as their view of the game. From there it alternates actions with Until or Frames, which
 * let the game advance until the effect can be seen. Most tests end by checking that the run has
 * collected no errors.
 */
using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Flow;

/// <summary>Ads and promotions between the parts of the game.</summary>
public sealed class PromotionTest
{
    /// <summary>
    /// The limits lie between neighbouring cases. A guest (null) sees a promotion after 10 seconds
    /// but an ad only somewhere between 100 and 200, while player One gets the promotion between
    /// 100 and 200 and no ad on respawn at all. On an embedded page, the limit for One is between
    /// 50 and 70 seconds, even with both options off.
    /// </summary>
    [Theory]
    [InlineData("nothing", null, 1000, "")]
    [InlineData("promotions", null, 10, "Promotion")]
    [InlineData("ads", null, 100, "")]
    [InlineData("ads", null, 200, "Advertisement")]
    [InlineData("promotions", "One", 100, "")]
    [InlineData("promotions", "One", 200, "Promotion")]
    [InlineData("ads", "One", 200, "")]
    [InlineData("promotions to nowhere", null, 10, "")]
    [InlineData("promotions to nowhere", "One", 200, "")]
    [InlineData("page", "One", 50, "")]
    [InlineData("page", "One", 70, "Promotion")]
    public void Promotions_PlayerRespawns_AreShownOnceIfEnabled(string shown, string? player, float secondsPlayed, string window)
    {
        using var run = new RunningGame(options =>
        {
            (options.ShowsAds, options.ShowsPromotions) = (shown == "ads", shown.StartsWith("promotions", StringComparison.Ordinal));
            // Without pages, an enabled promotion has nothing to link to, so no window may open
            // however long the player has played.
            if (shown != "promotions to nowhere")
                AddPages(options);
        });
        run.Join(player);
        run.Until(() => QBGameControllerBase.IsInitialized);
        // By default, new players see no ads.
        QBClientSettings.ClientSettingFlags |= ClientSettingFlags.AdEnabledForFirstTimeUsers;
        QBGameControllerBase.GameSessionData!.embedded = shown == "page";
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        // Sets the time played directly instead of waiting for it. The controller must have it
        // before the death below.
        Scenes.FindFirst<DeathPromotionController>()!.Timer = secondsPlayed;

        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        // The avatar is still playing when the kill is requested. Without first seeing the death,
        // the next wait would end at once in the cases that expect no window.
        run.Until(() => Windows.Contains("Respawn") || Avatar.CurrentState == AvatarRuntimeState.Dead);
        run.Until(() => window == "" ? Avatar.CurrentState == AvatarRuntimeState.Playing : Windows.LastOrDefault() == window);
        // Only the promotion needs a click. The ad has to close without input, or the next wait
        // would fail.
        if (window == "Promotion")
            Scenes.FindFirst<PromotionPopup>()!.ContinueButton.Click();
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        run.Frames(2);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Promotion_GuestSawAd_WaitsUntilPlayerIsReady()
    {
        using var run = new RunningGame(ShowAll);
        run.Join(null);
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.GameSessionData!.embedded = true;
        QBClientSettings.ClientSettingFlags |= ClientSettingFlags.AdEnabledForFirstTimeUsers;
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        Scenes.FindFirst<DeathPromotionController>()!.Timer = 200;
        Avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Environmental);
        // Either the offer to revive or the boost menu can come first. If it is the offer, it is
        // declined to reach the menu.
        run.Until(() => Scenes.FindFirst<DeathUIBoostMenuController>() != null || Scenes.FindFirst<ReviveUIHandler>() != null);
        Scenes.FindFirst<ReviveUIHandler>().OrNull()?.ContinueButton.Click();
        run.Until(() => Scenes.FindFirst<DeathUIBoostMenuController>() != null);
        // The player opens the menu, and continues from there.
        Scenes.FindFirst<DeathUIBoostMenuController>()!.MenuButton.Click();
        run.Frames(2);
        Assert.Equal((AvatarRuntimeState.Ghost, true), (Avatar.CurrentState, QBGameControllerBase.PlayModeUI!.InLobbyState));
        Scenes.FindFirst<PlayButton>()!.Play();
        // The button remembers the press while the player has to wait.
        run.Until(() => Scenes.FindFirst<PromotionPopup>() != null);
        Assert.Equal(["Sign up", "Log in", "Our page"], Scenes.FindFirst<PromotionPopup>()!.Object.GetAllBelow<PageButton>()
            .Select(static page => page.Object.GetBelow<Text>()!.Value));
        Scenes.FindFirst<PromotionPopup>()!.ContinueButton.Click();
        run.Until(() => Windows.LastOrDefault() == "ReadyToPlay");
        // Gives the game time to start by itself, which it must not do before the player confirms.
        run.Frames(5);
        Assert.True(QBGameControllerBase.PlayModeUI!.InLobbyState);
        Scenes.FindFirst<ContinueButtonLockCursor>()!.Button.Click();
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        Assert.Empty(Windows);
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Promotion_PlayerHasAccount_AdIsOptional(bool seesIt)
    {
        using var run = new RunningGame(ShowAll);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBClientSettings.ClientSettingFlags |= ClientSettingFlags.AdEnabledForFirstTimeUsers;
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        Scenes.FindFirst<DeathPromotionController>()!.Timer = 200;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        run.Until(() => Scenes.FindFirst<PromotionPopup>() != null);
        var popup = Scenes.FindFirst<PromotionPopup>()!;
        (seesIt ? popup.ViewAdButton! : popup.ContinueButton).Click();
        // No frame runs between the click and this check, so the ad has to open within the click
        // itself. Continuing instead must open none.
        Assert.Equal(seesIt, Windows.Contains("Advertisement"));
        run.Until(() => Avatar.CurrentState == AvatarRuntimeState.Playing);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PlayButton_AdsEnabled_ShowsAdBeforePlay()
    {
        using var run = new RunningGame(options => options.ShowsAds = true);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBClientSettings.ClientSettingFlags |= ClientSettingFlags.AdEnabledForFirstTimeUsers;
        run.Frames(2);
        Scenes.FindFirst<LobbyStateController>()!.Object.GetAllBelow<LobbyStateButton>()
            .Find(button => button.Button != null)!.Button!.Click();
        Assert.Equal("Advertisement", Windows.Last());
        run.Until(() => !Windows.Contains("Advertisement"));
        // The press on the lobby button still counts after the ad: its menu is the one window
        // left.
        Assert.Equal(["TeamMenu"], Windows);
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Quit_AdsEnabled_ShowsAdUnlessOneWasJustSeen(bool hasSeen)
    {
        using var run = new RunningGame(options => options.ShowsAds = true);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        if (hasSeen)
        {
            // The result is ignored, because the next line watches the windows to learn when the
            // ad is over.
            QBGameControllerBase.AdManager!.RequestInterstitial(static _ => { }, AdContext.None);
            run.Until(() => !Windows.Any());
        }
        Scenes.FindFirst<CloseApp>()!.Close();
        Scenes.FindFirst<ConfirmationPopup>()!.Ok();
        // Quitting must go through in both cases. Only the ad in between depends on whether one
        // was seen before.
        Assert.Equal(!hasSeen, Windows.Contains("Advertisement"));
        run.Until(() => Loop.Quitting);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Window_ClosedWhileOthersPlay_AsksForConfirmationOnce()
    {
        using var run = new RunningGame();
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        int players = 1;
        // Replaces the count of players, so the test can change it without a second client.
        CloseApp.CountPlayers = () => players;
        try
        {
            Assert.True(CloseApp.MayCloseWindow());
            players = 2;
            Assert.False(CloseApp.MayCloseWindow());
            Scenes.FindFirst<ConfirmationPopup>()!.Cancel();
            run.Until(() => Scenes.FindFirst<ConfirmationPopup>() == null);
            // Cancelling makes the game ask again. If the question is still open at the next
            // attempt, the window may close.
            Assert.False(CloseApp.MayCloseWindow());
            Assert.True(CloseApp.MayCloseWindow());
        }
        finally
        {
            // The field is static and would otherwise keep this test's count for later tests.
            CloseApp.CountPlayers = null;
        }
    }

    static void ShowAll(ServerOptions options)
    {
        options.ShowsAds = options.ShowsPromotions = true;
        AddPages(options);
    }

    static void AddPages(ServerOptions options)
    {
        foreach (var page in Enum.GetValues<SitePage>().Where(static page => page != SitePage.Sister))
            options.Pages[page] = new("https://example.org/");
    }

    /// <summary>
    /// Looked up at each use, so a condition passed to Until sees the current avatar. It needs a
    /// local player who already has one.
    /// </summary>
    static QBAvatarLocal Avatar => QBGameControllerBase.LocalPlayer.PlayAvatar!;

    /// <summary>
    /// Leaves out the first two names on the stack, so empty means that nothing lies above those.
    /// With three names, only the last is returned.
    /// </summary>
    static IEnumerable<string> Windows => Scenes.FindFirst<UIStack>()!.Names.Skip(2);
}
