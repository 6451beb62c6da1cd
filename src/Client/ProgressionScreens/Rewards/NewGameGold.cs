using Pavuro.Client.Ads;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the remaining time until new players of this game can claim gold.</summary>
public sealed class GoldRewardCountdownMeter : GameMeterBase
{
    bool hasStarted, isOver;

    public required ProgressBar ProgressBar { get; set; }

    public required Text TimeText { get; set; }

    /// <summary>Visible when the gold can be claimed.</summary>
    public required SceneObject ClaimableUI { get; set; }

    public required GamePassesTextBubble Tip { get; set; }

    /// <inheritdoc cref="GoldRewardMenuOffer.ClaimPopupTemplate"/>
    public required SceneObject ClaimPopupTemplate { get; set; }

    protected override bool IsWanted => Reward is { CanGetGoldReward: true, IsCountingDownGoldReward: true };

    static GoldRewardManager Reward => QBGameControllerBase.GoldRewardManager;

    /// <summary>Opens the claim popup directly, for players who have a free finger or cursor.</summary>
    public void TryShowClaimGoldRewardPopup() => ClaimGoldRewardPopup.TryOpen(this, ClaimPopupTemplate, null);

    protected override void UpdateValue()
    {
        // Players who are new to the game first see a tutorial about moving.
        if (!hasStarted && FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.PM_WelcomeScreen))
        {
            Tip.Activate(TM._("Claim gold when countdown complete"));
            hasStarted = true;
        }
        ProgressBar.Progress = Reward.GetGoldRewardCountdownProgressPercentage;
        float left = Reward.GetGoldRewardTimeLeft;
        ClaimableUI.SetActive(left <= 0);
        if (left > 0)
        {
            Digits.WriteAmount(TimeText, (int)MathF.Ceiling(left));
            return;
        }
        TimeText.Value = TM._("CLAIM");
        if (!isOver)
            Tip.Activate(TM._("Go to menu to claim"));
        isOver = true;
    }
}

/// <summary>Tells players in the lobby about the gold, and starts the countdown when they start playing.</summary>
public sealed class GoldRewardLobbyOffer : Component, IConditionalButton
{
    /// <summary>Explains the reward and how to get it.</summary>
    public required SceneObject StartPopupTemplate { get; set; }

    public bool IsAvailable => Reward is { CanGetGoldReward: true, IsCountingDownGoldReward: false };

    static GoldRewardManager Reward => QBGameControllerBase.GoldRewardManager;

    public void Explain() => FindAbove<IUIStack>()?.Push(StartPopupTemplate.Copy(), UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);

    protected override void OnEnable()
    {
        if (IsAvailable)
            Reward.StartGoldRewardCountdownWhenReady(QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode);
    }
}

/// <summary>
/// Button in the menu that claims the gold once the countdown is over. The popup opens automatically when the player first comes to the
/// menu after that, but only once: the gold stays available here.
/// </summary>
public sealed class GoldRewardMenuOffer : Component, IConditionalButton
{
    /// <summary>Has a <see cref="ClaimGoldRewardPopup"/>.</summary>
    public required SceneObject ClaimPopupTemplate { get; set; }

    public bool IsAvailable => ClaimGoldRewardPopup.IsDue;

    public void Open() => ClaimGoldRewardPopup.TryOpen(this, ClaimPopupTemplate, null);

    // Windows can't be opened in OnEnable.
    protected override void Update()
    {
        if (!QBGameControllerBase.GoldRewardManager.HasOffered && FindAbove<IUIStack>()?.IsUIElementBlocked(Object) == false)
            Open();
    }
}

/// <summary>
/// Lets players claim the gold when they die, unless they are in a timed run. Players who have already seen the offer find it in the menu.
/// </summary>
public sealed class GoldRewardDeathStep : Component, IDeathStep
{
    /// <inheritdoc cref="GoldRewardMenuOffer.ClaimPopupTemplate"/>
    public required SceneObject ClaimPopupTemplate { get; set; }

    static bool IsRunning =>
        WinningConditionControl.HasRuns && WinningConditionControl.GetRunTime(WinningConditionType.TimeAttackFlag) > 0;

    public bool TryShow(Action goOn) =>
        !QBGameControllerBase.GoldRewardManager.HasOffered && !IsRunning && ClaimGoldRewardPopup.TryOpen(this, ClaimPopupTemplate, goOn);
}

/// <summary>
/// Offers the gold for watching an ad. Closing it asks whether to give up the gold. If the player keeps it or no ad is available, it stays
/// available in the menu.
/// </summary>
public sealed class ClaimGoldRewardPopup : Component
{
    public required Button ClaimButton { get; set; }

    /// <summary>Has a <see cref="GoldRewardUnlockedPopup"/>.</summary>
    public required SceneObject UnlockedTemplate { get; set; }

