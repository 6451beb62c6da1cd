/*
 * Goes through the cube lessons without a running game. The first test feeds a Course with
 * changes, button presses and time, and checks that a lesson ends by its own condition and is
 * reported once, in order. The second checks at which lesson a returning player starts, given how
 * many he knows.
 */
using Pavuro.Client.Hints;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Hints;

public sealed class CourseTest
{
    [Fact]
    public void Each_lesson_waits_for_what_it_asks_and_for_nothing_else()
    {
        var course = new Course(Lessons.Cubes);
        var learnt = new List<FirstTimeEvent>();
        course.Learnt += lesson => learnt.Add(lesson.Event);
        foreach (var lesson in Lessons.Cubes)
        {
            Assert.Equal((lesson, false), (course.Current, course.IsJoy));
            foreach (var other in Enum.GetValues<EditCubeChange>().Except(lesson.Changes))
                course.OnChange(cubes: 1, other);
            // For a lesson without a button, the comparison with null holds for every button, so
            // all of them are pressed and none may end it.
            foreach (var other in Enum.GetValues<TutorialButton>().Where(button => button != lesson.Button))
                course.OnPressed(other);
            Assert.Equal(lesson, course.Current);
            // Count means two things: the size of a single change if the lesson counts cubes,
            // otherwise the number of separate changes. Lessons with neither button nor changes
            // end by time.
            if (lesson.Button is { } button)
                course.OnPressed(button);
            else if (lesson.CountsCubes)
                course.OnChange(lesson.Count, EditCubeChange.CubeAdded);
            else if (lesson.Changes is [var change, ..])
                for (int i = 0; i < lesson.Count; i++)
                    course.OnChange(cubes: 1, change);
            else
                course.Update(lesson.Seconds);
            // What is still done out of joy is nothing new.
            if (course.IsJoy && course.Current is { Changes: [var next, ..] })
                course.OnChange(cubes: 1, next);
            if (course.IsJoy)
                course.Update(Course.JoySeconds);
        }
        Assert.Null(course.Current);
        Assert.Equal(Lessons.Cubes.Select(lesson => lesson.Event), learnt);
    }

    /// <summary>Who has left half-way goes on where it makes sense; who has seen it all and asks again begins anew.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0)]
    [InlineData(5, 5)]
    [InlineData(8, 5)]
    [InlineData(12, 0)]
    public void Who_comes_back_begins_with_a_single_cube_or_with_his_own_shape(int known, int first)
    {
        var state = new FirstTimeState();
        foreach (var lesson in Lessons.Cubes.Take(known))
            state.SetFirstTimeEvent(lesson.Event);
        Assert.Equal(first, Lessons.FirstOf(Lessons.Cubes, state));
    }
}
