using System.Text.Json;

namespace Pavuro.Foundation;

/// <summary>Finds the rules of the site that shows the client. On the desktop no site does, and our own rules hold.</summary>
public sealed class EmbeddedPlayerConfig
{
    EmbeddedSiteConfigData? currentSite;

    /// <summary>The portals; the first that fits counts.</summary>
    public IReadOnlyList<EmbeddedSiteConfigData> SiteData { get; init; } = [];

    /// <summary>Our own site.</summary>
    public EmbeddedSiteConfigData Default { get; init; } =
        new() { ShowTouristPromotion = true, AllowsOpenInNewTab = true, AllowsRedirectToWebpage = true, AllowsModals = true,
            AllowsFallbackAds = true, ShowPlayButtonAd = true };

    /// <summary>The service's own domain.</summary>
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

    /// <summary>A page's answer to the question for its address: JSON with a member "domain".</summary>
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

    /// <summary>Takes an address or a bare domain; one that nobody knows changes nothing.</summary>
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

    /// <summary>The host is the allowed domain or lies below it. A name that only contains the other is somebody else's.</summary>
    static bool DoesHostMatch(string allowed, string[] host)
    {
        string[] labels = allowed.Split('.');
        return labels.Length <= host.Length && labels.SequenceEqual(host[^labels.Length..], StringComparer.OrdinalIgnoreCase);
    }
}
