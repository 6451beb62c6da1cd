using System.Collections;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the player's crystals and the progress toward the tiers, in lobby and menu. Hidden if the game has no crystals.</summary>
public sealed class GamePassesUI : Component
{
    /// <summary>The parent of all visible elements.</summary>
    public required SceneObject Panel { get; set; }

    public required GameTierProgressBar TierProgressBar { get; set; }

    /// <summary>Below the crystals: shows the player's rank in the high scores after they have gained some.</summary>
    public required GamePassesTextBubble RankBubble { get; set; }

    /// <summary>Whether an arrow points at a tier that the player has reached, and tips are shown.</summary>
    public bool ShowsArrow { get; set; } = true;

    /// <summary>Whether the game has tiers and the player may see them.</summary>
    public static bool IsOffered => GamePassesManager.GamePassesActive && GamePassProgressionController.IsProgressionEnabled;

    protected override void OnCreate() => TierProgressBar.OnArrived += () =>
    {
        if (ShowsArrow && TierUnlockedPopupController.IsDue)
            UpdateArrow();
        else if (GamePassesManager.PlayerPlanetData is { Rank: > 0 and var rank })
            StartRoutine(ShowRank(rank));
    };

    protected override void OnEnable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate += Show;
        TierUnlockedPopupController.UpdateHighestTierRewardShown();
        Show();
        if (ShowsArrow)
            StartRoutine(PointOut());
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
    }

    IEnumerator PointOut()
    {
        // Gives the player a moment to look around.
        yield return Wait.Seconds(1);
        UpdateArrow();
        ShowTip();
    }

    /// <summary>Points the arrow at a reached tier that hasn't been celebrated yet, once the bar has filled up to it.</summary>
    void UpdateArrow()
    {
        foreach (var segment in TierProgressBar.Segments)
            segment.Arrow.SetActive(
                !TierProgressBar.IsMoving && TierUnlockedPopupController.IsDue
                    && segment.Tier == GamePassesManager.PlayerPlanetData?.GamePassTier);
    }

    /// <summary>Once per session, tells players that they can try the next tier, or why crystals don't unlock tiers.</summary>
    void ShowTip()
    {
        ref bool hasShownTip = ref SessionState.Get<PerSession>().HasShownTip;
        if (hasShownTip || GamePassesManager.PlayerPlanetData is not { } own)
            return;
        hasShownTip = true;
        var segments = TierProgressBar.Segments;
        if (segments.Exists(static segment => segment.TryOfferFreeTry()))
            return;
        var ownBubble = segments[Math.Max(0, (int)own.GamePassTier - 1)].Bubble;
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            ownBubble.Activate(TM._(TierProgressSegment.BuildModeText));
        else if (QBGameControllerBase.IsTouristSession)
            segments[0].Bubble.Activate(GuestInformation.CanSignUp ? TM._("Sign up to be able to save progression")
                : TM._("You're playing as a guest, so nothing will be saved."));
        else if (!GameTierProgressBar.IsLeading)
            ownBubble.Activate(TM._(TierProgressSegment.BetaModeText));
    }

    /// <summary>Waits until no other notification is visible.</summary>
    IEnumerator ShowRank(int rank)
    {
        while (NotificationController.IsShowing)
            yield return null;
        RankBubble.Activate(TM.GetTextWithValues("Rank {0}", rank));
    }

    void Show() => Panel.SetActive(IsOffered);

    sealed class PerSession
    {
        public bool HasShownTip;
    }
}
