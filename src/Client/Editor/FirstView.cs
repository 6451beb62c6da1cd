using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Selects a builder's first view: from above the players' starting position, in a direction without close obstacles.</summary>
static class FirstView
{
    /// <summary>Height above the starting position in meters, and pitch in degrees.</summary>
    const float Height = 10, Pitch = 20;

    /// <summary>Meters from the builder's feet to the camera, and from there to a ceiling.</summary>
    const float Eyes = 2, Headroom = 1;

    /// <summary>
    /// Minimum and maximum distance of the next obstacle in meters. If no direction is clear, the one with the farthest obstacle is used.
    /// </summary>
    const float Near = 12, Far = 60;

    /// <summary>Degrees from the direction in which players look.</summary>
    static readonly float[] turns = [0, 45, -45, 90, -90, 135, -135, 180];

    /// <summary>Moves the camera from the builder's current position.</summary>
    internal static void Take()
    {
        if (MainCameraManager.Instance.CurrentCamera.OrNull() is not JetPackCamera eyes)
            return;
        var data = QBGameControllerBase.SpawnRoleDataMediatorLocal;
        var start = data.Position.Value;
        float heading = eyes.Transform.Angles.Y;
        HashSet<int> own = [data.WoId.Value];
        float up = Meets(start + Vector3.UnitY, Vector3.UnitY, Height + Eyes + Headroom) is { } ceiling
            ? ceiling + 1 - Headroom
            : Height + Eyes;
        var place = start + new Vector3(0, MathF.Max(up, Eyes), 0);
        var views = turns.Select(turn => Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(Pitch, heading + turn, 0)))
            .Select(direction => (Direction: direction, Distance: Meets(place, direction, Far) ?? 0)).ToList();
        var open = views.Find(view => view.Distance >= Near);
        var (chosen, _) = open.Distance > 0 ? open : views.MaxBy(view => view.Distance);
        eyes.FocusOnPointFromAvatarPosition(place + chosen, place);

        float? Meets(Vector3 origin, Vector3 direction, float distance) =>
            CollisionDetection.QBHit(new(origin, direction), out var hit, distance, own, EditModeObjectPicker.DefaultMask)
                ? hit.Distance
                : null;
    }
}
