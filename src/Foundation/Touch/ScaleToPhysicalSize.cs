namespace Pavuro.Foundation;

/// <summary>Keeps a control at the same physical size and distance from its corner on all touch screens.</summary>
public sealed class ScaleToPhysicalSize : Component
{
    /// <summary>The screen diagonal in inches up to which controls keep their original size.</summary>
    const float BaseInches = 11;

    const float OrdinaryDotsPerInch = 96;

    float applied = 1;

    /// <summary>
    /// The factor by which controls are shrunk. It is 1 without a touch screen, because a mouse can hit controls of any size.
    /// </summary>
    public static float DpiScale =>
        Screen.HasTouch ? GetScreenScaleValue(Screen.Width, Screen.Height, OrdinaryDotsPerInch * Screen.Scale) : 1;

    internal static float GetScreenScaleValue(int width, int height, float dotsPerInch) =>
        MathF.Max(1, new Vector2(width, height).Length() / dotsPerInch / BaseInches);

    /// <summary>The window can be resized at any time.</summary>
    protected override void Update()
    {
        float scale = DpiScale;
        if (scale == applied)
            return;
        Rect.AnchoredPosition *= applied / scale;
        Transform.LocalScale *= applied / scale;
        applied = scale;
    }
}
