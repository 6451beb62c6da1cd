using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// Computes movement in a space where the ellipsoid is a sphere of radius 1. A thin skin around the sphere keeps it off surfaces. Whatever
/// touches the skin stops it, so it never ends up exactly on a face, where the result would depend on rounding.
/// </summary>
public sealed class QBCharacterController3D : QbCharacterController
{
    const float Skin = 0.005f;

    /// <summary>Fraction by which slides lead away from a surface, so that the next cast doesn't hit it again.</summary>
    const float Lift = 1e-4f;

    /// <summary>Maximum number of surfaces in one step. More than that means a corner without a way out.</summary>
    const int MaxSurfaces = 8;

    enum Room
    {
        Free,

        /// <summary>Between surfaces that don't leave enough room. The body may still slip out sideways.</summary>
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

    public override bool HasRoomAt(Vector3 position) => FindRoom(ref position) == Room.Free;

    public override QbCharacterController CloneToSceneObject(SceneObject targetSceneObject, Transform seat)
    {
        var copy = targetSceneObject.Add(new QBCharacterController3D());
        copy.Init(Radius, Height, seat.LocalPosition);
        return copy;
    }

    Vector3 CollideAndSlide(Vector3 motion, Vector3 position)
    {
        var radius = ElipsoidRadius;
        Span<Vector3> surfaces = stackalloc Vector3[MaxSurfaces];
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
            if (count == MaxSurfaces)
                return position;

            var rest = left * (1 - hit.Distance / length);
            surfaces[count++] = Vectors.Normalize(contact.SlopeNormal * radius);
            left = SlideOff(contact, rest, surfaces[..count]);
            SteppedUp |= (contact.IsEdge || contact.SlopeNormal.Y > hit.Normal.Y + 0.005f) && left.Y > rest.Y;
            // Correct the position if the skin has been worn away. Bodies that are deeper in a surface may be squeezed, and several
            // contacts in one step would push them into the opposite surface.
            float worn = 1 + Skin - ((position - hit.Point) / radius).Length();
            if (hit.Distance == 0 && hit.IsCubeHit && worn is > 0 and < 2 * Skin)
                position += surfaces[count - 1] * radius * worn;
        }
    }

    /// <summary>Computes the rest of the movement along the surface that was just touched (the last one).</summary>
    Vector3 SlideOff(in QBControllerColliderHit contact, Vector3 rest, Span<Vector3> surfaces)
    {
        var (radius, normal) = (ElipsoidRadius, contact.SlopeNormal);
        var left = Slide(rest / radius, surfaces) * radius;
        if (contact.IsWall && Footing != Vector3.Zero)
        {
            // If the feet would be lifted off the ground, move along the foot of the wall instead.
            if (left.Y <= 0 || Vector3.Dot(left, Footing) <= 0)
                return left;
            left = Vectors.Project(rest, Vector3.Cross(Footing, normal));
            return left + normal * (left.Length() * Lift);
        }
        return left;
    }

    /// <summary>Computes the part of a movement that leads into none of the surfaces touched so far. The last one is new.</summary>
    static Vector3 Slide(Vector3 way, ReadOnlySpan<Vector3> surfaces)
    {
        var along = Clip(way, surfaces[^1]);
        int other = FirstBlocking(along, surfaces);
        if (other < 0)
            return along;
        // Between two surfaces, only movement along their intersection is possible.
        var line = Vector3.Cross(surfaces[other], surfaces[^1]);
        // Both are the same surface, touched twice, or the floor and ceiling of a gap.
        if (line.LengthSquared() < 1e-4f)
            return Clip(along, surfaces[other]);
        along = Vectors.Project(way, line);
        // Keep the same distance from both, however narrow the wedge.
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

    /// <summary>Moves a position out of the surfaces that the body overlaps. It stays unchanged if that leads into others.</summary>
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
            // Even for tiny values: a body that was put exactly on a floor may overlap it due to rounding.
            found += push + push * (Skin * radius.X / push.Length());
        }
        return Room.Squeezed;
    }
}
