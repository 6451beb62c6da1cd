using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Switches between window and full screen, which the machine does in its own time.</summary>
public static class FullScreenController
{
    /// <summary>Seconds after which a machine that hasn't switched won't any more.</summary>
    const double Patience = 3;

    [OutlivesSessions("The window stays as it is.")]
    static bool fullScreen, statCollected;

    [OutlivesSessions("The window stays as it is.")]
    static double? askedAt;

    [OutlivesSessions("The window stays as it is.")]
    static (int Width, int Height)? windowSize;

    /// <summary>Told of the new state when it holds.</summary>
    public static ref Listeners<Action<bool>> OnFullScreenChange => ref SessionState.Get<Kept>().Changed;

    /// <summary>Off in the browsers that can't.</summary>
    public static bool AllowFullscreenChange => BrowserComm.BrowserName != "Microsoft Internet Explorer" || BrowserComm.BrowserVersion < 8;

    /// <summary>What was asked for last.</summary>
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

    /// <summary>How large the window is to be after full screen, in pixels. Otherwise it is as large as before.</summary>
    public static void Init(int width, int height) => windowSize = (width, height);

    /// <summary>Once a frame: the player's desktop can switch, too.</summary>
    public static void LateUpdate()
    {
        if (askedAt is { } since ? Window.FullScreen != fullScreen && Time.Real - since < Patience : Window.FullScreen == fullScreen)
            return;
        askedAt = null;
        fullScreen = Window.FullScreen;
        if (!fullScreen && windowSize is var (width, height))
            Window.Resize(width, height);
        Log.Info($"Switched to fullscreen {fullScreen}");
        SessionState.Get<Kept>().Changed.All?.Invoke(fullScreen);
    }

    sealed class Kept
    {
        public Listeners<Action<bool>> Changed;
    }
}
