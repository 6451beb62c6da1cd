/*
 * Shows one tier's emblem, lock, texts and progress bar, and keeps them current while the player
 * collects crystals. Initialize subscribes to two static events, and both lead to Show, which
 * rewrites the texts and computes the filled part as a new goal. Update then moves the bar there
 * through ShowFilling, the one place that writes the bar and its count.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The player's progress toward one tier: its emblem, and the number of crystals collected for it.</summary>
public sealed class TierProgress : Component
{
    /// <summary>The number of seconds in which the bar moves to the current progress.</summary>
    const float FillSeconds = 1;

    GamePassTier tier;
    float from, shown, goal, startedAt;

    public required TierEmblem Emblem { get; set; }

    public required SceneObject Lock { get; set; }

    public required Text HeaderText { get; set; }

    /// <summary>The estimated playing time for unlocking the tier.</summary>
    public required Text UnlockTimeText { get; set; }

    public required Text ProgressHeader { get; set; }

    public required Text ProgressText { get; set; }

    public required ProgressBar ProgressBar { get; set; }

    public void Initialize(GamePassTier tier)
    {
        this.tier = tier;
        Emblem.Show(tier);
        HeaderText.Value = TM.GetTextWithValues("Game Tier {0}", (int)tier);
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate += Show;
        Show();
        // Sets shown to the goal, so the bar starts at the current progress and only later gains
        // are animated.
        ShowFilling(goal);
    }

    protected override void Update()
    {
        if (shown != goal)
            ShowFilling(Numbers.Lerp(from, goal, (Time.Now - startedAt) / FillSeconds));
    }

    protected override void OnDestroy()
    {
        // Static events would otherwise keep calling this component after its destruction.
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
    }

    void Show()
    {
        // Without player data the goal stays as it was, and a later event tries again.
        if (GamePassesManager.PlayerPlanetData is not { } own || GamePassesManager.PlayerTierStateCalculator is not { } calculator)
            return;
        bool isOwned = own.GamePassTier >= tier, isLeading = GameTierProgressBar.IsLeading;
        int needed = TierProgressSegments.NeededFor(tier);
        var threshold = calculator.ProgressionThresholds[tier];
        int minutes = (int)Math.Ceiling(threshold.EstimatedRequiredPlaytime.TotalMinutes);
        bool isBuilding = QBGameControllerBase.GameMode == QBGameMode.Edit;
        // Builders don't have a button that shows the price.
        UnlockTimeText.Value = isBuilding
            ? TM.GetTextWithValues("takes about {0} min. or {1} gold", minutes, threshold.GoldPriceRequirement)
            : isOwned ? TM._("It is yours.") : TM.GetTextWithValues("takes about {0} min.", minutes);
        ProgressHeader.Value = isOwned || isBuilding ? "" : isLeading ? TM._("Unlock Progress") : TM._("Progress Locked");
        Lock.SetActive(GamePassesManager.UsableTier < tier);
        // The cast prevents integer division: 30 of 120 crystals give 0.25. A tier that needs none
        // would divide by zero, so it counts as 0 unless owned.
        float part = isOwned ? 1 : needed > 0 ? TierProgressSegments.PointsToward(tier, own.ProgressionGamePoints) / (float)needed : 0;
        // Starts from the visible value, so a gain during the animation doesn't make the bar jump.
        // An event that leaves the part unchanged doesn't restart it.
        if (part != goal)
            (from, goal, startedAt) = (shown, part, Time.Now);
    }

    void ShowFilling(float part)
    {
        int needed = TierProgressSegments.NeededFor(tier);
        ProgressBar.Progress = shown = part;
        ProgressText.Value = $"{(int)MathF.Round(part * needed)} / {needed}";
    }
}
