/*
 * Adds sines of different rates to the position found at start, up to 2 sideways, 0.5 in height
 * and 1.5 in depth; Phase keeps several from moving alike.
 */
namespace Pavuro.Content;

/// <summary>Wanders in slow loops around its start position.</summary>
sealed class Firefly : Component
{
    public float Phase;

    Vector3 home;

    protected override void Start() => home = Transform.LocalPosition;

    protected override void Update()
    {
        float t = Time.Now * 0.9f + Phase;
        Transform.LocalPosition =
            home + new Vector3(MathF.Sin(t) * 1.6f + MathF.Sin(t * 2.3f) * 0.4f, MathF.Sin(t * 1.7f) * 0.5f, MathF.Cos(t * 1.3f) * 1.5f);
    }
}
