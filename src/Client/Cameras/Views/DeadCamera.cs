using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Shows the dead avatar and whoever killed it in one picture: from beyond the body, where nothing stands in between. There it stays and
/// only turns; whom a shot throws back, towards it, it gives way. Without a killer it begins on the side from which the view came.
/// With whom falls off the world it goes along.
/// </summary>
public sealed class DeadCamera : AvatarCamera
{
    const float TransitionTime = 0.7f;

    /// <summary>Metres from the body, and over the ground on which it lies.</summary>
    const float Distance = 5, Height = 2.5f;

    /// <summary>Metres along the ground. Nearer than that he would slide through under it, and the view would turn over.</summary>
    const float Nearest = 3;

    /// <summary>Metres to a killer who is still to be made out, and below a body that doesn't fall out of the world.</summary>
    const float FarthestKiller = 60, DeepestGround = 12;

    /// <summary>Degrees: so far below the middle lies the body, and so far aside at most.</summary>
    const float BelowMiddle = 6, MostAside = 34;

    /// <summary>Seconds.</summary>
    const float LeastFall = 0.5f;

    /// <summary>A second, towards where it wants to look.</summary>
    const float TurnRate = 4;

    /// <summary>Of a killer, above his feet.</summary>
    const float Chest = 1.2f;

    /// <summary>Degrees around the body, from the line on which killer, body and camera would hide one another.</summary>
    static readonly float[] sides = [18, -18, 40, -40, 65, -65, 90, -90, 120, -120, 150, -150, 180];

    readonly AvatarCameraDistTransparency transparency = new(new(0, 0.5f, 0), 2.6f, 1.6f) { Least = 0.25f };
    FallView? fall;
    bool isPlaced;
    float down, heading;

    /// <summary>In the picture before.</summary>
    Vector3 lastWatched;

    /// <summary>From when on a body that doesn't move lies there; null while it does.</summary>
    float? liesFrom;

    /// <summary>Who dies in his fall goes on falling: then it was there in the same frame.</summary>
    float leftAt = -1;

    /// <summary>What it watches, above the avatar's position.</summary>
    public Vector3 AvatarLocalLookAtOffset { get; set; }

