/*
 * Lifts its object by the part of a wave along x that exceeds 0.4, at most 0.84, plus a slight
 * constant bob.
 */
namespace Pavuro.Content;

/// <summary>Jumps when the wave arrives.</summary>
sealed class WaveJumper : Component
{
    Vector3 home;

    protected override void Start() => home = Transform.LocalPosition;

    protected override void Update()
    {
        float wave = MathF.Sin(home.X * 0.12f - Time.Now * 2.5f);
        Transform.LocalPosition =
            home + new Vector3(0, Math.Max(0, wave - 0.4f) * 1.4f + 0.04f * MathF.Sin(Time.Now * 7 + home.Z * 5 + home.X), 0);
    }
}
