/*
 * Keeps one shared list of fades that Start fills and Step advances by the seconds passed, writing
 * each blended color to its graphic through Show. A graphic's tint and its own color fade
 * independently.
 */
namespace Pavuro.Engine;

/// <summary>Animates color changes.</summary>
static class ColorFades
{
    static readonly List<Fade> running = [];

    record struct Fade(Graphic Graphic, Color From, Color To, float Duration, bool Tint, float Elapsed);

    /// <summary>Replaces a running fade of the same graphic.</summary>
    internal static void Start(Graphic graphic, Color target, float seconds, bool tint)
    {
        // Only a fade of the same property is replaced. Counting down keeps RemoveAt from skipping
        // entries.
        for (int i = running.Count - 1; i >= 0; i--)
            if (ReferenceEquals(running[i].Graphic, graphic) && running[i].Tint == tint)
                running.RemoveAt(i);
        // Read after the removal, so an interrupted fade continues from the color currently shown.
        var from = tint ? graphic.Tint : graphic.Color;
        if (seconds <= 0 || from == target)
            Show(graphic, target, tint);
        else
            running.Add(new(graphic, from, target, seconds, tint, 0));
    }

    internal static void Step(float seconds)
    {
        for (int i = running.Count - 1; i >= 0; i--)
        {
            var fade = running[i];
            // Fade is a struct, so the changed copy must be written back. After 0.02 of 0.08
            // seconds the blend is 0.25.
            fade.Elapsed += seconds;
            running[i] = fade;
            bool ends = fade.Elapsed >= fade.Duration || fade.Graphic.IsDestroyed;
            if (ends)
                running.RemoveAt(i);
            if (!fade.Graphic.IsDestroyed)
                Show(fade.Graphic, Color.Lerp(fade.From, fade.To, fade.Elapsed / fade.Duration), fade.Tint);
        }
    }

    static void Show(Graphic graphic, Color color, bool tint)
    {
        if (tint)
            graphic.Tint = color;
        else
            graphic.Color = color;
    }
}
