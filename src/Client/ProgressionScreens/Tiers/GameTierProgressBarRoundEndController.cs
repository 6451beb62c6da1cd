using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the player's progress from the last round, between the announcement of the winner and the next round.</summary>
public sealed class GameTierProgressBarRoundEndController : Component
{
    /// <summary>In milliseconds before the next round.</summary>
    const int ShownBefore = 3000;

    QBNetworkGame game = null!;
    bool hasRoundEnded;

    public required SceneObject Panel { get; set; }

    /// <summary>The progress bar of the panel.</summary>
    public required GameTierProgressBar Bar { get; set; }

    /// <summary>Hidden while the panel is visible.</summary>
    public required SceneObject InGameUIContent { get; set; }

    protected override void OnCreate()
    {
        game = QBGameControllerBase.Game;
        game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    protected override void OnDestroy() => game.OnWinningConditionFulfilled -= OnRoundEnd;

    protected override void Update()
    {
        if (!hasRoundEnded)
            return;
        hasRoundEnded = game.IsRoundOver;
        bool isShown = hasRoundEnded && game.NetworkGameStateListener.TimeLeftMS <= ShownBefore, isNew = isShown && !Panel.ActiveSelf;
        float seen = GameTierProgressBar.ShownProgress;
        if (isNew)
            GameTierProgressBar.ShownProgress = TierProgressSegments.Present;
        Panel.SetActive(isShown);
        InGameUIContent.SetActive(!isShown);
        if (isNew)
            ShowGain(seen);
    }

    /// <summary>
    /// Shows the progress of the whole round, even if the player has already seen a part of it after dying. Tiers that were already shown
    /// as unlocked aren't locked again.
    /// </summary>
    void ShowGain(float seen)
    {
        if (GamePassesManager.PlayerPlanetData is not { ProgressionGamePoints: var now })
            return;
        int from = Math.Max(now - GamePassesManager.GainedInRound, TierProgressSegments.PointsAt((int)seen));
        // If the player has bought a tier, their progress is ahead of their crystals.
        if (from < now && GameTierProgressBar.IsLeading && TierProgressSegments.Of(now) == TierProgressSegments.Present)
            Bar.ReplayGainEffect(from, now);
    }

    void OnRoundEnd(RoundResult? result) => hasRoundEnded = GamePassesUI.IsOffered;
}
