namespace Pavuro.Foundation;

/// <summary>Converts between the main canvas's units and the pixels of the screen.</summary>
public static class ResolutionManager
{
    /// <summary>Called with the reference resolution when it is known.</summary>
    public static ref Listeners<Action<Vector2>> OnReferenceResolution => ref SessionState.Get<PerSession>().OnReferenceResolution;

    public static bool Initialized => SessionState.Get<PerSession>().Scaler != null;

    /// <summary>The screen's size if there is no canvas.</summary>
    public static Vector2 ReferenceResolution => SessionState.Get<PerSession>().Scaler.OrNull()?.ReferenceResolution ?? ScreenSize;

    /// <summary>Canvas units per pixel, for each axis.</summary>
    public static Vector2 PhysicalDistanceToPixels => ReferenceResolution / ScreenSize * ScaleToPhysicalSize.DpiScale;

    /// <summary>Pixels per canvas unit, for each axis.</summary>
    public static Vector2 PixelsToPhysicalDistance => ScreenSize / ReferenceResolution / ScaleToPhysicalSize.DpiScale;

    public static float Scale => ScreenSize.X / ReferenceResolution.X;

    public static float InverseScale => ReferenceResolution.X / ScreenSize.X;

    static Vector2 ScreenSize => new(Screen.Width, Screen.Height);

    public static void Init(Canvas canvas)
    {
        var kept = SessionState.Get<PerSession>();
        kept.Scaler = canvas;
        kept.OnReferenceResolution.All?.Invoke(canvas.ReferenceResolution);
    }

    public static void Destroy() => SessionState.Get<PerSession>().Scaler = null;

    sealed class PerSession
    {
        public Canvas? Scaler;
        public Listeners<Action<Vector2>> OnReferenceResolution;
    }
}
