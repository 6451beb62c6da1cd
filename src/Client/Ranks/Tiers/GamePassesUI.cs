using System.Collections;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// In lobby and menu: the crystals that the player has, and the tiers to which they lead. Only where there is something to collect.
/// </summary>
public sealed class GamePassesUI : Component
{
    /// <summary>All that is to be seen.</summary>
    public required SceneObject Panel { get; set; }

    public required GameTierProgressBar TierProgressBar { get; set; }

    /// <summary>Below the crystals: tells the player's place among the high scores when he has gained some.</summary>
    public required GamePassesTextBubble RankBubble { get; set; }

    /// <summary>Whether an arrow points at a tier that the player has reached, and tips appear.</summary>
    public bool ShowsArrow { get; set; } = true;

    /// <summary>There are tiers here, and the player may know of them.</summary>
    public static bool IsOffered => GamePassesManager.GamePassesActive && GamePassProgressionController.IsProgressionEnabled;

    protected override void OnCreate() => TierProgressBar.OnArrived += () =>
    {
        if (ShowsArrow && TierUnlockedPopupController.IsDue)
            UpdateArrow();
        else if (GamePassesManager.PlayerPlanetData is { Rank: > 0 and var rank })
            StartRoutine(TellRank(rank));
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
        // He looks round first.
        yield return Wait.Seconds(1);
        UpdateArrow();
        ShowTip();
    }

    /// <summary>Points the arrow at a reached tier that hasn't been celebrated yet, once the bar has filled up to it.</summary>
    void UpdateArrow()
    {
        foreach (var stretch in TierProgressBar.Stretches)
            stretch.Arrow.SetActive(
                !TierProgressBar.IsMoving && TierUnlockedPopupController.IsDue
                    && stretch.Tier == GamePassesManager.PlayerPlanetData?.GamePassTier);
    }

    /// <summary>Once in a session: he can try the next tier, or why crystals bring him no further.</summary>
    void ShowTip()
    {
        ref bool hasShownTip = ref SessionState.Get<Kept>().HasShownTip;
        if (hasShownTip || GamePassesManager.PlayerPlanetData is not { } own)
            return;
        hasShownTip = true;
        var stretches = TierProgressBar.Stretches;
        if (stretches.Exists(static stretch => stretch.TryOfferFreeTry()))
            return;
        var ownBubble = stretches[Math.Max(0, (int)own.GamePassTier - 1)].Bubble;
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            ownBubble.Activate(TM._(TierStretch.BuildModeText));
        else if (QBGameControllerBase.IsTouristSession)
            stretches[0].Bubble.Activate(TM._("Sign up to be able to save progression"));
        else if (!GameTierProgressBar.IsLeading)
            ownBubble.Activate(TM._(TierStretch.BetaModeText));
    }

    /// <summary>One thing after the other.</summary>
    IEnumerator TellRank(int rank)
    {
        while (NotificationController.IsShowing)
            yield return null;
        RankBubble.Activate(TM.GetTextWithValues("Rank {0}", rank));
    }

    void Show() => Panel.SetActive(IsOffered);

    sealed class Kept
    {
        public bool HasShownTip;
    }
}
