using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// When a round is over, everybody sees who has won: first where he stands, then on a poster until shortly before the next one begins.
/// Who has a window open then sees it as soon as he closes that.
/// </summary>
public sealed class WinningConditionDebriefing : Component
{
    const float FadeTime = 0.3f;

    /// <summary>It goes so many ms before the next round, which is then counted down to. Runs have a countdown of their own.</summary>
    static int LeavesBefore => WinningConditionControl.HasRuns ? 0 : 3000;

    /// <summary>Seconds until the end of the round is announced, too: that comes on its own.</summary>
    const float LongestWait = 2.5f;

    QBNetworkGame game = null!;
    RoundResult? result;
    float endedAt;
    bool isDue, hidesFigure;

    public required CanvasGroup Group { get; set; }

    public required DebriefingWinnerGUI Debriefing { get; set; }

    public required AvatarCapture CaptureCamera { get; set; }

    /// <summary>With a <see cref="WinnerGlow"/>.</summary>
    public required SceneObject GlowTemplate { get; set; }

    bool IsNews => PlayWait.RoundHasEnded ? game.NetworkGameStateListener.TimeLeftMS > LeavesBefore : Time.Now - endedAt < LongestWait;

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
        if (isDue && Time.Now - endedAt >= result!.PosterDelay)
        {
            isDue = false;
            if (IsNews)
                StartRoutine(ShowDebriefing(result));
        }
        if (!Debriefing.Object.ActiveSelf)
            return;
        // Who has seen enough opens the menu.
        if (!BackButtonManager.IsTaken && QBInputWrapper.GetBooleanControlDown(PavuroControls.LobbyMenu))
        {
            Clear();
            QBGameControllerBase.PlayModeUI?.InLobbyState = true;
            return;
        }
        QBInputWrapper.SuppressShortcutKeys();
        QBInputWrapper.SuppressInGameInput();
    }

    void OnWinningConditionReceived(RoundResult? ended)
    {
        // How the round before was won is no news any more.
        result = null;
        if (!SessionState.IsPlayed)
            return;
        if (QBClientSettings.ReviveEnabled)
            QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value.ResetSafePostions();
        if (ended is null)
            return;
        // What the dead were asked is over, too.
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI);
        Clear();
        (result, endedAt, isDue) = (ended, Time.Now, true);
        bool hasWon = ended.Players.Contains(QBGameControllerBase.LocalPlayer);
        Styles.PlayFanfare(hasWon ? SoundStyle.RoundWon : SoundStyle.RoundLost);
        if (ended.PosterDelay > 0)
            WinnerGlow.Start(GlowTemplate, ended);
    }

    IEnumerator ShowDebriefing(RoundResult result)
    {
        Debriefing.Object.SetActive(true);
        Debriefing.Show(result);
        StartRoutine(CaptureCamera.Capture(result));
        yield return pTween.To(FadeTime, 0, 1, alpha => Group.Alpha = alpha);
        ShowOwnFigure(false);
        while (IsNews)
        {
            if (PlayWait.RoundHasEnded)
                Debriefing.TimerText.Value = TM.GetTextWithValues("Round starts in: {0}",
                    game.NetworkGameStateListener.CountdownInSeconds);
            yield return null;
        }
        ShowOwnFigure(true);
        yield return pTween.To(FadeTime, 1, 0, alpha => Group.Alpha = alpha);
        Clear();
    }

    /// <summary>Of whoever looks on, only the legs would be left below the poster.</summary>
    void ShowOwnFigure(bool isShown)
    {
        if (hidesFigure != isShown)
            return;
        hidesFigure = !isShown;
        QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar?.Body?.Visible = isShown;
    }

    void Clear()
    {
        StopAllRoutines();
        ShowOwnFigure(true);
        Group.Alpha = 0;
        Debriefing.Object.SetActive(false);
        CaptureCamera.Forget();
    }
}
