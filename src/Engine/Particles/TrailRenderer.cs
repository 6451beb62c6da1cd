using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A ribbon along the path of its object. It stays in the world and fades out from its end.</summary>
public sealed class TrailRenderer : DynamicRenderer
{
    struct Mark
    {
        internal Vector3 Position, Side;
        internal float Age;
    }

    static readonly List<TrailRenderer> all = [];

    Mark[] marks = new Mark[32];
    RibbonPoint[] ribbon = [];
    int count;

    static TrailRenderer() => Loop.ParticleStep += StepAll;

    /// <summary>Seconds until a point of the path is removed.</summary>
    public float Lifetime { get; set; } = 1;

    /// <summary>The width at the object.</summary>
    public float StartWidth { get; set; } = 0.5f;

    public float EndWidth { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White.WithAlpha(0);

    /// <summary>The distance between two points of the path, in units.</summary>
    public float Spacing { get; set; } = 0.1f;

    /// <summary>Whether new points are added to the path.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>The ribbon is parallel to this axis of the object, like the trail of a blade. Zero makes it face the camera.</summary>
    public Vector3 Edge { get; set; }

    /// <summary>Whether the object is destroyed when the trail no longer emits and has faded out.</summary>
    public bool RemovesItself { get; set; }

    public override Bounds Bounds => Ribbon.Measure(Build(), Transform.Position);

    internal override bool IsEmpty => count == 0;

    /// <summary>Removes the path so far. Call this after teleporting the object.</summary>
    public void Clear() => count = 0;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        all.Add(this);
        Clear();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        all.Remove(this);
    }

    protected internal override void Fill(Camera camera, QuadBuffer quads) => Ribbon.Fill(Build(), camera, quads);

    static void StepAll()
    {
        foreach (var trail in all)
            trail.Step(Time.Delta);
    }

    void Step(float seconds)
    {
        int forgotten = 0;
        for (int i = 0; i < count; i++)
        {
            marks[i].Age += seconds;
            if (marks[i].Age > Lifetime)
                forgotten = i + 1;
        }
        if (forgotten > 0)
        {
            Array.Copy(marks, forgotten, marks, 0, count - forgotten);
            count -= forgotten;
        }
        if (Emits && (count == 0 || Vector3.Distance(marks[count - 1].Position, Transform.Position) >= Spacing))
        {
            if (count == marks.Length)
                Array.Resize(ref marks, count * 2);
            marks[count++] = Here();
        }
        if (RemovesItself && !Emits && count == 0)
            Object.Destroy();
    }

    Mark Here() =>
        new() { Position = Transform.Position, Side = Edge == default ? default : Transform.DirectionToWorld(Vectors.Normalize(Edge)) };

    /// <summary>From the object back to the oldest point.</summary>
    ReadOnlySpan<RibbonPoint> Build()
    {
        if (count == 0)
            return default;
        if (ribbon.Length <= count)
            ribbon = new RibbonPoint[marks.Length + 1];
        int points = 0;
        if (Emits)
            Add(Here());
        for (int i = count - 1; i >= 0; i--)
            Add(marks[i]);
        return ribbon.AsSpan(0, points);

        void Add(in Mark mark)
        {
            float along = Lifetime > 0 ? MathF.Min(1, mark.Age / Lifetime) : 1;
            ribbon[points++] = new()
            {
                Position = mark.Position,
                Side = mark.Side,
                Along = along,
                Width = Numbers.Lerp(StartWidth, EndWidth, along),
                Color = Color.Lerp(StartColor, EndColor, along).ToBytes(),
            };
        }
    }
}
