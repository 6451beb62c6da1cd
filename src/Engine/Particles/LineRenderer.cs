using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// A line through points that faces the camera. The texture covers its whole length once, unless the material's texture scale repeats it.
/// </summary>
public sealed class LineRenderer : DynamicRenderer
{
    RibbonPoint[] ribbon = [];

    /// <summary>The points may be changed in place.</summary>
    public Vector3[] Points { get; set; } = [];

    /// <summary>Whether the points are in the object's local space and move with it.</summary>
    public bool IsLocal { get; set; }

    public float StartWidth { get; set; } = 0.1f;

    public float EndWidth { get; set; } = 0.1f;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    public float Width
    {
        set => StartWidth = EndWidth = value;
    }

    /// <summary>Makes a straight line between two positions. Doesn't allocate, so it can follow a moving object.</summary>
    public void Connect(Vector3 start, Vector3 end)
    {
        if (Points.Length != 2)
            Points = new Vector3[2];
        (Points[0], Points[1]) = (start, end);
    }

    public override Bounds Bounds => Ribbon.Measure(Build(), Transform.Position);

    protected internal override void Fill(Camera camera, QuadBuffer quads) => Ribbon.Fill(Build(), camera, quads);

    ReadOnlySpan<RibbonPoint> Build()
    {
        var points = Points;
        if (ribbon.Length < points.Length)
            ribbon = new RibbonPoint[points.Length];
        float length = 0, soFar = 0;
        for (int i = 1; i < points.Length; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        for (int i = 0; i < points.Length; i++)
        {
            if (i > 0)
                soFar += Vector3.Distance(points[i - 1], points[i]);
            float along = length > 0 ? soFar / length : 0;
            ribbon[i] = new()
            {
                Position = IsLocal ? Transform.ToWorld(points[i]) : points[i],
                Along = along,
                Width = Numbers.Lerp(StartWidth, EndWidth, along),
                Color = Color.Lerp(StartColor, EndColor, along).ToBytes(),
            };
        }
        return ribbon.AsSpan(0, points.Length);
    }
}
