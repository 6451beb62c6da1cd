/*
 * Draws the owner's earnings as a ring of four shares, where index 0 is the boosters and 1 to 3
 * are the tiers in every list. The menu shows the current report or a placeholder on creation,
 * then redraws on each earnings update. EarningsShare only passes its index to Highlight, and
 * Update then animates the shares towards that focus frame by frame. KeptShareText works on its
 * own: it waits for the withheld rates and writes its text once.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows owners how much they have earned from boosters and from each tier.</summary>
public sealed class GameEarningsMenu : PopElement
{
    const float HighlightSeconds = 0.25f, RowGrowth = 32, SegmentGrowth = 0.06f;

    /// <summary>
    /// Linear progress of each highlight, from 0 to 1. The length decides which indices are
    /// animated, so Rows, Amounts and Segments need at least four entries.
    /// </summary>
    readonly float[] highlights = new float[4];
    float rowWidth;
    int focused = -1;

    // Set by the template. Each list starts with the boosters, followed by the tiers.

    public required Text Total { get; set; }

    public List<Text> ShareTexts { get; set; } = [];

    public List<Text> Amounts { get; set; } = [];

    public List<Image> Segments { get; set; } = [];

    public List<Rect> Rows { get; set; } = [];

    /// <param name="share">-1 for none.</param>
    public void Highlight(int share) => focused = share;

    protected override void OnCreate()
    {
        // The first row's width is the base for all rows. It is stored before any highlight,
        // because growing from the current width would add up frame after frame.
        rowWidth = Rows[0].Width;
        GamePassesProjectEarningsManager.OnEarningsDataUpdated += Show;
        if (GamePassesProjectEarningsManager.ProjectEarningReport is { } report)
            Show(report);
        else
            ShowWaiting();
    }

    protected override void OnDestroy() => GamePassesProjectEarningsManager.OnEarningsDataUpdated -= Show;

    /// <summary>Pointer events don't arrive anymore.</summary>
    protected override void OnDisable()
    {
        focused = -1;
        for (int i = 0; i < highlights.Length; i++)
            ShowHighlight(i, 0);
    }

    protected override void Update()
    {
        // Shares already at their goal are skipped. A full fade takes 0.25 seconds, and one that
        // is reversed halfway continues from where it is.
        for (int i = 0; i < highlights.Length; i++)
            if ((i == focused ? 1 : 0) is var goal && highlights[i] != goal)
                ShowHighlight(i, Numbers.MoveTowards(highlights[i], goal, Time.Delta / HighlightSeconds));
    }

    void ShowHighlight(int share, float strength)
    {
        highlights[share] = strength;
        // Smoothstep: slow at both ends, with 0, 0.5 and 1 unchanged. For example, 0.25 becomes
        // 0.0625 * 2.5 = 0.156.
        float part = strength * strength * (3 - 2 * strength);
        Rows[share].Width = rowWidth + RowGrowth * part;
        Amounts[share].Object.SetActive(part > 0);
        Amounts[share].Color = Amounts[share].Color.WithAlpha(part);
        Segments[share].Transform.LocalScale = new(1 + SegmentGrowth * part, 1 + SegmentGrowth * part, 1);
    }

    /// <summary>Shows quarters until the server has sent the data.</summary>
    void ShowWaiting()
    {
        Total.Value = "??";
        for (int i = 0; i < Segments.Count; i++)
            Show(i, "??", "", 0.25f, i * 0.25f);
    }

    void Show(ProjectEarningsReport report)
    {
        // The report only signals that there is news; the figures are read from GameEarnings.Own.
        // Without any, an empty object is used.
        var own = GameEarnings.Own ?? new();
        int total = own.TotalEarningsGold();
        // The order must match the lists of the template. A tier without an entry counts as 0.
        int[] earnings = [own.GameBoosterEarningsGold.Values.Sum(), .. new[] { GamePassTier.Tier1, GamePassTier.Tier2, GamePassTier.Tier3 }
            .Select(tier => own.GamePassTierEarningsGold.GetValueOrDefault(tier))];
        // These whole numbers are only for the labels. The segments below use the unrounded
        // fractions.
        int[] shares = GameEarnings.SharesOf(earnings, total);
        Total.Value = GameEarnings.Write(total);
        float start = 0;
        for (int i = 0; i < earnings.Length; i++)
        {
            // Without earnings the division would fail to give a fraction, so the ring keeps equal
            // quarters. Otherwise 50, 30, 20 and 0 of 100 start at 0, 0.5, 0.8 and 1.
            float part = total < 1 ? 0.25f : (float)earnings[i] / total;
            Show(i, $"{shares[i]}", GameEarnings.Write(earnings[i]), part, start);
            start += part;
        }
    }

    /// <param name="start">The start of its segment, as a fraction of the circle.</param>
    void Show(int share, string percentage, string amount, float part, float start)
    {
        ShareTexts[share].Value = share == 0 ? TM.GetTextWithValues("Boosters ({0}%)", percentage)
            : TM.GetTextWithValues("Game Tier {0} ({1}%)", share, percentage);
        Amounts[share].Value = amount;
        Segments[share].FillAmount = part;
        // Turns the segment to where the previous one ends: a start of 0.25 gives -90 degrees.
        Segments[share].Transform.LocalRotation = Rotations.FromAngles(0, 0, -360 * start);
    }
}

/// <summary>Attached to a share: shows its gold while the pointer is over it.</summary>
public sealed class EarningsShare : Component, IPointerEnter, IPointerExit
{
    public int Share { get; set; }

    public void OnPointerEnter(PointerEvent e) => FindAbove<GameEarningsMenu>()?.Highlight(Share);

    public void OnPointerExit(PointerEvent e) => FindAbove<GameEarningsMenu>()?.Highlight(-1);
}

/// <summary>Shows which part of their earnings creators keep, as soon as the server has sent it.</summary>
public sealed class KeptShareText : Component
{
    public required Text Text { get; set; }

    protected override void OnCreate() => Text.Value = "";

    protected override void Update()
    {
        if (SubscriberRewardDataManager.VatValues is not { } withheld)
            return;
        // Ends the polling, so the text is written only once. The rest of this call still runs.
        Enabled = false;
        Text.Value = TM.GetTextWithValues("You keep {0}% of what players pay, as a member {1}%.",
            Kept(withheld.RegularUserVat), Kept(withheld.SubscribedUserVat));

        // Turns the withheld fraction into the kept percentage, with up to two decimals: 0.3 gives
        // 70.
        static float Kept(float part) => MathF.Round((1 - part) * 100, 2);
    }
}
