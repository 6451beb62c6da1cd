using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows one object to members who have a certain benefit, and another to all other players.</summary>
public sealed class SubscriberBenefitUIHandler : Component
{
    // Set by the template. One of them may be missing.

    public SceneObject? SubscriberUI { get; set; }

    public SceneObject? NonSubscriberUI { get; set; }

    public SubscriptionBenefit BenefitType { get; set; } = SubscriptionBenefit.XPBoost;

    protected override void Start()
    {
        bool hasBenefit = QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(BenefitType);
        SubscriberUI.OrNull()?.SetActive(hasBenefit);
        NonSubscriberUI.OrNull()?.SetActive(!hasBenefit);
    }
}

/// <summary>Opens the membership page from the menu, if there is one.</summary>
public sealed class GotoSubscriptionURL : Component, IConditionalButton
{
    public bool IsAvailable => QBGameControllerBase.GameSessionData is { eliteUpgradeURL.Length: > 0 }
        && !QBGameControllerBase.IsTouristSession
        && !QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost);

    public void OnGotoSubscription() => BrowserCommGotoRequests.GotoEliteUpgrade();
}
