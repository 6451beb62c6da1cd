namespace Pavuro.Client.Cameras;

/// <summary>
/// Goes along with whom nothing catches any more, and looks up at him from below: over him he has the place from which he fell, ever
/// smaller. It swings there from wherever the view was.
/// </summary>
sealed class FallView
{
    /// <summary>Degrees upwards: to the avatar, and to the middle of the picture, whose upper edge lies beyond the zenith.</summary>
    const float ToAvatar = 57, ToMiddle = 63;

    /// <summary>Metres.</summary>
    const float Distance = 6;

    /// <summary>In seconds.</summary>
    static readonly Curve swing = Curve.Smooth((0, 0), (1.4f, 1));

    readonly float distance, heading;
    readonly Vector3 way, beside;
    float seconds;

    /// <param name="watched">The avatar's middle, where it is now.</param>
    /// <param name="place">From which he fell.</param>
    /// <param name="view">Until now.</param>
    internal FallView(Vector3 watched, Vector3 place, ProtectedTransform view)
    {
        var toAvatar = watched - view.Position;
        (distance, way) = (toAvatar.Length(), Rotations.ToAngles(Rotations.Look(toAvatar)));
        beside = Rotations.ToAngles(view.Rotation) - way;
        var back = (place - watched) with { Y = 0 };
        heading = back.Length() > 1 ? Rotations.ToAngles(Rotations.Look(back)).Y : way.Y;
    }

    /// <summary>Once a frame.</summary>
    internal void Update(Vector3 watched, Transform camera)
    {
        seconds += Time.Delta;
        float share = swing.Evaluate(seconds);
        float up = Numbers.LerpAngle(way.X, -ToAvatar, share), aside = Numbers.LerpAngle(way.Y, heading, share);
        var toAvatar = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(up, aside, 0));
        (up, aside) = (up + Numbers.LerpAngle(beside.X, ToAvatar - ToMiddle, share), aside + Numbers.LerpAngle(beside.Y, 0, share));
        camera.SetPose(watched - toAvatar * Numbers.Lerp(distance, Distance, share), Rotations.FromAngles(up, aside, 0));
    }
}
