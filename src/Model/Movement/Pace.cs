namespace Pavuro.Model;

/// <summary>How fast players get anywhere. Clients move by it, and the server believes nobody who is faster. Metres a second.</summary>
public static class Pace
{
    /// <summary>Without anything that makes him faster or slower.</summary>
    public const float Walking = 8;

    /// <summary>What a hovercraft reaches on level water, the fastest of all vehicles.</summary>
    public const float Driving = 87;

    /// <summary>The strongest wind, the hardest push, and what slides, springs and lifts add up to.</summary>
    public const float Thrown = 60;

    /// <summary>How much speed a push of 1 gives.</summary>
    public const float OfPush = 0.02f;
}
