namespace Pavuro.Foundation;

/// <summary>What the site that shows the client allows.</summary>
public sealed record EmbeddedSiteConfigData
{
    /// <summary>Its domains; everything below them counts, too.</summary>
    public string[] Sites { get; init; } = [];

    public EmbeddedSite SiteEnum { get; init; }

    public bool ShowTouristPromotion { get; init; }

    public bool AllowsOpenInNewTab { get; init; }

    public bool AllowsRedirectToWebpage { get; init; }

    public bool AllowsModals { get; init; }

    /// <summary>Players can get to the service's own pages, in whatever way.</summary>
    public bool AllowsPages => AllowsOpenInNewTab || AllowsRedirectToWebpage || AllowsModals;

    public bool IntegratedSdk { get; init; }

    /// <summary>Those of the page that shows the client, where the portal has none.</summary>
    public bool AllowsFallbackAds { get; init; }

    public bool ShowPlayButtonAd { get; init; }
}

/// <summary>The web portals that can show the client inside their pages.</summary>
public enum EmbeddedSite
{
    None = 0,
    GameDistribution = 1,
    Poki = 2,
    Spilgames = 3,
    Y8 = 4,
}
