namespace Pavuro.Model;

/// <summary>
/// The appearance of an accessory and its reactions to the avatar's movements. Sent to clients as JSON, so that the server can add
/// accessories for installed games. Movements are those of avatars ("Idle", "Walk", "Jump", "Swim", "Dead") and emotes ("Wave", "Nod",
/// "Shake"). Positions are relative to the slot: x to the avatar's right, y up, z forward.
/// </summary>
public sealed record AccessoryLook
{
    /// <summary>The name of the whole accessory, where a part must be named.</summary>
    public const string Whole = "Whole";

    /// <summary>The static shape, in the format of <see cref="AccessoryShape"/>.</summary>
    public string Shape { get; init; } = "";

    public AccessoryPart[] Parts { get; init; } = [];

    public AccessoryAnimation[] Motions { get; init; } = [];

    public AccessoryEffect[] Effects { get; init; } = [];

    public AccessorySound[] Sounds { get; init; } = [];

    public AccessoryPicture[] Pictures { get; init; } = [];
}

/// <summary>A movable part. It rotates around its hinge, whose position is in cells.</summary>
public sealed record AccessoryPart(string Name, string Shape, float X = 0, float Y = 0, float Z = 0)
{
    /// <summary>Whether there is a mirrored copy on the left, with mirrored movements.</summary>
    public bool IsPaired { get; init; }
}

/// <summary>The animation of the parts during one of the avatar's movements.</summary>
public sealed record AccessoryAnimation(string When, float Seconds, params AccessoryTrack[] Tracks)
{
    public bool Loops { get; init; } = true;

    public float Speed { get; init; } = 1;

    /// <summary>The next animation, if this one doesn't loop.</summary>
    public string Then { get; init; } = "";
}

/// <summary>The animation of one property of a part.</summary>
/// <param name="Way">Pitch, Yaw and Roll in degrees; X, Y and Z in meters; ScaleX, ScaleY and ScaleZ as factors.</param>
/// <param name="Keys">Alternating times and values.</param>
public sealed record AccessoryTrack(string Part, string Way, params float[] Keys);

/// <summary>The start of a movement, plus a delay in seconds.</summary>
public sealed record AccessoryCue(string When, float Delay = 0);

/// <summary>A particle effect.</summary>
/// <param name="Picture">The name of an effect texture.</param>
/// <param name="Smallest">In meters.</param>
public sealed record AccessoryEffect(string Picture, string Colour, float Smallest, float Largest)
{
    /// <summary>Particles per second while the avatar stands, and while it moves.</summary>
    public float Rate { get; init; }

    public float MovingRate { get; init; }

    /// <summary>Number of particles emitted immediately at each start.</summary>
    public int Burst { get; init; }

    /// <summary>When it starts. Empty for permanent effects.</summary>
    public AccessoryCue[] Cues { get; init; } = [];

    /// <summary>Duration after each start.</summary>
    public float Seconds { get; init; } = 0.3f;

    /// <summary>Lifetime of each particle in seconds.</summary>
    public float Life { get; init; } = 1.5f;

    /// <summary>In meters per second, upward unless gravity pulls the particles down.</summary>
    public float Speed { get; init; }

    public float Gravity { get; init; }

    /// <summary>In all directions.</summary>
    public bool Spreads { get; init; }

    /// <summary>Particles stay in the air behind a moving avatar.</summary>
    public bool Trails { get; init; }

    /// <summary>Particles move with the avatar.</summary>
    public bool Stays { get; init; }

    /// <summary>The center in meters, and the radius in which particles start.</summary>
    public float Height { get; init; }

    public float Forward { get; init; }

    public float Radius { get; init; } = 0.2f;

    /// <summary>The part to which it is attached.</summary>
    public string Part { get; init; } = AccessoryLook.Whole;
}

/// <param name="Name">The name of a sound in the game.</param>
public sealed record AccessorySound(string Name, params AccessoryCue[] Cues);

/// <summary>An upright image on a part. The position is that of its center, and all lengths are in cells.</summary>
/// <param name="Picture">The name of an effect texture.</param>
public sealed record AccessoryPicture(string Picture, string Part, float Width, float Height, float X, float Y, float Z)
{
    /// <summary>Rotation around the vertical axis in degrees.</summary>
    public float Turned { get; init; }

    /// <summary>Not affected by light.</summary>
    public bool Glows { get; init; }

    public string Colour { get; init; } = "#FFFFFF";

    /// <summary>The number of animation frames side by side in the texture, of which one is shown at a time.</summary>
    public int Columns { get; init; } = 1;

    /// <summary>Alternating indexes and the frame numbers at which they start, at 24 frames per second.</summary>
    public float[] Strip { get; init; } = [];

    /// <summary>The number of frames after which the animation repeats.</summary>
    public float Frames { get; init; } = 24;

    /// <summary>The movement during which the animation plays.</summary>
    public string When { get; init; } = "Idle";
}
