using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>Makes the head of an avatar that faces the player follow the pointer, in addition to its animation.</summary>
sealed class PointerGaze
{
    /// <summary>Maximum degrees sideways, down and up, at the edges of the screen.</summary>
    const float MaxYaw = 26, MaxDown = 12, MaxUp = 10;

    /// <summary>Rate per second at which the head follows.</summary>
    const float FollowRate = 6;

    /// <summary>Seconds until the head ignores a pointer that doesn't move.</summary>
    const float AttentionTime = 3;

    Vector2 angles;
    float restingSeconds = AttentionTime;

    public void Update(Transform body, Transform head, bool isActive)
    {
        restingSeconds = Input.PointerMotion == Vector2.Zero ? restingSeconds + Time.Delta : 0;
        var goal = isActive && restingSeconds < AttentionTime ? AnglesTo(head) : Vector2.Zero;
        angles = Vector2.Lerp(angles, goal, 1 - MathF.Exp(-FollowRate * Time.Delta));
        if (angles.LengthSquared() < 1e-4f)
            return;
        var ahead = body.Rotation;
        head.Rotation = ahead * Rotations.FromAngles(angles.Y, angles.X, 0) * Quaternion.Inverse(ahead) * head.Rotation;
    }

    /// <summary>Degrees to the avatar's right (the left side of the screen) and down.</summary>
    static Vector2 AnglesTo(Transform head)
    {
        var eyes = MainCameraManager.Instance.MainCamera.WorldToScreen(head.Position);
        float aside = (Input.PointerPosition.X - eyes.X) / (Screen.Width / 2f);
        float below = (eyes.Y - Input.PointerPosition.Y) / (Screen.Height / 2f);
        return new(-MaxYaw * Math.Clamp(aside, -1, 1), Math.Clamp(below, -1, 1) * (below > 0 ? MaxDown : MaxUp));
    }
}
