using static SDL.SDL3;

namespace Pavuro.Engine;

public static class Browser
{
    /// <summary>
    /// Opens a web page in the player's browser. Only http and https are allowed, because other URLs could start a program. They are
    /// rejected with a warning.
    /// </summary>
    public static bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is ("http" or "https"))
            return Opener(uri.AbsoluteUri);
        Log.Warning("Didn't open a URL in the browser: only http and https are allowed.");
        return false;
    }

    internal static Func<string, bool> Opener { get; set; } = static address => SDL_OpenURL(address);
}
