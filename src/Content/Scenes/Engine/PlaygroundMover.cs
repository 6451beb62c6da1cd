using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>
/// Moves back and forth, rotates, and carries avatars that stand on it. A mover that is attached to another one is carried itself.
/// </summary>
public sealed class PlaygroundMover : Component, IMover
{
    Matrix4x4 before, now;
    Vector3 start;
    float time;

    /// <summary>The path to the far end, in the space of its parent.</summary>
    public Vector3 Way { get; set; }

    /// <summary>Duration of one round trip.</summary>
    public float Seconds { get; set; } = 8;

    /// <summary>Degrees per second around the vertical axis.</summary>
    public float Turn { get; set; }

    public Vector3 GetVel(Vector3 point) =>
        Matrix4x4.Invert(before, out var back) ? Vector3.Transform(Vector3.Transform(point, back), now) - point : Vector3.Zero;

    /// <summary>Returns to the near end.</summary>
    public void BeginAnew()
    {
        time = 0;
        Transform.LocalPosition = start;
        before = now = Transform.LocalToWorld;
    }

    protected override void OnCreate()
    {
        start = Transform.LocalPosition;
        BeginAnew();
    }

    protected override void FixedUpdate()
    {
        before = now;
        // Advances with the steps of the avatars, of which there are fewer when frames take long.
        time += Time.Delta;
        Transform.LocalPosition = start + Way * ((1 - MathF.Cos(time / Seconds * MathF.Tau)) / 2);
        Transform.LocalRotation = Rotations.FromAngles(0, time * Turn, 0);
        now = Transform.LocalToWorld;
    }
}
