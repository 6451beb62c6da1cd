using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>Lessons one after the other. After each that took some doing there is a moment for joy.</summary>
/// <param name="first">He knows those before.</param>
public sealed class Course(IReadOnlyList<Lesson> lessons, int first = 0)
{
    public const float JoySeconds = 2;

    int index = first;
    float waited;

    /// <summary>The next one has begun already.</summary>
    public event Action<Lesson>? Learnt;

    /// <summary>Null at the end.</summary>
    public Lesson? Current => index < lessons.Count ? lessons[index] : null;

    /// <summary>While there is joy about the one before, nothing counts for the current one.</summary>
    public bool IsJoy { get; private set; }

    /// <summary>Of the current one's count.</summary>
    public int Done { get; private set; }

    public IEnumerable<Lesson> Learned => lessons.Take(index);

    /// <param name="cubes">So many has the model now.</param>
    public void OnChange(int cubes, EditCubeChange change)
    {
        if (IsJoy || Current is not { } lesson)
            return;
        if (lesson.CountsCubes)
            Done = Math.Min(cubes, lesson.Count);
        else if (lesson.Changes.Contains(change))
            Done++;
        else
            return;
        if (Done >= lesson.Count)
            Finish(lesson, joy: true);
    }

    public void OnPressed(TutorialButton button)
    {
        if (!IsJoy && Current is { } lesson && lesson.Button == button)
            Finish(lesson, joy: false);
    }

    /// <summary>Time passes.</summary>
    public void Update(float seconds)
    {
        waited += seconds;
        if (IsJoy && waited >= JoySeconds)
            (IsJoy, waited) = (false, 0);
        else if (!IsJoy && Current is { Seconds: > 0 } lesson && waited >= lesson.Seconds)
            Finish(lesson, joy: false);
    }

    void Finish(Lesson lesson, bool joy)
    {
        index++;
        // A model has one cube at least.
        (IsJoy, Done, waited) = (joy, Current is { CountsCubes: true } ? 1 : 0, 0);
        Learnt?.Invoke(lesson);
    }
}
