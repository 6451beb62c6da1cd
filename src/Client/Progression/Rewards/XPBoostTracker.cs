using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>
/// Shows the player's total XP boost, from their own membership and that of other players in the game. Hidden if it is 0.
/// </summary>
public sealed class XPBoostTracker : Component
{
    QBPlayerContainer? players;

    public required Text XPBoostText { get; set; }

    /// <summary>The members who increase other players' XP, without the local player.</summary>
    public static IEnumerable<QBPlayer> Boosters => QBGameControllerBase.Game.Players
        .Where(static player => player.IsReady && player != QBGameControllerBase.LocalPlayer
            && player.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost));

    /// <summary>The boost in percent from the given number of members, including the player's own membership.</summary>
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
        int boost = players!.LocalPlayerOrNull is null ? 0 : BoostOf(Boosters.Count());
        XPBoostText.Value = $"+{boost}%";
        Object.SetActive(boost > 0);
    }
}
