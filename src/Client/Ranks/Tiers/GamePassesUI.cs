using System.Collections;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// In lobby and menu: the crystals that the player has, and the tiers to which they lead. Only where there is something to collect.
/// </summary>
public sealed class GamePassesUI : Component
{
    // The template names these.

    /// <summary>All that is to be seen.</summary>
    public SceneObject? Panel { get; set; }

    public GameTierProgressBar? TierProgressBar { get; set; }

    /// <summary>Below the crystals: tells the player's place among the high scores when he has gained some.</summary>
    public GamePassesTextBubble? RankBubble { get; set; }

    /// <summary>Off where a window would be in the way.</summary>
    public bool Celebrates { get; set; } = true;

    /// <summary>There are tiers here, and the player may know of them.</summary>
    public static bool IsOffered => GamePassesManager.GamePassesActive && GamePassProgressionController.IsProgressionEnabled;

    protected override void OnCreate() => TierProgressBar!.OnArrived += () =>
    {
        if (Celebrates && TierUnlockedPopupController.IsDue)
            StartRoutine(Celebrate());
        else if (GamePassesManager.PlayerPlanetData is { Rank: > 0 and var rank })
            RankBubble!.Activate(TM.GetTextWithValues("Place {0} here", rank));
    };

    protected override void OnEnable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate += Show;
        TierUnlockedPopupController.UpdateHighestTierRewardShown();
        Show();
        if (Celebrates)
            StartRoutine(PointOut());
    }

    protected override void OnDisable()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
    }

    /// <summary>He may have gone on before a tier was celebrated.</summary>
    IEnumerator PointOut()
    {
        // He looks round first.
        yield return Wait.Seconds(1);
        foreach (var stretch in TierProgressBar!.Stretches)
            stretch.Arrow!.SetActive(
                !TierProgressBar.IsMoving && TierUnlockedPopupController.IsDue
                    && stretch.Tier == GamePassesManager.PlayerPlanetData?.GamePassTier);
        ShowTip();
    }

    /// <summary>Once in a session, at the tier that comes next.</summary>
    void ShowTip()
    {
        ref bool hasShownTip = ref SessionState.Get<Kept>().HasShownTip;
        int own = (int)(GamePassesManager.PlayerPlanetData?.GamePassTier ?? GamePassTier.Tier0);
        if (hasShownTip || own == (int)GamePassTier.Tier3)
            return;
        hasShownTip = true;
        var (next, bubble) = ((GamePassTier)(own + 1), TierProgressBar!.Stretches[own].Bubble!);
        if (QBGameControllerBase.IsTouristSession)
            bubble.Activate(TM._("Guests keep no crystals."));
        else if (FreeTry.IsOffered && GamePassesManager.UsableTier < next
            && QBGameControllerBase.Game.GameTierShopRepository.GetTierItemData(next) is not null)
            bubble.Activate(TM._("Free try"));
    }

    /// <summary>The lock fades first, and what he is doing in a window has time.</summary>
    IEnumerator Celebrate()
    {
        yield return Wait.Seconds(0.7f);
        while (FindAbove<IUIStack>() is { } stack && stack.IsUIElementBlocked(Object))
            yield return null;
        if (TierUnlockedPopupController.IsDue)
            TierUnlockedPopupController.Open(this, GamePassesManager.PlayerPlanetData!.GamePassTier, wasPurchased: false,
                wasTempUnlocked: false);
    }

    void Show() => Panel!.SetActive(IsOffered);

    sealed class Kept
    {
        public bool HasShownTip;
    }
}
