using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>
/// Says by how much the player's experience is raised here: by his membership, and by every other member who is there. It hides where that
/// is nothing.
/// </summary>
public sealed class XPBoostTracker : Component
{
    QBPlayerContainer? players;

    public required Text XPBoostText { get; set; }

    /// <summary>Those who raise what the others learn, without the player himself.</summary>
    public static IEnumerable<QBPlayer> Boosters => QBGameControllerBase.Game.Players
        .Where(static player => player.IsReady && player != QBGameControllerBase.LocalPlayer
            && player.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost));

    /// <summary>What so many of them add, with what he has himself: in percent.</summary>
    public static int BoostOf(int boosters) =>
        QBGameControllerBase.LocalPlayer.SubscriptionRules.GetRule<XpBooster>(SubscriptionBenefit.XPBoost).GetTotalXPBoost(boosters);

    protected override void OnCreate()
    {
        players = QBGameControllerBase.Game.QBPlayerContainer;
        players.OnPlayerListChanged += UpdateBoostText;
        UpdateBoostText();
    }

    protected override void OnDestroy() => players?.OnPlayerListChanged -= UpdateBoostText;

    void UpdateBoostText()
    {
        int boost = players!.LocalPlayerOrNone is null ? 0 : BoostOf(Boosters.Count());
        XPBoostText.Value = $"+{boost}% XP";
        Object.SetActive(boost > 0);
    }
}
