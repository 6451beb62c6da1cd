using System.Collections;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Shows who has won a round: first in the world, then on a poster until shortly before the next round. If the player has the menu or
/// another window open, the poster appears when it closes.
/// </summary>
public sealed class WinningConditionDebriefing : Component
{
    const float FadeTime = 0.3f;

    /// <summary>
    /// The poster disappears this many milliseconds before the next round, to show the countdown. Runs have their own countdown.
    /// </summary>
    static int LeavesBefore => WinningConditionControl.HasRuns ? 0 : 3000;

    /// <summary>Seconds to wait for the message that the round has ended, which arrives separately.</summary>
    const float MaxWait = 2.5f;

    QBNetworkGame game = null!;
    RoundResult? result;
    float endedAt;

    /// <summary>When the round that has been won began, in ms of the server's clock.</summary>
    int begunAt;

    bool isDue, hidesAvatar;

    public required CanvasGroup Group { get; set; }

    public required DebriefingWinnerGUI Debriefing { get; set; }

    public required AvatarCapture CaptureCamera { get; set; }

    /// <summary>Has a <see cref="WinnerGlow"/> component.</summary>
    public required SceneObject GlowTemplate { get; set; }

    static bool IsMenuOpen => QBGameControllerBase.PlayModeUI is { InLobbyState: true };

    /// <summary>Whether the poster is visible.</summary>
    public bool IsShown => Debriefing.Object.ActiveSelf;

    /// <summary>After an interruption, the next round may already have begun.</summary>
    bool IsNews => game.IsRoundOver ? game.NetworkGameStateListener.TimeLeftMS > LeavesBefore
        : game.NetworkGameStateListener.StartTime == begunAt && Time.Now - endedAt < MaxWait;

    protected override void OnCreate()
    {
        game = QBGameControllerBase.Game;
        game.OnWinningConditionFulfilled += OnWinningConditionReceived;
    }

    protected override void OnDestroy() => game.OnWinningConditionFulfilled -= OnWinningConditionReceived;

    protected override void OnEnable()
    {
        Clear();
        isDue = result is not null;
    }

    protected override void OnDisable() => Clear();

    protected override void Update()
    {
        if (isDue)
        {
            isDue = false;
            if (IsNews)
                StartRoutine(ShowDebriefing(result!));
        }
        if (!IsShown)
            return;
        // Players can skip the poster by opening the menu.
        if (IsMenuOpen || !BackButtonManager.IsTaken && QBInputWrapper.GetBooleanControlDown(PavuroControls.LobbyMenu))
        {
            Clear();
            QBGameControllerBase.PlayModeUI?.InLobbyState = true;
            return;
        }
        LeavePlayModeButton.HandleKey(this);
        QBInputWrapper.SuppressShortcutKeys();
        QBInputWrapper.SuppressInGameInput();
    }

    void OnWinningConditionReceived(RoundResult? ended)
    {
        // The previous round's winner is outdated.
        (result, isDue) = (null, false);
        Clear();
        if (!SessionState.IsInPlay)
            return;
        if (QBClientSettings.ReviveEnabled)
            QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.ResetSafePostions();
        if (ended is null)
            return;
        // Offers to dead players are outdated, too.
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI);
        (result, endedAt, begunAt, isDue) = (ended, Time.Now, game.NetworkGameStateListener.StartTime, true);
        bool hasWon = ended.Players.Contains(QBGameControllerBase.LocalPlayer);
        Styles.PlayFanfare(hasWon ? SoundStyle.RoundWon : SoundStyle.RoundLost);
        if (ended.PosterDelay > 0)
            WinnerGlow.Start(GlowTemplate, ended);
    }

    IEnumerator ShowDebriefing(RoundResult result)
    {
        // Starts immediately, because the winner may leave before the poster appears.
        StartRoutine(CaptureCamera.Capture(result));
        while (IsMenuOpen || Time.Now - endedAt < result.PosterDelay)
            yield return null;
        if (!IsNews)
        {
            Clear();
            yield break;
        }
        Debriefing.Object.SetActive(true);
        Debriefing.Show(result);
        yield return pTween.To(FadeTime, 0, 1, alpha => Group.Alpha = alpha);
        ShowOwnAvatar(false);
        while (IsNews)
        {
            if (game.IsRoundOver)
                Debriefing.TimerText.Value = TM.GetTextWithValues("Round starts in: {0}",
                    game.NetworkGameStateListener.CountdownInSeconds);
            yield return null;
        }
        ShowOwnAvatar(true);
        yield return pTween.To(FadeTime, 1, 0, alpha => Group.Alpha = alpha);
        Clear();
    }

    /// <summary>Hides the local player's avatar, because only its legs would be visible below the poster.</summary>
    void ShowOwnAvatar(bool isShown)
    {
        if (hidesAvatar != isShown)
            return;
        hidesAvatar = !isShown;
        QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar?.Body?.Visible = isShown;
    }

    void Clear()
    {
        StopAllRoutines();
        ShowOwnAvatar(true);
        Group.Alpha = 0;
        Debriefing.Object.SetActive(false);
        CaptureCamera.Forget();
    }
}
