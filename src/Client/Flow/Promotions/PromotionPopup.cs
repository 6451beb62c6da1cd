using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Invites the player to one of the service's pages. He can always go on playing.</summary>
public sealed class PromotionPopup : Component
{
    public required Button ContinueButton { get; set; }

    /// <summary>An advertisement follows on it.</summary>
    public required AdSign AdSign { get; set; }

    /// <summary>Where an advertisement is left to the player: without a press on this there is none.</summary>
    public Button? ViewAdButton { get; set; }

    /// <summary>Shows one of the reasons at random.</summary>
    public required Text Header { get; set; }

    /// <summary>In English.</summary>
    public string[] Reasons { get; set; } = [];

    /// <summary>How it is counted.</summary>
    public string Statistic { get; set; } = "";

    /// <summary>Whoever goes on to an advertisement is counted apart.</summary>
    public bool CountsAds { get; set; }

    /// <param name="withAd">There is one.</param>
    /// <param name="goOn">The player has decided to. Told whether an advertisement comes first.</param>
    public void Initialize(bool withAd, Action<bool> goOn)
    {
        bool isHisChoice = ViewAdButton != null;
        StatsWrapper.Count(Statistic, 1);
        AdSign.Show(withAd && !isHisChoice);
        Header.Value = TM._(Reasons[Random.Shared.Next(Reasons.Length)]);
        ContinueButton.Clicked += () => GoOn(withAd && !isHisChoice);
        ViewAdButton.OrNone()?.Clicked += () => GoOn(true);
        ViewAdButton.OrNone()?.Object.SetActive(withAd);

        void GoOn(bool seesAd)
        {
            StatsWrapper.Count(Statistic + (seesAd && CountsAds ? ".ContinueAd" : ".Continue"), 1);
            // Whatever follows, it follows once.
            ContinueButton.Interactable = false;
            ViewAdButton.OrNone()?.Interactable = false;
            goOn(seesAd);
        }
    }
}

/// <summary>Leads to one of the service's pages, and is there only where there is such a page.</summary>
public sealed class PageButton : Component
{
    public required Func<GameSessionData, string> Page { get; set; }

    /// <summary>Leaves the game for it.</summary>
    public required Action Goto { get; set; }

    /// <summary>How a press is counted, if at all.</summary>
    public string Statistic { get; set; } = "";

    public void Open()
    {
        if (Statistic.Length > 0)
            StatsWrapper.Count(Statistic, 1);
        Goto();
    }

    protected override void OnCreate() =>
        Object.SetActive(QBGameControllerBase.GameSessionData is { } session && Page(session).Length > 0);
}
