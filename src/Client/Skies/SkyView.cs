using Pavuro.Client.Cameras;

namespace Pavuro.Client.Skies;

/// <summary>
/// Lies over the world while a theme is set: builders look down at their work, and now up to the sky. Dragging turns them.
/// </summary>
public sealed class SkyView : Component, IDrag
{
    const float Seconds = 0.8f, Pitch = -4;

    bool hasBegun;

    static Kept View => SessionState.Get<Kept>();

    static JetPackCamera? Eyes => MainCameraManager.Instance.OrNone()?.CurrentCamera.OrNone() as JetPackCamera;

    public void OnDrag(PointerEvent e)
    {
        if (Eyes.OrNone() is not { } eyes)
            return;
        View.Former = null;
        var angles = eyes.Transform.Angles;
        var turn = e.Delta * eyes.DegreesPerPixel;
        Look(eyes, Rotations.FromAngles(Math.Clamp(Numbers.AngleBetween(0, angles.X) + turn.Y, eyes.XMinLimit, eyes.XMaxLimit),
            angles.Y - turn.X, 0));
    }

    protected override void Start()
    {
        hasBegun = true;
        if (View.Windows++ > 0 || Eyes.OrNone() is not { } eyes)
            return;
        View.Former = eyes.Transform.Forward;
        TurnTo(eyes, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(Pitch, eyes.Transform.Angles.Y, 0)));
    }

    protected override void OnDestroy()
    {
        if (hasBegun && --View.Windows == 0 && View.Former is { } direction && Eyes.OrNone() is { } eyes)
            TurnTo(eyes, direction);
    }

    static void TurnTo(JetPackCamera eyes, Vector3 direction) => eyes.FocusOnPosition(eyes.Transform.Position + direction, Seconds);

    static void Look(JetPackCamera eyes, Quaternion rotation) =>
        eyes.LookAt(eyes.Transform.Position + Vector3.Transform(Vector3.UnitZ, rotation));

    /// <summary>One window about themes can lie over another, or take its place. The last one leads back.</summary>
    sealed class Kept
    {
        public int Windows;

        /// <summary>Where he looked before, unless he has turned himself.</summary>
        public Vector3? Former;
    }
}
