namespace Pavuro.Client.Cameras;

/// <summary>
/// The line on which a camera follows an avatar's head. A point above the head stays in the middle of the screen, so moving closer only
/// changes the size of what is visible.
/// </summary>
readonly struct FollowView
{
    /// <summary>
    /// How far in meters a normal jump leaves the point behind. Beyond that the view turns, or the head would leave the screen during a
    /// long fall.
    /// </summary>
    const float CommonLag = 0.25f;

    const float MaxHiddenTime = 1;

    readonly Vector3 head, toCamera, toLookAt, toIdealLookAt;

    /// <summary>
    /// All values are relative to the head: the point looked at, its ideal position, and the maximum distance of the camera.
    /// </summary>
    internal FollowView(Vector3 head, Vector3 toLookAt, Vector3 toIdealLookAt, Vector3 forward, float fullDistance)
    {
        (this.head, this.toLookAt, this.toIdealLookAt) = (head, toLookAt, toIdealLookAt);
        float along = Vector3.Dot(toLookAt, forward);
        float rest = fullDistance * fullDistance - toLookAt.LengthSquared() + along * along;
        toCamera = toLookAt - forward * (along + MathF.Sqrt(MathF.Max(0, rest)));
    }

    /// <summary>The fraction of the line that is free of solid objects, up to the given one.</summary>
    internal float Free(float share, float radius, HashSet<int> ignore)
    {
        float length = toCamera.Length() * share;
        float free = CameraCollision.FreeWay(head, Position(share), radius, ignore);
        return free < length ? share * free / length : share;
    }

    /// <summary>Like <see cref="Free"/>, but ignores thin obstacles for a while.</summary>
    /// <param name="hidden">Seconds for which a thin obstacle has hidden the head. Beyond a limit it isn't ignored any more.</param>
    internal float FreeButForThin(float share, float radius, HashSet<int> ignore, ref float hidden)
    {
        float free = Free(share, radius, ignore);
        if (free == share || !CameraCollision.IsThin(head, Position(share), radius, ignore))
        {
            hidden = 0;
            return free;
        }
        // Hiding half of the avatar also counts.
        hidden = CameraCollision.FreeWay(head, Position(share), radius / 2, ignore) < toCamera.Length() * share ? hidden + Time.Delta : 0;
        return hidden < MaxHiddenTime ? share : free;
    }

    internal Vector3 Position(float share) => head + toCamera * share;

    /// <summary>The rotation that turns the view towards the ideal point. It grows with the distance between the two points.</summary>
    internal Quaternion Correction(float share, float rate)
    {
        float behind = MathF.Abs(toLookAt.Y - toIdealLookAt.Y) * share;
        var turn = Rotations.FromTo(toLookAt - toCamera, toIdealLookAt - toCamera);
        return Rotations.Slerp(Quaternion.Identity, turn, MathF.Min(1,
            behind * behind * rate * TunedFrame.Seconds + MathF.Max(0, behind - CommonLag)));
    }
}
