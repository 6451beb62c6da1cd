using Pavuro.Client.Cameras;

namespace Pavuro.Client.ThemeScreens;

/// <summary>
/// Covers the world while a theme is edited. Turns the camera from the ground to the sky, and lets the player rotate it by dragging.
/// </summary>
public sealed class SkyView : Component, IDrag
{
    const float Seconds = 0.8f, Pitch = -4;

    bool hasBegun;

    static PerSession View => SessionState.Get<PerSession>();

    static JetPackCamera? Eyes => MainCameraManager.Instance.OrNull()?.CurrentCamera.OrNull() as JetPackCamera;

    public void OnDrag(PointerEvent e)
    {
        if (Eyes.OrNull() is not { } eyes)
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
        if (View.Windows++ > 0 || Eyes.OrNull() is not { } eyes)
            return;
        View.Former = eyes.Transform.Forward;
        TurnTo(eyes, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(Pitch, eyes.Transform.Angles.Y, 0)));
    }

    protected override void OnDestroy()
    {
        if (hasBegun && --View.Windows == 0 && View.Former is { } direction && Eyes.OrNull() is { } eyes)
            TurnTo(eyes, direction);
    }

    static void TurnTo(JetPackCamera eyes, Vector3 direction) => eyes.FocusOnPosition(eyes.Transform.Position + direction, Seconds);

    static void Look(JetPackCamera eyes, Quaternion rotation) =>
        eyes.LookAt(eyes.Transform.Position + Vector3.Transform(Vector3.UnitZ, rotation));

    /// <summary>Theme windows can cover or replace each other. The camera turns back when the last one closes.</summary>
    sealed class PerSession
    {
        public int Windows;

        /// <summary>The previous direction of view. Null if the player has rotated the camera.</summary>
        public Vector3? Former;
    }
}
