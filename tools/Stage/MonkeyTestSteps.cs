/*
 * Registers the step fiddle, which sends random input for a number of seconds. Fiddle draws an
 * action and writes it as a line of script, and Do prints that line and runs it through the
 * tokenizer and the registered steps. FindControl picks an active control to aim at, and Written
 * turns positions into script text. The second number of the step seeds the random numbers.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>
/// Presses random buttons and keys, to find faults that nobody would think of. Each action is printed as a step, so that scripts can repeat
/// the actions that have led to a fault.
/// </summary>
static class MonkeyTestSteps
{
    static readonly Key[] keys = [.. Enum.GetValues<Key>().Where(static key => key is > Key.None and <= Key.F12 or >= Key.Home and <= Key.Up
        or Key.LeftShift or Key.LeftControl)];

    /// <summary>These buttons would end the session.</summary>
    static readonly string[] avoided = ["Leave", "Quit", "Verlassen", "Beenden"];

    internal static void Register() => StageSteps.Register("fiddle", static (script, words) =>
        Fiddle(script, words.Number(1), new((int)words.Number(2))));

    // fiddle 60 7
    static IEnumerator Fiddle(StageScript script, float seconds, Random random)
    {
        // At most one key stays down between actions. It is released before another key is used,
        // and after the loop.
        var held = Key.None;
        for (double end = Time.Real + seconds; Time.Real < end;)
        {
            switch (random.Next(12))
            {
                // Draws 0 to 5 go to a control. If none is found, the guard fails and they fall to
                // the next case, so 8 of 12 draws click anywhere instead of 2.
                case < 6 when FindControl(random).OrNull() is { } control:
                    var middle = (control.Rect!.Min + control.Rect.Max) / 2;
                    string deed = random.Next(3) == 0 ? "tap" : "click";
                    yield return Do($"{deed} {Written(control.Rect.ToScreen(middle))} # {control.Object.Name}");
                    break;
                case < 8:
                    yield return Do($"click {(random.Next(4) == 0 ? "right " : "")}{Anywhere()}");
                    break;
                case 8:
                    yield return Do($"drag {Anywhere()} {Anywhere()}");
                    break;
                default:
                    if (held != Key.None)
                        yield return Do($"up {held}");
                    var key = keys[random.Next(keys.Length)];
                    // One key in four stays down until the next key action. The others get a hold
                    // of 0.0 to 0.4.
                    held = random.Next(4) == 0 ? key : Key.None;
                    yield return Do(held == Key.None ? $"hold {key} 0.{random.Next(5)}" : $"down {key}");
                    break;
            }
            if (random.Next(4) == 0)
                yield return StageSteps.Wait(0.4f);
        }
        if (held != Key.None)
            yield return Do($"up {held}");

        IEnumerator Do(string line)
        {
            Console.WriteLine(line);
            var words = ScriptTokenizer.Split(line);
            // Runs the parsed line instead of the drawn values, so that the printed step and the
            // action can't differ.
            return StageSteps.Find(words[0])!(script, words);
        }

        string Anywhere() => Written(new(random.Next(Screen.Width), random.Next(Screen.Height)));
    }

    /// <summary>A position in the format of scripts.</summary>
    static string Written(Vector2 place) => string.Create(CultureInfo.InvariantCulture, $"{place.X:0} {Screen.Height - place.Y:0}");

    /// <summary>
    /// Takes the higher of two draws: with 4 controls, the last is chosen in 7 of 16 cases, the
    /// first in 1 of 16. Null if no control qualifies.
    /// </summary>
    static ClickControl? FindControl(Random random)
    {
        var found = Scenes.Loaded.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetAllBelow<ClickControl>())
            .Where(static control => control.IsActiveAndEnabled && control.IsInteractable && control.Rect is not null
                && !control.Object.GetAllBelow<Text>().Exists(static text => avoided.Contains(text.Value))).ToList();
        // The topmost controls are last, and more likely.
        return found.Count == 0 ? null : found[Math.Max(random.Next(found.Count), random.Next(found.Count))];
    }
}
