namespace Pavuro.Model;

/// <summary>How fast players get anywhere. Clients move by it, and the server believes nobody who is faster. Metres a second.</summary>
public static class Pace
{
    /// <summary>Without anything that makes him faster or slower.</summary>
    public const float Walking = 8;

    /// <summary>What a ball reaches on level ground.</summary>
    public const float Rolling = 38.8f;

    /// <summary>What a hovercraft reaches on level water.</summary>
    public const float Hovering = 87;

    /// <summary>What a jetpack makes of somebody who has nothing else that makes him faster or slower.</summary>
    public const float Jetting = 12;

    /// <summary>The fastest that jets and water lift anybody.</summary>
    public const float Rising = 40;

    /// <summary>The strongest wind, the hardest push, and what slides, springs and lifts add up to.</summary>
    public const float Thrown = 60;

    /// <summary>How much speed a push of 1 gives.</summary>
    public const float OfPush = 0.02f;
}
