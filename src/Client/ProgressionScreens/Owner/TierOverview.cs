/*
 * Presents each tier with its XP reward and lets the owner change it. A TierSummary reads its
 * reward when enabled and on each progression update, and fades its outline in Update according to
 * the pointer. EditReward opens TierRewardOption for that tier, which keeps the chosen value to
 * itself until Confirm passes it to the controller.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the three tiers of the owner's game. The one under the pointer has an outline.</summary>
public sealed class TierOverview : PopElement;

/// <summary>One of the tiers, with its XP reward.</summary>
public sealed class TierSummary : Component, IPointerEnter, IPointerExit
{
    const float FadeSeconds = 0.5f;

    /// <summary>
    /// Opacity of the outline, from 0 to 1.
    /// </summary>
    float shown;
    bool isFocused;

    // Set by the template.

    public GamePassTier Tier { get; set; }

    public required CanvasGroup Outline { get; set; }

    public required Text Reward { get; set; }

    /// <summary>The reward for members.</summary>
    public required Text MemberReward { get; set; }

    public void OnPointerEnter(PointerEvent e) => isFocused = true;

    public void OnPointerExit(PointerEvent e) => isFocused = false;

    /// <summary>Opens the page of the tier.</summary>
    public void ShowTier() => GamePassesShop.Open(this, Tier);

    public void EditReward() => FindAbove<SharedWindows>()?.Open<TierRewardOption>(option => option.Initialize(Tier));

    protected override void OnCreate() => GamePassProgressionController.OnGamePassesProgressionUpdate += ShowReward;

    /// <summary>
    /// Starts without an outline, since a fade or focus from before the menu was hidden would
    /// otherwise still be there.
    /// </summary>
    protected override void OnEnable()
    {
        (shown, isFocused) = (0, false);
        Outline.Alpha = 0;
        ShowReward();
    }

    protected override void OnDestroy() => GamePassProgressionController.OnGamePassesProgressionUpdate -= ShowReward;

    protected override void Update()
    {
        // A full fade takes half a second, so a frame of 0.1 seconds moves it by 0.2. The clamp
        // stops it at both ends.
        shown = Math.Clamp(shown + (isFocused ? Time.Delta : -Time.Delta) / FadeSeconds, 0, 1);
        Outline.Alpha = shown;
    }

    void ShowReward()
    {
        int xp = GamePassProgressionController.GetXPReward(Tier);
        (Reward.Value, MemberReward.Value) = (TM.GetTextWithValues("{0} XP", xp), TierRewardOption.WriteForMembers(xp));
    }
}

/// <summary>Lets the owner set the XP reward of a tier, within limits.</summary>
public sealed class TierRewardOption : PopElement, IHandleSettingChanged
{
    GamePassTier tier;
    /// <summary>
    /// The slider's current value. Closing the window without Confirm drops it.
    /// </summary>
    int reward;

    public required Text Header { get; set; }

    public required SettingsSlider Slider { get; set; }

    public required Text MemberReward { get; set; }

    /// <summary>Members get more. The result is rounded down.</summary>
    public static string WriteForMembers(int xp) =>
        TM.GetTextWithValues("{0} XP for members", (int)((SubscriberRewardDataManager.GetBaseXpAmount() / 100f + 1) * xp));

    /// <summary>
    /// Must run before the window is used, as it sets the tier that Confirm writes to. The slider's
    /// limits depend on that tier.
    /// </summary>
    public void Initialize(GamePassTier tier)
    {
        (this.tier, reward) = (tier, GamePassProgressionController.GetXPReward(tier));
        var range = GamePassProgressionController.GetXPRewardRangeValidator(tier);
        Header.Value = TM.GetTextWithValues("Game Tier {0}", (int)tier);
        Slider.Initialize("", TM._("XP reward"), reward, (range.Min, range.Max));
        // With a base amount of 50, members get 1.5 times the reward: 15 XP becomes 22.5, shown as
        // 22.
        MemberReward.Value = WriteForMembers(reward);
    }

    public void OnSettingChanged(string key, object? value)
    {
        // Expects a boxed float and drops its fraction. Null or a value of another type gives 0.
        reward = (int)(value as float? ?? 0);
        MemberReward.Value = WriteForMembers(reward);
    }

    public void Confirm()
    {
        GamePassProgressionController.SetXPReward(tier, reward);
        Pop();
    }
}
