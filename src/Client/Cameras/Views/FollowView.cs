namespace Pavuro.Client.Cameras;

/// <summary>
/// The line on which a camera follows an avatar's head: a point above the head stays in the middle of the picture, and coming closer
/// changes nothing but the size of what is seen.
/// </summary>
readonly struct FollowView
{
    /// <summary>
    /// Metres by which a common jump leaves the point behind. Beyond that the view turns, or the head would leave the picture in a long
    /// fall.
    /// </summary>
    const float CommonLag = 0.25f;

    const float LongestHidden = 1;

    readonly Vector3 head, toCamera, toLookAt, toIdealLookAt;

    /// <summary>All relative to the head: the point that is looked at, the one that should be, and the distance of the far end.</summary>
    internal FollowView(Vector3 head, Vector3 toLookAt, Vector3 toIdealLookAt, Vector3 forward, float fullDistance)
    {
        (this.head, this.toLookAt, this.toIdealLookAt) = (head, toLookAt, toIdealLookAt);
        float along = Vector3.Dot(toLookAt, forward);
        float rest = fullDistance * fullDistance - toLookAt.LengthSquared() + along * along;
        toCamera = toLookAt - forward * (along + MathF.Sqrt(MathF.Max(0, rest)));
    }

    /// <summary>How much of a part of the line is free of solid things.</summary>
    internal float Free(float share, float radius, HashSet<int> ignore)
    {
        float length = toCamera.Length() * share;
        float free = CameraCollision.FreeWay(head, Position(share), radius, ignore);
        return free < length ? share * free / length : share;
    }

    /// <summary>The same, but thin things are looked past.</summary>
    /// <param name="hidden">Seconds for which one has hidden the head. That doesn't go on for ever.</param>
    internal float FreeButForThin(float share, float radius, HashSet<int> ignore, ref float hidden)
    {
        float free = Free(share, radius, ignore);
        if (free == share || !CameraCollision.IsThin(head, Position(share), radius, ignore))
        {
            hidden = 0;
            return free;
        }
        // Also half of him is too much.
        hidden = CameraCollision.FreeWay(head, Position(share), radius / 2, ignore) < toCamera.Length() * share ? hidden + Time.Delta : 0;
        return hidden < LongestHidden ? share : free;
    }

    internal Vector3 Position(float share) => head + toCamera * share;

    /// <summary>The turn that leads the view towards the ideal point: the more, the further it has fallen behind.</summary>
    internal Quaternion Correction(float share, float rate)
    {
        float behind = MathF.Abs(toLookAt.Y - toIdealLookAt.Y) * share;
        var turn = Rotations.FromTo(toLookAt - toCamera, toIdealLookAt - toCamera);
        return Rotations.Slerp(Quaternion.Identity, turn, MathF.Min(1,
            behind * behind * rate * TunedFrame.Seconds + MathF.Max(0, behind - CommonLag)));
    }
}
