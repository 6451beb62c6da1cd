/*
 * Registers the step "fiddle", which feeds random clicks, drags and keys into the input until its
 * time is over. Each round of Fiddle draws one deed, carries it out over several frames and writes
 * it to the console with the time, so that the way to a failure can be read afterwards.
 * FindControl and Anywhere choose the targets, and Click spreads a press over frames. One Random,
 * made from the step's second number, is handed to them all.
 */
using System.Collections;
using System.Numerics;
using Pavuro.Engine;

namespace Pavuro.Game;

/// <summary>Presses whatever there is to be pressed, in any order: finds what nobody would think of.</summary>
static class FiddleSteps
{
    /// <summary>
    /// "and" binds tighter than "or" here: the keys after None up to F12, those from Home to Up,
    /// and the two named ones. Mouse buttons are fed by the other deeds.
    /// </summary>
    static readonly Key[] keys = [.. Enum.GetValues<Key>().Where(static key => key is > Key.None and <= Key.F12 or >= Key.Home and <= Key.Up
        or Key.LeftShift or Key.LeftControl)];

    /// <summary>With these he would be gone.</summary>
    static readonly string[] avoided = ["Leave", "Quit", "Verlassen", "Beenden"];

    /// <summary>
    /// The first number is the duration in seconds, the second the seed. The same seed gives the
    /// same draws, but the deeds can still differ, since they depend on what is on the screen and
    /// on timing.
    /// </summary>
    internal static void Register() => StageSteps.Register("fiddle", (_, words) => Fiddle(words.Number(1), new((int)words.Number(2))));

    // fiddle 60 7
    static IEnumerator Fiddle(float seconds, Random random)
    {
        // At most one key stays down from one deed to the next, so that clicks and other keys also
        // happen while it is held.
        var held = Key.None;
        for (double end = Time.Real + seconds; Time.Real < end;)
        {
            string deed = "";
            switch (random.Next(12))
            {
                // Draws 0 to 5 come here if a control is found. Otherwise they fall to the next
                // case, which then gets 0 to 7, that is 8 of 12 draws instead of 2.
                case < 6 when FindControl(random).OrNone() is { } control:
                    deed = "click " + Path(control.Object);
                    yield return Click(control.Rect!.ToScreen((control.Rect.Min + control.Rect.Max) / 2), Key.MouseLeft);
                    break;
                case < 8:
                    var place = Anywhere(random);
                    var button = random.Next(4) == 0 ? Key.MouseRight : Key.MouseLeft;
                    deed = $"{button} {place.X:0} {place.Y:0}";
                    yield return Click(place, button);
                    break;
                case 8:
                    var (from, to) = (Anywhere(random), Anywhere(random));
                    deed = $"drag {from.X:0} {from.Y:0} {to.X:0} {to.Y:0}";
                    Input.FeedPointer(from);
                    yield return null;
                    Input.FeedKey(Key.MouseLeft, true);
                    // Nine positions, from 0/8 to 8/8 of the way, one per frame, so that the drag
                    // passes through the points between.
                    for (int i = 0; i <= 8; i++)
                    {
                        Input.FeedPointer(Vector2.Lerp(from, to, i / 8f));
                        yield return null;
                    }
                    Input.FeedKey(Key.MouseLeft, false);
                    break;
                default:
                    var key = keys[random.Next(keys.Length)];
                    deed = $"key {key}";
                    Input.FeedKey(key, true);
                    for (double until = Time.Real + random.NextDouble() * 0.4; Time.Real < until;)
                        yield return null;
                    yield return null;
                    // The key held since an earlier deed is released only now, so the new key was
                    // pressed together with it.
                    if (held != Key.None)
                        Input.FeedKey(held, false);
                    held = random.Next(4) == 0 ? key : Key.None;
                    if (held == Key.None)
                        Input.FeedKey(key, false);
                    else
                        deed += " held";
                    break;
            }
            Console.WriteLine($"{Time.Real:0.0} {deed}");
            yield return null;
            if (random.Next(4) == 0)
                yield return StageSteps.Wait(0.4f);
        }
        // Without this the key would stay down for the steps that follow.
        if (held != Key.None)
            Input.FeedKey(held, false);
    }

    static Vector2 Anywhere(Random random) => new(random.Next(Screen.Width), random.Next(Screen.Height));

    /// <summary>
    /// Moving, pressing and releasing take a frame each, so that the pointer has arrived before the
    /// button goes down and the press is seen before its release.
    /// </summary>
    static IEnumerator Click(Vector2 place, Key button)
    {
        Input.FeedPointer(place);
        yield return null;
        Input.FeedKey(button, true);
        yield return null;
        Input.FeedKey(button, false);
        yield return null;
    }

    /// <summary>
    /// Picks a usable control at random, or null if there is none. The larger of two draws favours
    /// later ones: of two controls, the last is chosen three times out of four. A control is left
    /// out if a text below it equals an avoided word exactly; "Leave now" would not count.
    /// </summary>
    static ClickControl? FindControl(Random random)
    {
        var found = Scenes.Loaded.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetAllBelow<ClickControl>())
            .Where(static control => control.IsActiveAndEnabled && control.IsInteractable && control.Rect is not null
                && !control.Object.GetAllBelow<Text>().Exists(static text => avoided.Contains(text.Value))).ToList();
        // What lies on top comes last.
        return found.Count == 0 ? null : found[Math.Max(random.Next(found.Count), random.Next(found.Count))];
    }

    /// <summary>
    /// The root's name is left out unless the place is the root itself or has no parent: Play below
    /// Menu below Root gives "Menu/Play".
    /// </summary>
    static string Path(SceneObject place) => place.Parent is { Parent: not null } parent ? Path(parent) + "/" + place.Name : place.Name;
}
