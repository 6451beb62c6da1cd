namespace Pavuro.Client.Items;

/// <summary>A ray that was shot: it stays in the air for a moment, and sparks fly from its end.</summary>
public sealed class RailRay : Component
{
    const string Tint = "_TintColor";

    static readonly Color gone = new(0.1f, 0.1f, 0.1f, 0);

    PoolEnums kind;
    Color startColor;
    float elapsed;

    // The template fills these in.

    public LineRenderer Line { get; set; } = null!;

    public ParticleSystem Sparks { get; set; } = null!;

    public float FadeSeconds { get; set; } = 1.2f;

    public static void Show(PoolEnums kind, Vector3 from, Vector3 to, Color color)
    {
        if (EnumPoolManager.Current.Instantiate<RailRay>(kind).OrNone() is not { } ray)
            return;
        (ray.kind, ray.startColor, ray.elapsed) = (kind, color, 0);
        ray.Transform.Position = to;
        ray.Line.Points = [to, from];
        ray.Line.Material.SetColor(Tint, color);
        ray.Sparks.Play();
    }

    protected override void Update()
    {
        elapsed += Time.Delta;
        Line.Material.SetColor(Tint, Color.Lerp(startColor, gone, MathF.Min(1, elapsed / FadeSeconds)));
        if (elapsed >= FadeSeconds && !Sparks.IsAlive)
            EnumPoolManager.Current.Return(this, kind);
    }
}
