namespace Pavuro.Foundation;

/// <summary>How the main canvas's units relate to the pixels of the screen.</summary>
public static class ResolutionManager
{
    static Canvas? scaler;

    /// <summary>Told the reference resolution when it becomes known.</summary>
    public static event Action<Vector2>? OnReferenceResolution;

    public static bool Initialized => scaler != null;

    /// <summary>The screen itself while there is no canvas.</summary>
    public static Vector2 ReferenceResolution => scaler.OrNone()?.ReferenceResolution ?? ScreenSize;

    /// <summary>Units of the canvas for a pixel, along each side.</summary>
    public static Vector2 PhysicalDistanceToPixels => ReferenceResolution / ScreenSize * ScaleToPhysicalSize.DpiScale;

    /// <summary>Pixels for a unit of the canvas, along each side.</summary>
    public static Vector2 PixelsToPhysicalDistance => ScreenSize / ReferenceResolution / ScaleToPhysicalSize.DpiScale;

    public static float Scale => ScreenSize.X / ReferenceResolution.X;

    public static float InverseScale => ReferenceResolution.X / ScreenSize.X;

    static Vector2 ScreenSize => new(Screen.Width, Screen.Height);

    public static void Init(Canvas canvas)
    {
        scaler = canvas;
        OnReferenceResolution?.Invoke(canvas.ReferenceResolution);
    }

    public static void Destroy() => scaler = null;

    /// <summary>Nobody may listen on into the next session.</summary>
    public static void PostDestroyCleanup()
    {
        if (OnReferenceResolution is null)
            return;
        Log.Warning("OnReferenceResolution still have subscribers.");
        OnReferenceResolution = null;
    }
}
