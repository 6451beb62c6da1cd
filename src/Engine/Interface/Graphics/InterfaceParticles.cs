using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Particles in the interface: small textures that fly away from the object's position on the screen, fall and fade. They don't affect
/// layouts.
/// </summary>
public sealed class InterfaceParticles : Graphic
{
    readonly List<Spark> flying = [];

    struct Spark
    {
        internal Vector2 Place, Speed;
        internal float Age, Lifetime, Size, Angle, Turn;
        internal uint Color;
    }

    /// <summary>Without a texture, they are pieces of confetti.</summary>
    public Texture? Picture { get; set; }

    /// <summary>Each particle has one of these colors.</summary>
    public Color[] Colors { get; set; } = [Color.White];

    public RandomRange Lifetime { get; set; } = new(0.6f, 1.4f);

    /// <summary>In units per second.</summary>
    public RandomRange Speed { get; set; } = new(200, 700);

    public RandomRange Size { get; set; } = new(12, 28);

    /// <summary>The distance from the center at which they start.</summary>
    public float Radius { get; set; }

    /// <summary>In units per second squared.</summary>
    public float Gravity { get; set; } = 500;

    /// <summary>The fraction of its speed that a particle loses per second, for small values.</summary>
    public float Drag { get; set; } = 1.5f;

    internal override Texture? Shown => Picture.OrNull();

    public void Burst(int count)
    {
        var random = Random.Shared;
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var direction = new Vector2(sin, cos);
            flying.Add(new()
            {
                Place = direction * Radius, Speed = direction * Speed.Pick(random), Lifetime = Lifetime.Pick(random),
                Size = Size.Pick(random),
                Angle = random.NextSingle() * MathF.Tau, Turn = (random.NextSingle() - 0.5f) * 12,
                Color = Colors[random.Next(Colors.Length)].ToBytes(),
            });
        }
        Rebuild();
    }

    protected internal override void Update()
    {
        if (flying.Count == 0)
            return;
        float seconds = Time.Delta, kept = MathF.Exp(-Drag * seconds);
        for (int i = flying.Count - 1; i >= 0; i--)
        {
            var spark = flying[i];
            spark.Age += seconds;
            if (spark.Age >= spark.Lifetime)
            {
                flying[i] = flying[^1];
                flying.RemoveAt(flying.Count - 1);
                continue;
            }
            spark.Speed = new Vector2(spark.Speed.X, spark.Speed.Y - Gravity * seconds) * kept;
            spark.Place += spark.Speed * seconds;
            spark.Angle += spark.Turn * seconds;
            flying[i] = spark;
        }
        Rebuild();
    }

    protected internal override void OnDisable()
    {
        flying.Clear();
        base.OnDisable();
    }

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        var kind = Shown is null ? ShapeKind.Plain : ShapeKind.Picture;
        foreach (var spark in flying)
        {
            // They appear immediately and fade out gradually.
            float rest = 1 - spark.Age / spark.Lifetime, size = spark.Size * 0.5f;
            // Confetti gets thinner while it turns.
            var (sin, cos) = MathF.SinCos(spark.Angle);
            var (right, up) = (new Vector2(cos, sin) * size,
                new Vector2(-sin, cos) * size * (Shown is null ? 0.25f + 0.5f * MathF.Abs(MathF.Sin(spark.Angle * 1.7f)) : 1));
            shape.AddQuad(default, default, Vector2.Zero, Vector2.One,
                spark.Color & 0xFFFFFF | (uint)((spark.Color >> 24) * MathF.Min(1, rest * 2)) << 24, kind);
            var quad = shape.Vertices[^4..];
            quad[0].Position = spark.Place - right - up;
            quad[1].Position = spark.Place - right + up;
            quad[2].Position = spark.Place + right + up;
            quad[3].Position = spark.Place + right - up;
        }
    }
}
