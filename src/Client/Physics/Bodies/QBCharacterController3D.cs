using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// The way is computed where the ellipsoid is a ball of radius 1. A thin skin around the ball keeps it off surfaces: what touches the
/// skin stops it, so it never comes to lie exactly on a face, where rounding would decide.
/// </summary>
public sealed class QBCharacterController3D : QbCharacterController
{
    const float Skin = 0.005f;

    /// <summary>Slides lead away from a surface by a trace, so that the next look doesn't find it again.</summary>
    const float Lift = 1e-4f;

    /// <summary>More surfaces than this in one step are a corner with no way out.</summary>
    const int MostSurfaces = 8;

    enum Room
    {
        Free,

        /// <summary>Between surfaces that leave too little of it: it may still slip out sideways.</summary>
        Squeezed,
        Buried,
    }

    public override void Move(Vector3 motion)
    {
        SteppedUp = false;
        var start = Transform.Position + Center;
        var end = CollideAndSlide(motion, start);
        Velocity = end - start;
        if (FindRoom(ref end) == Room.Buried)
            Velocity = Vector3.Zero;
        else
            Transform.Position = end - Center;
    }

    public override bool PushOut()
    {
        var place = Transform.Position + Center;
        if (FindRoom(ref place) != Room.Free)
            return false;
        Transform.Position = place - Center;
        return true;
    }

    public override QbCharacterController CloneToSceneObject(SceneObject targetSceneObject, Transform seat)
    {
        var copy = targetSceneObject.Add(new QBCharacterController3D());
        copy.Init(Radius, Height, seat.LocalPosition);
        return copy;
    }

    Vector3 CollideAndSlide(Vector3 motion, Vector3 position)
    {
        var radius = ElipsoidRadius;
        Span<Vector3> surfaces = stackalloc Vector3[MostSurfaces];
        var left = motion;
        for (int count = 0; ;)
        {
            float length = left.Length();
            if (length < 1e-6f)
                return position;
            var ray = new Ray(position, left / length);
            if (!CollisionDetection.QBElipsoidCast(ray, radius * (1 + Skin), length, out var hit, IgnoreWoIds, LayerMask))
                return position + left;

            var contact = new QBControllerColliderHit(hit, position, ray.Direction, radius, left, testWithOutMoving: false);
            if (hit.IsCubeHit)
                SendCharacterCollision(contact);
            position = contact.PositionTouchingHit;
            if (count == MostSurfaces)
                return position;

            var rest = left * (1 - hit.Distance / length);
            surfaces[count++] = Vectors.Normalize(contact.SlopeNormal * radius);
            left = SlideOff(contact, rest, surfaces[..count]);
            SteppedUp |= (contact.IsEdge || contact.SlopeNormal.Y > hit.Normal.Y + 0.005f) && left.Y > rest.Y;
            // What has worn into the skin comes out again.
            if (hit.Distance == 0 && hit.IsCubeHit)
                position += surfaces[count - 1] * radius * MathF.Max(0, 1 + Skin - ((position - hit.Point) / radius).Length());
        }
    }

    /// <summary>Goes on beside what was touched, the last of the surfaces.</summary>
    Vector3 SlideOff(in QBControllerColliderHit contact, Vector3 rest, Span<Vector3> surfaces)
    {
        var (radius, normal) = (ElipsoidRadius, contact.SlopeNormal);
        var left = Slide(rest / radius, surfaces) * radius;
        if (contact.IsWall && Footing != Vector3.Zero)
        {
            // Feet that would be lifted off their ground go along the foot of the wall.
            if (left.Y <= 0 || Vector3.Dot(left, Footing) <= 0)
                return left;
            left = Vectors.Project(rest, Vector3.Cross(Footing, normal));
            return left + normal * (left.Length() * Lift);
        }
        return left;
    }

    /// <summary>What is left of a way that may lead into none of the surfaces met so far, the last one being new.</summary>
    static Vector3 Slide(Vector3 way, ReadOnlySpan<Vector3> surfaces)
    {
        var along = Clip(way, surfaces[^1]);
        int other = FirstBlocking(along, surfaces);
        if (other < 0)
            return along;
        // Between two surfaces only the line remains in which they meet.
        var line = Vector3.Cross(surfaces[other], surfaces[^1]);
        // They are one and the same, met twice, or the floor and the ceiling of a gap.
        if (line.LengthSquared() < 1e-4f)
            return Clip(along, surfaces[other]);
        along = Vectors.Project(way, line);
        // As far off both, however narrow the wedge.
        along += (surfaces[other] + surfaces[^1]) * (along.Length() * Lift / (1 + Vector3.Dot(surfaces[other], surfaces[^1])));
        return FirstBlocking(along, surfaces) < 0 ? along : Vector3.Zero;
    }

    static Vector3 Clip(Vector3 way, Vector3 surface) => way + surface * (way.Length() * Lift - Vector3.Dot(way, surface));

    static int FirstBlocking(Vector3 way, ReadOnlySpan<Vector3> surfaces)
    {
        float slack = TriangleCheck.Leaving * way.Length();
        for (int i = 0; i < surfaces.Length; i++)
            if (Vector3.Dot(way, surfaces[i]) < slack)
                return i;
        return -1;
    }

    /// <summary>Moves a place out of the surfaces that it reaches into. It stays where it is when that leads into others.</summary>
    Room FindRoom(ref Vector3 place)
    {
        var (found, radius) = (place, ElipsoidRadius);
        for (int i = 0; i < 4; i++)
        {
            var push = QBElipsoidOverlapCheck.PushOut(radius, found, LayerMask, IgnoreWoIds, out bool isBuried);
            if (isBuried)
                return Room.Buried;
            if (push == Vector3.Zero)
            {
                place = found;
                return Room.Free;
            }
            // However short it is: a body that was put exactly on a floor may be in it by a rounding.
            found += push + push * (Skin * radius.X / push.Length());
        }
        return Room.Squeezed;
    }
}
