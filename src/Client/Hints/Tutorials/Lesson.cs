using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>One thing to learn. Done when cubes have been changed so, when its button was pressed, or after a while.</summary>
/// <param name="Event">What the account remembers.</param>
/// <param name="Task">In English.</param>
public sealed record Lesson(FirstTimeEvent Event, string Task)
{
    /// <summary>Each of these counts.</summary>
    public EditCubeChange[] Changes { get; init; } = [];

    /// <summary>How often.</summary>
    public int Count { get; init; } = 1;

    /// <summary>The model is to have so many cubes, however they came there.</summary>
    public bool CountsCubes { get; init; }

    /// <summary>To be pressed. It is there from now on, and cubes rest until then.</summary>
    public TutorialButton? Button { get; init; }

    /// <summary>To be read.</summary>
    public float Seconds { get; init; }

    /// <summary>On a single cube, which springs back afterwards.</summary>
    public bool IsTry { get; init; }
}

/// <summary>What can be pressed in a tutorial.</summary>
public enum TutorialButton
{
    Cube = 0,
    Brush = 1,
    Material = 2,
    Eraser = 3,
    Finish = 4,
}
