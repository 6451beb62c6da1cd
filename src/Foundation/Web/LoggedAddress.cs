namespace Pavuro.Foundation;

/// <summary>
/// Web addresses as they may stand in a log. Those of the session services are keys to the player's account, in their paths as in
/// their queries, so of them only the host is told; of the game's own files the path, too.
/// </summary>
public static class LoggedAddress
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