    /// <summary>Has a <see cref="ConfirmationPopup"/>. The key that opens the menu doesn't give up the gold.</summary>
    public required SceneObject GiveUpTemplate { get; set; }

    Action? goOn;

    /// <summary>Whether the player has played long enough to claim the gold.</summary>
    internal static bool IsDue => Reward is { CanGetGoldReward: true, GetGoldRewardTimeLeft: 0 };

    static GoldRewardManager Reward => QBGameControllerBase.GoldRewardManager;

    /// <summary>Returns false if there is nothing to claim.</summary>
    /// <param name="goOn">Called when the player has closed all windows about the gold.</param>
    internal static bool TryOpen(Component place, SceneObject template, Action? goOn)
    {
        if (!IsDue || place.FindAbove<IUIStack>() is not { } stack)
            return false;
        Reward.HasOffered = true;
        var popup = template.Copy();
        var claim = popup.Get<ClaimGoldRewardPopup>()!;
        claim.goOn = goOn;
        if (goOn != null)
            popup.Add(new DeathStepWindow { Interrupted = () => claim.goOn = null });
        stack.Push(popup, UIPushOption.Blocking, () => claim.goOn?.Invoke(), UIGroupFlags.InventoryUI);
        return true;
    }

    public void TryClaimGold()
    {
        var ads = QBGameControllerBase.AdManager!;
        if (!ads.ReadyForRewardedAdRequest)
        {
            Fail(ads.RewardedAdNotAvailableText, TM._("No Ad Available"));
            return;
        }
        ClaimButton.Interactable = false;
        ads.RequestRewardedAd(result =>
        {
            if (!QBGameControllerBase.IsAlive)
                return;
            // The player has earned the gold even if this window has closed.
            if (result == RewardedAdResult.RewardUnlocked)
                QBGameControllerBase.OperationRequests.ClaimPlayingNewGameRewardedGold();
            else if (this != null)
                Fail(ads.RewardedAdNotAvailableText, TM._("No Ad Available"));
        }, AdContext.GoldReward);
    }

    public void Decline()
    {
        var question = GiveUpTemplate.Copy();
        FindAbove<IUIStack>()?.Push(question, UIPushOption.Blocking, null, UIGroupFlags.Popup, opener: Object);
        question.Get<ConfirmationPopup>()!.Initialize(TM.GetTextWithValues(
                "You have earned {0} gold here. If you keep it, you can take it later in the menu.", GoldRewardManager.Gold),
            (isSure, popup) =>
            {
                popup.Pop();
                if (isSure)
                    Reward.OnClaimGoldReward();
                Keep();
            }, TM._("Give the gold up?"));
    }

    /// <summary>Keeps the gold for later.</summary>
    public void Keep() => FindAbove<IUIStack>()?.Close(Object);

    protected override void OnCreate() => Reward.ClaimAnswered += OnAnswered;

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.IsAlive)
            Reward.ClaimAnswered -= OnAnswered;
    }

    void OnAnswered(bool isGiven)
    {
        if (!isGiven)
        {
            Fail(TM._("Failed to get reward. Try again later."), TM._("Error: "));
            return;
        }
        var (stack, last, window) = (FindAbove<IUIStack>(), goOn, UnlockedTemplate.Copy());
        goOn = null;
        stack?.Close(Object);
        if (last != null)
            window.Add(new DeathStepWindow { Interrupted = () => last = null });
        stack?.Push(window, UIPushOption.Blocking, () => last?.Invoke(), UIGroupFlags.InventoryUI);
    }

    void Fail(string text, string header)
    {
        ClaimButton.Interactable = true;
        FindAbove<IModalPopupCreator>()?.Create(text, header);
    }
}

/// <summary>Confirms that the player has received the gold.</summary>
public sealed class GoldRewardUnlockedPopup : Component
{
    const int SparkCount = 60;

    float seconds;

    public required Text Title { get; set; }

    public required Rect Content { get; set; }

    public required InterfaceParticles Sparks { get; set; }

    public Curve BounceEffect { get; set; } = Curve.Smooth((0, 0.6f), (0.3f, 1.12f), (0.6f, 0.97f), (1, 1));

    public float BounceEffectDuration { get; set; } = 0.6f;

    protected override void Start()
    {
        Title.Value = TM.GetTextWithValues("{0} GOLD CLAIMED!", GoldRewardManager.Gold);
        Sparks.Burst(SparkCount);
        Styles.PlayUISound(SoundStyle.GoldReceived);
    }

    protected override void Update()
    {
        seconds += Time.Delta;
        float size = BounceEffect.Evaluate(seconds / BounceEffectDuration);
        Content.Transform.LocalScale = new(size, size, 1);
    }
}
