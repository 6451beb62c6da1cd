using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Shows two input axes as a dot in a ring.</summary>
sealed class AxisGauge : Component
{
    public string Horizontal { get; set; } = "";

    public string Vertical { get; set; } = "";

    /// <summary>Value at which the dot touches the ring.</summary>
    public Vector2 Max { get; set; } = Vector2.One;

    public required Rect Dot { get; set; }

    protected override void Update()
    {
        var value = new Vector3(QBInputWrapper.GetAxisWithoutSensitivity(Horizontal),
            QBInputWrapper.GetAxisWithoutSensitivity(Vertical), 0);
        value = Vectors.ClampLength(value / new Vector3(Max, 1), 1);
        var way = (Rect.Size - Dot.Size) / 2;
        Dot.AnchoredPosition = Vector2.Lerp(Dot.AnchoredPosition, new Vector2(value.X, value.Y) * way, MathF.Min(1, 20 * Time.RealDelta));
    }
}
