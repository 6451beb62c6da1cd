/*
 * Show takes a ray from the pool and resets its state, then Update stretches and fades it until
 * its time is up and returns it to the same pool.
 */
namespace Pavuro.Client.Items;

/// <summary>A wave that moves from a muzzle to the hit and fades on the way.</summary>
public sealed class ImpulseRay : Component
{
    const string Tint = "_TintColor";
    const float Seconds = 0.4f;

    static readonly Color gone = new(0.1f, 0.1f, 0.1f, 0);

    Pool home = null!;
    Color startColor;
    float radius, length, elapsed;

    /// <summary>One unit long.</summary>
    public required Renderer Wave { get; set; }

    public static void Show(Pool rays, Vector3 from, Vector3 to, float radius, Color color)
    {
        var ray = (ImpulseRay)rays.Next();
        (ray.home, ray.startColor, ray.radius, ray.length, ray.elapsed) = (rays, color, radius, Vector3.Distance(from, to), 0);
        (ray.Transform.Position, ray.Transform.Rotation) = (from, Rotations.Look(to - from));
        // Replaces the size and color left from the ray's last use before the next Update.
        ray.Spread();
    }

    protected override void Update()
    {
        elapsed += Time.Delta;
        if (elapsed < Seconds)
            Spread();
        else
            home.ReturnObject(this);
    }

    void Spread()
    {
        float share = elapsed / Seconds;
        // Grows along Z, from the muzzle: with a length of 20, it is 5 after 0.1 seconds.
        Transform.LocalScale = new(radius, radius, MathF.Max(0.01f, length * share));
        Wave.Material.SetColor(Tint, Color.Lerp(startColor, gone, share));
    }
}