    public override CameraType CameraType => CameraType.DeadCamera;

    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        transparency.Restart();
        Transform.Position = Manager.ProtectedTransform.Position;
        // Who killed him is known by the time of the next picture.
        (isPlaced, liesFrom) = (false, Time.Now + LeastFall);
        if (Time.Now != leftAt)
            fall = null;
        Manager.StartTransitionCam(TransitionTime, soft: true);
    }

    public override void Exit(QBCameraController camController) => leftAt = Time.Now;

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        var watched = AvatarLocal.Transform.Position + AvatarLocalLookAtOffset;
        if (AvatarLocal.FellFrom is { } place)
        {
            if (fall is null)
                Manager.CancelTransitionCam();
            fall ??= new(watched, place, Manager.ProtectedTransform);
            fall.Update(watched, Transform);
            base.UpdateCamera(camController, targetTransform);
            return;
        }
        var killer = FindKiller(watched);
        if (isPlaced && Vector3.Distance(watched, lastWatched) > 0.01f)
            liesFrom ??= Time.Now;
        else if (Time.Now > liesFrom)
        {
            liesFrom = null;
            // It was thrown past: from here both don't fit into one picture.
            if (MathF.Abs(AngleToKiller(watched, killer)) > 2 * MostAside)
            {
                isPlaced = false;
                Manager.StartTransitionCam(TransitionTime, soft: true);
            }
        }
        if (!isPlaced)
            (Transform.Position, lastWatched) = (FindPlace(watched, killer), watched);
        GiveWay(watched);
        Turn(watched, killer);
        (isPlaced, lastWatched) = (true, watched);
        base.UpdateCamera(camController, targetTransform);
    }

    public override void OnViewSettled() => transparency.Update(AvatarLocal);

    QBWorldObjectClient? FindKiller(Vector3 watched) =>
        AvatarLocal.Killer is { } killer && Vector3.Distance(killer.WorldPosition, watched) < FarthestKiller ? killer : null;

    Vector3 FindPlace(Vector3 watched, QBWorldObjectClient? killer)
    {
        // After whom falls deep it only looks.
        if (!CollisionDetection.QBHit(new(watched, -Vector3.UnitY), out var ground, DeepestGround, IgnoreAvatarId, (int)LayerFlags.Default))
            return Transform.Position;
        var body = watched with { Y = watched.Y - ground.Distance };
        var beyond = Vectors.Normalize((killer is null ? Transform.Position - watched : watched - killer.WorldPosition) with { Y = 0 });
        if (beyond == Vector3.Zero)
            beyond = -AvatarLocal.Transform.Forward;
        var (most, best) = (float.NegativeInfinity, Transform.Position);
        if (killer is null)
            Try(0);
        foreach (float side in sides)
            if (most < Distance)
                Try(side);
        return best;

        void Try(float side)
        {
            var way = Vector3.Transform(beyond, Rotations.AngleAxis(side, Vector3.UnitY));
            var place = body + way * MathF.Sqrt(Distance * Distance - Height * Height) + new Vector3(0, Height, 0);
            float length = Vector3.Distance(body, place), free = CameraCollision.FreeWay(watched, place, CameraRadius, IgnoreAvatarId);
            // Whoever stands behind something is worth a step nearer, but no picture of a wall.
            float worth = free >= Vector3.Distance(watched, place) ? length : MathF.Min(free, length) - 1;
            if (killer is not null && !Sees(place, killer))
                worth -= 1.5f;
            if (worth <= most)
                return;
            (most, best) = (worth, watched + Vectors.Normalize(place - watched) * free);
        }
    }

    bool Sees(Vector3 place, QBWorldObjectClient killer)
    {
        var way = killer.WorldPosition + new Vector3(0, Chest, 0) - place;
        return !CollisionDetection.QBHit(new(place, Vectors.Normalize(way)), out _, way.Length(), IgnoreAvatarId, (int)LayerFlags.Default);
    }

    /// <summary>
    /// It keeps the side on which it was. Stepping aside, it would let further shots drive the body past it, and the killer stand behind it.
    /// </summary>
    void GiveWay(Vector3 watched)
    {
        var way = (Transform.Position - lastWatched) with { Y = 0 };
        if (way.Length() < 0.01f || ((Transform.Position - watched) with { Y = 0 }).Length() >= Nearest)
            return;
        way *= MathF.Max(1, Nearest / way.Length());
        CameraCollision.Collide(out var place, CameraRadius, watched, Transform.Position with { X = watched.X + way.X, Z = watched.Z + way.Z },
            IgnoreAvatarId);
        Transform.Position = place;
    }

    /// <summary>From the body, in degrees to the right; none to one who isn't to be seen.</summary>
    float AngleToKiller(Vector3 watched, QBWorldObjectClient? killer) => killer is null || !Sees(Transform.Position, killer) ? 0
        : Numbers.AngleBetween(HeadingTo(watched), HeadingTo(killer.WorldPosition));

    float HeadingTo(Vector3 place) => Rotations.ToAngles(Rotations.Look(place - Transform.Position)).Y;

    /// <summary>To between both, but never away from the body.</summary>
    void Turn(Vector3 watched, QBWorldObjectClient? killer)
    {
        var body = Rotations.ToAngles(Rotations.Look(watched - Transform.Position));
        float aside = AngleToKiller(watched, killer) / 2;
        float share = isPlaced ? 1 - MathF.Exp(-TurnRate * Time.Delta) : 1;
        down = Numbers.LerpAngle(down, body.X - BelowMiddle, share);
        heading = Numbers.LerpAngle(heading, body.Y + Math.Clamp(aside, -MostAside, MostAside), share);
        Transform.Rotation = Rotations.FromAngles(down, heading, 0);
    }
}
