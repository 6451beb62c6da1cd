namespace Pavuro.Foundation;

/// <summary>How much smaller touch controls are drawn so that they keep the size they have on a phone.</summary>
public static class ScaleToPhysicalSize
{
    /// <summary>Always 1: a monitor is looked at from further away, and there the mouse is the finger.</summary>
    public const float DpiScale = 1;
}
