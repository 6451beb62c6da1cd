namespace Pavuro.Foundation;

/// <summary>Keeps a control as large as thumbs are, and as near to its corner, on all screens that they can touch.</summary>
public sealed class ScaleToPhysicalSize : Component
{
    /// <summary>The diagonal up to which controls have the sizes that they were made with.</summary>
    const float BaseInches = 11;

    const float OrdinaryDotsPerInch = 96;

    /// <summary>So many times smaller controls are than they were made. Where the mouse is the finger, it finds them at any size.</summary>
    public static float DpiScale =>
        Screen.TakesFingers ? GetScreenScaleValue(Screen.Width, Screen.Height, OrdinaryDotsPerInch * Screen.Scale) : 1;

    internal static float GetScreenScaleValue(int width, int height, float dotsPerInch) =>
        MathF.Max(1, new Vector2(width, height).Length() / dotsPerInch / BaseInches);

    protected override void Start()
    {
        float scale = DpiScale;
        Rect.AnchoredPosition /= scale;
        Transform.LocalScale /= scale;
    }
}
