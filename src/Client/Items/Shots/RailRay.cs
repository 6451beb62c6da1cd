/*
 * Show sets up a pooled ray at full color, and Update fades it and returns it to its pool once
 * both the fade and the sparks have ended.
 */
namespace Pavuro.Client.Items;

/// <summary>The visible ray of a shot. It fades in the air, with sparks at its end.</summary>
public sealed class RailRay : Component
{
    const string Tint = "_TintColor";

    static readonly Color gone = new(0.1f, 0.1f, 0.1f, 0);

    Pool home = null!;
    Color startColor;
    float elapsed;

    public required LineRenderer Line { get; set; }

    public required ParticleSystem Sparks { get; set; }

    public float FadeSeconds { get; set; } = 1.2f;

    public static void Show(Pool rays, Vector3 from, Vector3 to, Color color)
    {
        var ray = (RailRay)rays.Next();
        (ray.home, ray.startColor, ray.elapsed) = (rays, color, 0);
        ray.Transform.Position = to;
        ray.Line.Connect(to, from);
        // A reused ray still has the faded color of its last use.
        ray.Line.Material.SetColor(Tint, color);
        ray.Sparks.Play();
    }

    protected override void Update()
    {
        elapsed += Time.Delta;
        // Sparks can outlast the fade, so the share stops at 1.
        Line.Material.SetColor(Tint, Color.Lerp(startColor, gone, MathF.Min(1, elapsed / FadeSeconds)));
        if (elapsed >= FadeSeconds && !Sparks.IsAlive)
            home.ReturnObject(this);
    }
}
