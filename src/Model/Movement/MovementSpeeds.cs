namespace Pavuro.Model;

/// <summary>Maximum speeds of players in meters per second. Clients follow them, and the server enforces them.</summary>
public static class MovementSpeeds
{
    /// <summary>Without effects that change the speed.</summary>
    public const float Walking = 8;

    /// <summary>For a ball on level ground.</summary>
    public const float Rolling = 38.8f;

    /// <summary>For a hovercraft on level water.</summary>
    public const float Hovering = 87;

    /// <summary>With a jetpack and no other effects that change the speed.</summary>
    public const float Jetting = 12;

    /// <summary>Maximum vertical speed of jets and water.</summary>
    public const float Rising = 40;

    /// <summary>The strongest wind or push, including slides, springs and lifts.</summary>
    public const float Thrown = 60;

    /// <summary>The speed from a push of strength 1.</summary>
    public const float OfPush = 0.02f;
}
