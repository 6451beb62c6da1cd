/*
 * Draws each pair of neighboring points as one quad, turned to lie along the line. The quad's
 * vertices carry the description of a box whose corner radius is half the thickness, which makes
 * the ends round. Points become positions only in Draw, so the lines follow the rectangle's size.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Lines with round ends between points: check marks, arrows, crosses. Points are fractions of the rectangle, from the lower left. NaN
/// separates two lines.
/// </summary>
public sealed class Strokes : Graphic
{
    public static readonly Vector2[]
        Tick = [new(0.2f, 0.52f), new(0.42f, 0.28f), new(0.82f, 0.74f)],
        Cross = [new(0.25f, 0.25f), new(0.75f, 0.75f), new(float.NaN), new(0.25f, 0.75f), new(0.75f, 0.25f)],
        ArrowDown = [new(0.24f, 0.6f), new(0.5f, 0.36f), new(0.76f, 0.6f)];

    [Setting] Vector2[] points = [];
    [Setting] float thickness = 3;

    /// <summary>
    /// The array isn't copied, and changing an element doesn't call Rebuild. Assign an array to
    /// redraw.
    /// </summary>
    public Vector2[] Points
    {
        get => points;
        set
        {
            points = value;
            Rebuild();
        }
    }

    public float Thickness
    {
        get => thickness;
        set
        {
            thickness = value;
            Rebuild();
        }
    }

    internal override bool SnapsCorners => false;

    /// <summary>
    /// The soft margin in Draw depends on the scale, so a shape serves only the exact scale it was
    /// made for.
    /// </summary>
    private protected override bool ServesScale(float made, float asked) => made == asked;

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        for (int i = 0; i + 1 < points.Length; i++)
        {
            // Cross has five points: the pairs 0-1 and 3-4 are drawn, and both pairs with the NaN
            // point are skipped.
            if (float.IsNaN(points[i].X) || float.IsNaN(points[i + 1].X))
                continue;
            Vector2 from = Rect.Min + Rect.Size * points[i], to = Rect.Min + Rect.Size * points[i + 1];
            float length = Vector2.Distance(from, to), half = thickness * 0.5f;
            // Two equal points would give 0 / 0. With any fixed direction, they become a round
            // dot.
            var along = length > 0 ? (to - from) / length : Vector2.UnitX;
            var across = new Vector2(-along.Y, along.X);
            // Space for the soft pixel at the edge.
            float reachX = length * 0.5f + half + 1 / pixelsPerUnit, reachY = half + 1 / pixelsPerUnit;
            var quad = shape.Add(1);
            for (int corner = 0; corner < 4; corner++)
            {
                // Corners follow the order of Shape: lower left, upper left, upper right, lower
                // right.
                var spot = new Vector2(corner is 0 or 1 ? -reachX : reachX, corner is 0 or 3 ? -reachY : reachY);
                quad[corner] = new()
                {
                    Position = (from + to) * 0.5f + along * spot.X + across * spot.Y,
                    Spot = spot,
                    Box = new(length * 0.5f + half, half, half, 0),
                    Bytes = Color.ToBytes(),
                };
            }
        }
    }
}
