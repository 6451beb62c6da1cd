using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Switches between window and full screen. The desktop performs the change asynchronously.</summary>
public static class FullScreenController
{
    /// <summary>In seconds. If the desktop hasn't switched by then, the request has failed.</summary>
    const double Timeout = 3;

    [OutlivesSessions("The window isn't affected by sessions.")]
    static bool fullScreen, statCollected;

    [OutlivesSessions("The window isn't affected by sessions.")]
    static double? askedAt;

    [OutlivesSessions("The window isn't affected by sessions.")]
    static (int Width, int Height)? windowSize;

    /// <summary>Called with the new state when the change has taken effect.</summary>
    public static ref Listeners<Action<bool>> OnFullScreenChange => ref SessionState.Get<PerSession>().Changed;

    /// <summary>Disabled in browsers that don't support it.</summary>
    public static bool AllowFullscreenChange => BrowserComm.BrowserName != "Microsoft Internet Explorer" || BrowserComm.BrowserVersion < 8;

    /// <summary>The requested state.</summary>
    public static bool FullScreen
    {
        get => fullScreen;
        set
        {
            if (fullScreen == value || !AllowFullscreenChange)
                return;
            (fullScreen, askedAt) = (value, Time.Real);
            Window.FullScreen = value;
            if (!value || statCollected)
                return;
            StatsWrapper.Count("FullscreenActivated", 1);
            statCollected = true;
        }
    }

    /// <summary>Sets the window's size after leaving full screen, in pixels. By default, it returns to its previous size.</summary>
    public static void Init(int width, int height) => windowSize = (width, height);

    /// <summary>Call this once per frame, because the player can also switch through the desktop.</summary>
    public static void LateUpdate()
    {
        if (askedAt is { } since ? Window.FullScreen != fullScreen && Time.Real - since < Timeout : Window.FullScreen == fullScreen)
            return;
        askedAt = null;
        fullScreen = Window.FullScreen;
        if (!fullScreen && windowSize is var (width, height))
            Window.Resize(width, height);
        Log.Info($"Switched to fullscreen {fullScreen}");
        SessionState.Get<PerSession>().Changed.All?.Invoke(fullScreen);
    }

    sealed class PerSession
    {
        public Listeners<Action<bool>> Changed;
    }
}
