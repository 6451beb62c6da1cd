using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Shows one thing to players whose membership brings them something, and another to all others.</summary>
public sealed class SubscriberBenefitUIHandler : Component
{
    // The template names these; one may be missing.

    public SceneObject? SubscriberUI { get; set; }

    public SceneObject? NonSubscriberUI { get; set; }

    public SubscriptionBenefit BenefitType { get; set; } = SubscriptionBenefit.XPBoost;

    protected override void Start()
    {
        bool hasBenefit = QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(BenefitType);
        SubscriberUI.OrNone()?.SetActive(hasBenefit);
        NonSubscriberUI.OrNone()?.SetActive(!hasBenefit);
    }
}

/// <summary>Leads from the menu to the page where one becomes a member, if there is one.</summary>
public sealed class GotoSubscriptionURL : Component, IOffered
{
    public bool IsOffered => QBGameControllerBase.GameSessionData is { eliteUpgradeURL.Length: > 0 }
        && !QBGameControllerBase.IsTouristSession
        && !QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost);

    public void OnGotoSubscription() => BrowserCommGotoRequests.GotoEliteUpgrade();
}
