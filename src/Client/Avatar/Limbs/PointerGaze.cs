using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>Turns the head of a figure that faces its player after the pointer, on top of what its movement does.</summary>
sealed class PointerGaze
{
    /// <summary>Degrees to each side, down and up, at the edges of the screen.</summary>
    const float MostYaw = 26, MostDown = 12, MostUp = 10;

    /// <summary>Of the way to where the pointer is, a second.</summary>
    const float Pace = 6;

    /// <summary>Seconds after which a pointer that rests is of no interest any more.</summary>
    const float Interest = 3;

    Vector2 angles;
    float restingSeconds = Interest;

    public void Update(Transform body, Transform head, bool isActive)
    {
        restingSeconds = Input.PointerMotion == Vector2.Zero ? restingSeconds + Time.Delta : 0;
        var goal = isActive && restingSeconds < Interest ? AnglesTo(head) : Vector2.Zero;
        angles = Vector2.Lerp(angles, goal, 1 - MathF.Exp(-Pace * Time.Delta));
        if (angles.LengthSquared() < 1e-4f)
            return;
        var ahead = body.Rotation;
        head.Rotation = ahead * Rotations.FromAngles(angles.Y, angles.X, 0) * Quaternion.Inverse(ahead) * head.Rotation;
    }

    /// <summary>To his right, which is on the left of the picture, and down.</summary>
    static Vector2 AnglesTo(Transform head)
    {
        var eyes = MainCameraManager.Instance.MainCamera.WorldToScreen(head.Position);
        float aside = (Input.PointerPosition.X - eyes.X) / (Screen.Width / 2f);
        float below = (eyes.Y - Input.PointerPosition.Y) / (Screen.Height / 2f);
        return new(-MostYaw * Math.Clamp(aside, -1, 1), Math.Clamp(below, -1, 1) * (below > 0 ? MostDown : MostUp));
    }
}
