using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Invites the player to a page of the website. The player can always continue to play.</summary>
public sealed class PromotionPopup : Component
{
    public required Button ContinueButton { get; set; }

    /// <summary>Shows whether continuing leads to an ad.</summary>
    public required AdLabel AdSign { get; set; }

    /// <summary>Set if the ad is optional. Without pressing this button, there is none.</summary>
    public Button? ViewAdButton { get; set; }

    /// <summary>Shows one of the reasons at random.</summary>
    public required Text Header { get; set; }

    /// <summary>In English.</summary>
    public string[] Reasons { get; set; } = [];

    public string Statistic { get; set; } = "";

    /// <summary>Whether players who continue to an ad are counted separately.</summary>
    public bool CountsAds { get; set; }

    /// <param name="withAd">Whether an ad is available.</param>
    /// <param name="goOn">Called when the player continues. Gets whether an ad comes first.</param>
    public void Initialize(bool withAd, Action<bool> goOn)
    {
        bool isHisChoice = ViewAdButton != null;
        StatsWrapper.Count(Statistic, 1);
        AdSign.Show(withAd && !isHisChoice);
        Header.Value = TM._(Reasons[Random.Shared.Next(Reasons.Length)]);
        ContinueButton.Clicked += () => GoOn(withAd && !isHisChoice);
        ViewAdButton.OrNull()?.Clicked += () => GoOn(true);
        ViewAdButton.OrNull()?.Object.SetActive(withAd);

        void GoOn(bool seesAd)
        {
            StatsWrapper.Count(Statistic + (seesAd && CountsAds ? ".ContinueAd" : ".Continue"), 1);
            // Ignores repeated presses.
            ContinueButton.Interactable = false;
            ViewAdButton.OrNull()?.Interactable = false;
            goOn(seesAd);
        }
    }
}

/// <summary>Opens a page of the website. Hidden if there is no such page.</summary>
public sealed class PageButton : Component
{
    public required Func<GameSessionData, string> Page { get; set; }

    /// <summary>Leaves the game and opens the page.</summary>
    public required Action Goto { get; set; }

    /// <summary>The name under which presses are counted. Empty if they aren't counted.</summary>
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
