using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;

namespace Pavuro.Client.Editor;

/// <summary>
/// What a builder sees when he comes, and comes back to: the place where players start, from above, with room before him.
/// </summary>
static class FirstView
{
    /// <summary>Metres over the place, and degrees.</summary>
    const float Height = 10, Pitch = 20;

    /// <summary>Metres from the builder's feet to his eyes, and from there to a ceiling.</summary>
    const float Eyes = 2, Headroom = 1;

    /// <summary>What he looks at is no nearer than this, in metres, if there is such a direction, and no farther than that.</summary>
    const float Near = 12, Far = 60;

    /// <summary>Degrees from where players look.</summary>
    static readonly float[] turns = [0, 45, -45, 90, -90, 135, -135, 180];

    /// <summary>From where the builder is.</summary>
    internal static void Take()
    {
        if (MainCameraManager.Instance.CurrentCamera.OrNone() is not JetPackCamera eyes)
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
