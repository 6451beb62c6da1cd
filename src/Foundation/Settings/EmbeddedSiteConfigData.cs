namespace Pavuro.Foundation;

/// <summary>The features that an embedding website allows.</summary>
public sealed record EmbeddedSiteConfigData
{
    /// <summary>The site's domains, including their subdomains.</summary>
    public string[] Sites { get; init; } = [];

    public EmbeddedSite SiteEnum { get; init; }

    public bool ShowTouristPromotion { get; init; }

    public bool AllowsOpenInNewTab { get; init; }

    public bool AllowsRedirectToWebpage { get; init; }

    public bool AllowsModals { get; init; }

    /// <summary>Whether players can open the service's own pages in any way.</summary>
    public bool AllowsPages => AllowsOpenInNewTab || AllowsRedirectToWebpage || AllowsModals;

    public bool IntegratedSdk { get; init; }

    /// <summary>Whether the embedding page may show its own ads if the portal has none.</summary>
    public bool AllowsFallbackAds { get; init; }

    public bool ShowPlayButtonAd { get; init; }
}

/// <summary>The web portals that can embed the client.</summary>
public enum EmbeddedSite
{
    None = 0,
    GameDistribution = 1,
    Poki = 2,
    Spilgames = 3,
    Y8 = 4,
}
