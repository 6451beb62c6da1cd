using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Invites the player to one of the service's pages. He can always go on playing.</summary>
public sealed class PromotionPopup : Component
{
    // The template names these.

    public Button? ContinueButton { get; set; }

    /// <summary>An advertisement follows on it.</summary>
    public AdSign? AdSign { get; set; }

    /// <summary>Shows one of the reasons at random.</summary>
    public Text? Header { get; set; }

    /// <summary>In English.</summary>
    public string[] Reasons { get; set; } = [];

    /// <summary>How it is counted.</summary>
    public string Statistic { get; set; } = "";

    /// <param name="goOn">The player has decided to.</param>
    public void Initialize(bool withAd, Action goOn)
    {
        StatsWrapper.Count(Statistic, 1);
        AdSign!.Show(withAd);
        Header!.Value = TM._(Reasons[Random.Shared.Next(Reasons.Length)]);
        ContinueButton!.Clicked += () =>
        {
            StatsWrapper.Count(Statistic + ".Continue", 1);
            // Whatever follows, it follows once.
            ContinueButton.Interactable = false;
            goOn();
        };
    }
}

/// <summary>Leads to one of the service's pages, and is offered only where there is such a page.</summary>
public sealed class PageButton : Component, IOffered
{
    /// <summary>Null or empty without one. The template names these two.</summary>
    public Func<GameSessionData, string>? Page { get; set; }

    /// <summary>Leaves the game for it.</summary>
    public Action? Goto { get; set; }

    /// <summary>Those with an account needn't ask for one.</summary>
    public bool IsForGuests { get; set; } = true;

    public bool IsOffered => QBGameControllerBase.GameSessionData is { } session && Page!(session) is { Length: > 0 }
        && (!IsForGuests || QBGameControllerBase.IsTouristSession && QBClientSettings.ShowTouristPromotion);

    public void Open() => Goto!();

    protected override void OnCreate() => Object.SetActive(IsOffered);
}
