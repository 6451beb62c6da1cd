namespace Pavuro.Client.Physics;

/// <summary>An upright ellipse about the origin, for what shall stay within an oval of the screen.</summary>
/// <param name="width">From the middle to the side.</param>
/// <param name="height">From the middle to the top.</param>
public sealed class UIElipsoidHelper(float width, float height)
{
    readonly Vector2 radius = new(width, height);

    public bool IsIdentical(float width, float height) => Numbers.AreClose(radius.X, width) && Numbers.AreClose(radius.Y, height);

    /// <summary>The point itself, or where the way to it leaves the ellipse.</summary>
    public Vector2 Clamp(Vector2 point) => point / MathF.Max(1, NormalizedDistance(point));

    /// <summary>How far out a point lies: 1 on the ellipse.</summary>
    public float NormalizedDistance(Vector2 point) => (point / radius).Length();
}
