namespace Pavuro.Foundation;

/// <summary>
/// Removes secrets from web addresses before they are logged. Paths and queries of the session services give access to the player's
/// account, so only the host is logged. For the game's own files, the path is included.
/// </summary>
public static class RedactedUrl
{
    public static string Of(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri))
            return "(no address)";
        bool isPublic = Urls.StreamingAssetUrlReady && address.StartsWith(Urls.StreamingAssets, StringComparison.Ordinal);
        return $"{uri.Scheme}://{uri.Authority.Split('@')[^1]}{(isPublic ? uri.AbsolutePath : "/…")}";
    }

    internal static bool IsSecretHeader(string name) =>
        name.Equals("Set-Cookie", StringComparison.OrdinalIgnoreCase) || name.Equals("Location", StringComparison.OrdinalIgnoreCase);
}
