/*
 * Turns a row of points into a textured strip for LineRenderer and TrailRenderer, which rebuild
 * their points before each call. Fill places a left and a right edge half a width from each point
 * and joins neighbouring points with one quad. Measure bounds the same points without a camera.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Creates the quads of lines and trails.</summary>
static class Ribbon
{
    internal static void Fill(ReadOnlySpan<RibbonPoint> points, Camera camera, QuadBuffer quads)
    {
        if (points.Length < 2)
            return;
        var corners = quads.Add(points.Length - 1);
        var eye = camera.Transform.Position;
        // An orthographic camera looks the same way everywhere. Zero stands for perspective, where
        // the view direction is taken from the eye to each point.
        var forward = camera.OrthographicSize > 0 ? camera.Transform.Forward : Vector3.Zero;
        Vector3 left = default, right = default;
        for (int i = 0; i < points.Length; i++)
        {
            ref readonly var point = ref points[i];
            var side = point.Side;
            if (side == Vector3.Zero)
            {
                // Runs from the previous point to the next, clamped at the ends: of 3 points, the
                // first uses 0 to 1, the middle 0 to 2, the last 1 to 2.
                var way = Vectors.Normalize(points[Math.Min(i + 1, points.Length - 1)].Position - points[Math.Max(i - 1, 0)].Position);
                side = Vectors.Normalize(Vector3.Cross(way, forward == default ? point.Position - eye : forward));
            }
            side *= point.Width * 0.5f;
            Vector3 nextLeft = point.Position - side, nextRight = point.Position + side;
            // The first point only sets the edge where quad 0 starts. Reusing each edge keeps
            // neighbouring quads joined at bends.
            if (i > 0)
            {
                ref readonly var before = ref points[i - 1];
                var quad = corners.Slice((i - 1) * 4, 4);
                quad[0] = new(left, new(before.Along, 0), before.Color);
                quad[1] = new(right, new(before.Along, 1), before.Color);
                quad[2] = new(nextRight, new(point.Along, 1), point.Color);
                quad[3] = new(nextLeft, new(point.Along, 0), point.Color);
            }
            (left, right) = (nextLeft, nextRight);
        }
    }

    internal static Bounds Measure(ReadOnlySpan<RibbonPoint> points, Vector3 otherwise)
    {
        if (points.Length == 0)
            return new(otherwise, default);
        Vector3 min = points[0].Position, max = min;
        float width = 0;
        foreach (ref readonly var point in points)
        {
            min = Vector3.Min(min, point.Position);
            max = Vector3.Max(max, point.Position);
            width = MathF.Max(width, point.Width);
        }
        var bounds = Bounds.FromMinMax(min, max);
        // The edges lie beyond the points, in a direction that can depend on the camera, so the
        // widest point pads the whole box.
        bounds.Expand(width);
        return bounds;
    }
}

struct RibbonPoint
{
    internal Vector3 Position;

    /// <summary>The direction across the ribbon. Zero makes it face the camera.</summary>
    internal Vector3 Side;

    internal float Width;

    /// <summary>From 0 (the ribbon's start) to 1 (its end).</summary>
    internal float Along;

    internal uint Color;
}
