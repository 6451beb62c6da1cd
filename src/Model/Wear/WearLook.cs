namespace Pavuro.Model;

/// <summary>
/// How something to wear looks, and what it does when its wearer moves. Clients get it as JSON, so that the server can bring out new things
/// for games that have long been installed. Movements are those of figures ("Idle", "Walk", "Jump", "Swim", "Dead") and what they say
/// without words ("Wave", "Nod", "Shake"). Places count from the slot in which it is worn: x to the wearer's right, y up, z forward.
/// </summary>
public sealed record WearLook
{
    /// <summary>Names all of it, where a part is to be named.</summary>
    public const string Whole = "Whole";

    /// <summary>What doesn't move, in the words of <see cref="WearShape"/>.</summary>
    public string Shape { get; init; } = "";

    public WearPart[] Parts { get; init; } = [];

    public WearMotion[] Motions { get; init; } = [];

    public WearEffect[] Effects { get; init; } = [];

    public WearSound[] Sounds { get; init; } = [];

    public WearPicture[] Pictures { get; init; } = [];
}

/// <summary>A part that can move: it turns about its hinge, whose place is given in cells.</summary>
public sealed record WearPart(string Name, string Shape, float X = 0, float Y = 0, float Z = 0)
{
    /// <summary>There is one on the left, too, as a mirror shows it. It does the same.</summary>
    public bool IsPaired { get; init; }
}

/// <summary>What the parts do while the wearer makes a movement.</summary>
public sealed record WearMotion(string When, float Seconds, params WearTrack[] Tracks)
{
    public bool Loops { get; init; } = true;

    public float Speed { get; init; } = 1;

    /// <summary>What follows where it is done once.</summary>
    public string Then { get; init; } = "";
}

/// <summary>One way in which a part moves.</summary>
/// <param name="Way">Pitch, Yaw and Roll in degrees; X, Y and Z in metres; ScaleX, ScaleY and ScaleZ as factors.</param>
/// <param name="Keys">A time and a value, and so on.</param>
public sealed record WearTrack(string Part, string Way, params float[] Keys);

/// <summary>When something begins, and so many seconds later.</summary>
public sealed record WearCue(string When, float Delay = 0);

/// <summary>Something that flies about it.</summary>
/// <param name="Picture">Of the game's effects.</param>
/// <param name="Smallest">In metres.</param>
public sealed record WearEffect(string Picture, string Colour, float Smallest, float Largest)
{
    /// <summary>A second, while the wearer stands and while he moves.</summary>
    public float Rate { get; init; }

    public float MovingRate { get; init; }

    /// <summary>At once, each time it begins.</summary>
    public int Burst { get; init; }

    /// <summary>None for what there always is.</summary>
    public WearCue[] Cues { get; init; } = [];

    /// <summary>For how long it goes on then.</summary>
    public float Seconds { get; init; } = 0.3f;

    /// <summary>How long each flies.</summary>
    public float Life { get; init; } = 1.5f;

    /// <summary>Metres a second, upwards unless it is pulled down.</summary>
    public float Speed { get; init; }

    public float Gravity { get; init; }

    /// <summary>In all directions.</summary>
    public bool Spreads { get; init; }

    /// <summary>Hangs in the air behind who walks.</summary>
    public bool Trails { get; init; }

    /// <summary>Goes with the wearer.</summary>
    public bool Stays { get; init; }

    /// <summary>Its own place, in metres, and how far about that it begins.</summary>
    public float Height { get; init; }

    public float Forward { get; init; }

    public float Radius { get; init; } = 0.2f;

    /// <summary>The part that takes it along.</summary>
    public string Part { get; init; } = WearLook.Whole;
}

/// <param name="Name">Of the game's sounds.</param>
public sealed record WearSound(string Name, params WearCue[] Cues);

/// <summary>A picture that stands upright on a part. Its place is that of its middle, and all lengths are in cells.</summary>
/// <param name="Picture">Of the game's effects.</param>
public sealed record WearPicture(string Picture, string Part, float Width, float Height, float X, float Y, float Z)
{
    /// <summary>Degrees about the upright.</summary>
    public float Turned { get; init; }

    /// <summary>Shines by itself.</summary>
    public bool Glows { get; init; }

    public string Colour { get; init; } = "#FFFFFF";

    /// <summary>How many pictures lie side by side in it, of which one is shown at a time.</summary>
    public int Columns { get; init; } = 1;

    /// <summary>Which one is shown, from which frame on, and so on. There are 24 frames a second.</summary>
    public float[] Strip { get; init; } = [];

    /// <summary>How many frames it takes until they begin again.</summary>
    public float Frames { get; init; } = 24;

    /// <summary>The movement in which they change.</summary>
    public string When { get; init; } = "Idle";
}
