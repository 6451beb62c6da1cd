using Pavuro.Client.Cameras;

namespace Pavuro.Client.Skies;

/// <summary>
/// Lies over the world while a theme is set: builders look down at their work, and now up to the sky. Dragging turns them.
/// </summary>
public sealed class SkyView : Component, IDrag
{
    const float Seconds = 0.8f, Pitch = -4;

    /// <summary>Where he looked before, unless he has turned himself.</summary>
    Vector3? former;

    static JetPackCamera? Eyes => MainCameraManager.Instance.OrNone()?.CurrentCamera.OrNone() as JetPackCamera;

    public void OnDrag(PointerEvent e)
    {
        if (Eyes.OrNone() is not { } eyes)
            return;
        former = null;
        var angles = eyes.Transform.Angles;
        var turn = e.Delta * eyes.DegreesPerPixel;
        Look(eyes, Rotations.FromAngles(Math.Clamp(Numbers.AngleBetween(0, angles.X) + turn.Y, eyes.XMinLimit, eyes.XMaxLimit),
            angles.Y - turn.X, 0));
    }

    protected override void Start()
    {
        if (Eyes.OrNone() is not { } eyes)
            return;
        former = eyes.Transform.Forward;
        TurnTo(eyes, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(Pitch, eyes.Transform.Angles.Y, 0)));
    }

    protected override void OnDestroy()
    {
        if (former is { } direction && Eyes.OrNone() is { } eyes)
            TurnTo(eyes, direction);
    }

    static void TurnTo(JetPackCamera eyes, Vector3 direction) => eyes.FocusOnPosition(eyes.Transform.Position + direction, Seconds);

    static void Look(JetPackCamera eyes, Quaternion rotation) =>
        eyes.LookAt(eyes.Transform.Position + Vector3.Transform(Vector3.UnitZ, rotation));
}
