/*
 * Moves its element vertically around the height that it had at creation, and starts the curve
 * again whenever it is enabled.
 */
namespace Pavuro.Client.ProgressionScreens;

/// <summary>Bounces several times, pauses, and repeats.</summary>
public sealed class GamePassesHighlightArrow : Component
{
    float place, started;

    /// <summary>The offset by seconds.</summary>
    public Curve MoveCurve { get; set; } =
        new(Curve.Smooth((0, 0), (0.2f, 1), (0.4f, 0), (0.6f, 1), (0.8f, 0), (1, 1), (1.2f, 0), (5, 0)).Keys) { Loops = true };

    public float MoveAmount { get; set; } = -14;

    /// <summary>
    /// Read only once, because Update overwrites the height with the offset included.
    /// </summary>
    protected override void OnCreate() => place = Rect.AnchoredPosition.Y;

    protected override void OnEnable() => started = Time.Now;

    protected override void Update() =>
        Rect.AnchoredPosition = new(Rect.AnchoredPosition.X, place + MoveCurve.Evaluate(Time.Now - started) * MoveAmount);
}
