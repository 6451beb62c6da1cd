using System.Text.Json;

namespace Pavuro.Foundation;

/// <summary>Finds the rules of the website that embeds the client. On the desktop there is none, and the default rules apply.</summary>
public sealed class EmbeddedPlayerConfig
{
    EmbeddedSiteConfigData? currentSite;

    /// <summary>The portals. The first match is used.</summary>
    public IReadOnlyList<EmbeddedSiteConfigData> SiteData { get; init; } = [];

    /// <summary>The rules of the service's own site.</summary>
    public EmbeddedSiteConfigData Default { get; init; } =
        new() { ShowTouristPromotion = true, AllowsOpenInNewTab = true, AllowsRedirectToWebpage = true, AllowsModals = true,
            AllowsFallbackAds = true, ShowPlayButtonAd = true };

    public string Domain { get; init; } = "";

    public void Initialize()
    {
        currentSite = Default;
        InitializeWithURL(Domain);
    }

    public EmbeddedSiteConfigData GetCurrentSiteData()
    {
        if (currentSite is null)
            Log.Error("Embedded site data not initialized.");
        return currentSite ?? Default;
    }

    /// <summary>Handles a page's response to the request for its address: JSON with a property "domain".</summary>
    public void OnURLSet(bool ok, string json)
    {
        string domain = "";
        if (ok)
        {
            try
            {
                using var answer = JsonDocument.Parse(json);
                domain = answer.RootElement.GetProperty("domain").GetString() ?? "";
            }
            catch (Exception exception) when (exception is JsonException or KeyNotFoundException or InvalidOperationException)
            {
                Log.Error("Json could not be deserialized");
                return;
            }
        }
        else
        {
            Log.Info("requestDomain failed.");
        }
        InitializeWithURL(domain);
    }

    /// <summary>Accepts a URL or a domain. Unknown ones change nothing.</summary>
    public void InitializeWithURL(string url)
    {
        string host = Uri.TryCreate(url, UriKind.Absolute, out var uri) && uri.Host.Length > 0 ? uri.Host : Uri.UnescapeDataString(url);
        foreach (var site in SiteData)
        {
            foreach (string allowed in site.Sites)
            {
                if (!DoesHostMatch(allowed, host.Split('.')))
                    continue;
                Log.Info($"Host match found: {allowed} matching {host}");
                currentSite = site;
                return;
            }
        }
    }

    /// <summary>
    /// Whether the host is the allowed domain or a subdomain of it. Other hosts that merely contain the name don't match.
    /// </summary>
    static bool DoesHostMatch(string allowed, string[] host)
    {
        string[] labels = allowed.Split('.');
        return labels.Length <= host.Length && labels.SequenceEqual(host[^labels.Length..], StringComparer.OrdinalIgnoreCase);
    }
}
