using static SDL.SDL3;

namespace Pavuro.Engine;

/// <summary>The player's web browser.</summary>
public static class Browser
{
    /// <summary>Shows a page. Only http and https: anything else could start a program, and is refused with a warning.</summary>
    public static bool Open(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is ("http" or "https"))
            return Opener(uri.AbsoluteUri);
        Log.Warning("Only web pages are opened in the browser.");
        return false;
    }

    internal static Func<string, bool> Opener { get; set; } = static address => SDL_OpenURL(address);
}
