using System.Collections;
using Pavuro.Client.Progression;

namespace Pavuro.Client.Ranks;

/// <summary>
/// In lobby and menu: the crystals that the player has, and the tiers to which they lead. Only where there is something to collect.
/// </summary>
public sealed class GamePassesUI : Component
{
    // The template names these.

    /// <summary>All that is to be seen.</summary>
    public SceneObject? Panel { get; set; }

    public Text? TotalGamePointAmountText { get; set; }

    public GameTierProgressBar? TierProgressBar { get; set; }

    /// <summary>Off where a window would be in the way.</summary>
    public bool Celebrates { get; set; } = true;

    /// <summary>There are tiers here, and the player may know of them.</summary>
    public static bool IsOffered => GamePassesManager.GamePassesActive && GamePassProgressionController.IsProgressionEnabled;

    protected override void OnCreate() => TierProgressBar!.OnArrived += () =>
    {
        if (Celebrates && TierUnlockedPopupController.IsDue)
            StartRoutine(Celebrate());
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
        yield return null;
        foreach (var stretch in TierProgressBar!.Stretches)
            stretch.Arrow!.SetActive(
                !TierProgressBar.IsMoving && TierUnlockedPopupController.IsDue
                    && stretch.Tier == GamePassesManager.PlayerPlanetData?.GamePassTier);
    }

    /// <summary>The lock fades first.</summary>
    IEnumerator Celebrate()
    {
        yield return Wait.Seconds(0.7f);
        if (TierUnlockedPopupController.IsDue)
            TierUnlockedPopupController.Open(this, GamePassesManager.PlayerPlanetData!.GamePassTier, wasPurchased: false,
                wasTempUnlocked: false);
    }

    void Show()
    {
        Panel!.SetActive(IsOffered);
        TotalGamePointAmountText!.Value = $"{GamePassesManager.PlayerPlanetData?.HighScoreGamePoints ?? 0}";
    }
}
