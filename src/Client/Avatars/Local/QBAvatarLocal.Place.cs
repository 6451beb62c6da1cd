using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Physics;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar's starting position and state.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>
    /// In meters: the distance between players who start at the same place, and the minimum distance without moving them.
    /// </summary>
    const float Apart = 1.6f, TooNear = 1.1f;

    /// <summary>Maximum height in meters by which the ground next to a start can be higher. It can be twice as much lower.</summary>
    const float StepBeside = 0.5f;

    const float MaxDrop = 50;

    /// <summary>
    /// Seconds until all clients know that a player has started, and the distance in meters within which that player counts as still being
    /// at the start.
    /// </summary>
    const float NotificationTime = 1, AtStart = 0.5f;

    /// <summary>
    /// Degrees relative to the starting direction, in order of preference. Players shouldn't block each other's view if there is room
    /// beside them.
    /// </summary>
    static readonly int[] besides = [90, -90, 135, -135, 180, 45, -45, 0];

    /// <summary>Ids of avatars that weren't playing yet when this one started, as far as this client knew.</summary>
    readonly List<int> unseen = [];

    Vector3 start;
    float begunAt;

    static IEnumerable<QBAvatarRemote> Others =>
        QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PlayModeAvatar).OfType<QBAvatarRemote>();

    /// <summary>Moves the avatar somewhere else.</summary>
    public void SetTransform(Vector3 position, Quaternion rotation)
    {
        (WorldPosition, WorldRotation) = (position, inputController.Rotation = rotation);
        RigidBody.Reset();
        OnJumped();
        MainCameraManager.Instance.CurrentCamera.OrNull()?.OnTargetMoved();
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) as QBNetworkReporter)?.Jump();
    }

    /// <summary>Moves the avatar to a start or to the exit of a teleporter, or above it if something was built there since.</summary>
    public void Arrive(Vector3 position, Quaternion rotation)
    {
        // Giants must not arrive on the roof because of their size.
        RigidBody.GetSizeState.Shrink();
        // Otherwise, every player would be crushed there, again and again.
        SetTransform(CanStartAt(position) ? position : RigidBody.Controller.FindRoomAbove(position), rotation);
    }

    /// <summary>Lifts the avatar if the terrain was restored around it. Otherwise, it would be crushed.</summary>
    public void LeaveGround()
    {
        if (IsInMode(SpawnRoleModeType.Playing) && !IsSeated && !CanStartAt(WorldPosition))
            SetTransform(RigidBody.Controller.FindRoomAbove(WorldPosition), WorldRotation);
    }

    /// <summary>Whether there is room at a position, or players can walk away from it, for example from under a lamp.</summary>
    bool CanStartAt(Vector3 position)
    {
        var body = RigidBody.Controller;
        var center = position + body.Center;
        return body.HasRoomAt(center) || !body.IsBuriedAt(center) && Array.Exists(besides, degrees =>
        {
            var way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, degrees, 0));
            return body.HasRoomAt(center + Apart * way) && !CollisionDetection.QBElipsoidCast(new(center, way), new(0.1f), Apart, out _,
                body.IgnoreWoIds, QbCharacterController.LayerMask);
        });
    }

    /// <summary>Moves the avatar to its start. Without one, it stays where it is.</summary>
    void SetToSpawnTransform()
    {
        MainCameraManager.Instance.CancelTransitionCam();
        if (GetSpawnTransform() is { } place)
            Arrive(place.Position, place.Rotation);
    }

    /// <summary>Returns the player's checkpoint, or else the spawn point of the class or the team.</summary>
    Transform? GetSpawnTransform()
    {
        if (QBGameControllerBase.LocalPlayer.GetCheckpoint() is { } checkpoint)
        {
            spawnRoleDataReceiver?.LastRespawnType.Value = LastRespawnType.Checkpoint;
            return checkpoint.Transform;
        }
        spawnRoleDataReceiver?.LastRespawnType.Value = LastRespawnType.Spawnpoint;
        if (SpawnId != -1)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(SpawnId) is not { } creator)
                Log.Warning("Spawn role creator was destroyed. This might be ok.");
            // Players who have changed teams since must not start among their opponents.
            else if (IsForTeam)
                return creator.Transform;
        }
        return QBGameControllerBase.WOCM.GetValidSpawnPoint()?.Transform;
    }

    /// <summary>Moves the avatar aside if its start is occupied, to a position with ground and no wall in between.</summary>
    /// <param name="isForAll">Whether all players start at this moment. Then those who joined first keep their position.</param>
    void StepAside(bool isForAll)
    {
        var others = Others.Where(other => other.SceneObject.IsActive && (isForAll || !other.IsInMode(SpawnRoleModeType.Hidden))).ToList();
        int before = others.Count(other => IsNear(other, WorldPosition) && (!isForAll || other.OwnerActorNr < OwnerActorNr));
        if (before == 0)
            return;
        var places = from distance in new[] { Apart, 2 * Apart }
                     from degrees in besides
                     let direction = WorldRotation * Rotations.FromAngles(0, degrees, 0)
                     let place = PlaceBeside(distance * Vector3.Transform(Vector3.UnitZ, direction))
                     where place is not null && !others.Any(other => IsNear(other, place.Value))
                     select place;
        // The other clients choose positions at the same time and find the same ones.
        if (places.Skip(isForAll ? before - 1 : 0).FirstOrDefault() is { } free)
            SetTransform(free, WorldRotation);
    }

    /// <summary>Remembers which players may have started at the same moment.</summary>
    void NoteStart()
    {
        (start, begunAt) = (WorldPosition, Time.Now);
        unseen.Clear();
        unseen.AddRange(Others.Where(static other => other.IsInMode(SpawnRoleModeType.Hidden)).Select(static other => other.Id));
    }

    /// <summary>
    /// Moves the avatar aside in the first moments after the start. Players who start at the same time only see each other afterwards, when
    /// they are already at the same position.
    /// </summary>
    void MakeRoom()
    {
        if (unseen.Count == 0)
            return;
        if (Time.Now - begunAt > NotificationTime || IsSeated || Vector3.Distance(WorldPosition, start) > AtStart)
        {
            unseen.Clear();
            return;
        }
        foreach (int id in unseen)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not QBAvatarRemote other || other.OwnerActorNr > OwnerActorNr
                || !other.IsInMode(SpawnRoleModeType.Playing) || !IsNear(other, WorldPosition))
                continue;
            StepAside(isForAll: true);
            unseen.Clear();
            return;
        }
    }

    static bool IsNear(QBAvatarRemote other, Vector3 place)
    {
        // The visible position is delayed, so use the latest one.
        var known = QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(other.Id) as QBNetworkListener;
        return Vector3.Distance(place, other.IsSeated || known is null ? other.WorldPosition : known.NewestPosition) < TooNear;
    }

    /// <summary>Null if the body would be in a wall, in the air or on a harmful material.</summary>
    Vector3? PlaceBeside(Vector3 way)
    {
        var start = WorldPosition + RigidBody.Controller.Center + StepBeside * Vector3.UnitY;
        if (Cast(start, Vector3.Normalize(way), way.Length()) is not null || Cast(start, -Vector3.UnitY, MaxDrop) is not { } here
            || Cast(start + way, -Vector3.UnitY, here.Hit.Distance + 2 * StepBeside) is not { } ground
            || ground.SlopeNormal.Y < 0.7f || ground.Material.ModifierPackageType != AvatarModifierPackageType.None)
            return null;
        return WorldPosition + way + MathF.Max(0, StepBeside - ground.Hit.Distance) * Vector3.UnitY;
    }

    /// <summary>Whether there is room and ground at a position. Both can change, because weapons destroy the ground.</summary>
    /// <param name="position">Of the feet, also for an avatar that dies with a jetpack.</param>
    bool CanStandAt(Vector3 position) => RigidBody.GetSizeState.GetIsValidScaledPosition(position, 1)
        && Cast(position + RigidBody.Controller.Height / 2 * Vector3.UnitY, -Vector3.UnitY, MaxDrop) is not null;

    /// <summary>Returns what the body would hit on the way.</summary>
    QBControllerColliderHit? Cast(Vector3 from, Vector3 direction, float distance)
    {
        var body = RigidBody.Controller;
        return CollisionDetection.QBElipsoidCast(new(from, direction), body.ElipsoidRadius, distance, out var hit, body.IgnoreWoIds,
            QbCharacterController.LayerMask)
            ? new(hit, from, direction, body.ElipsoidRadius, Vector3.Zero, testWithOutMoving: true) : null;
    }

    /// <summary>Restores the initial state.</summary>
    void ResetAvatar()
    {
        triggerHandler.Enabled = true;
        var teams = QBGameControllerBase.Game.TeamManager;
        if (!teams.IsTeamActive(QBGameControllerBase.LocalPlayer.Team) && teams.GetTeamList() is [var other, ..])
            QBGameControllerBase.OperationRequests.SetTeam(other);
        SetAnimation("Idle");
        Health.Value = MaxHealth.Value;
        LeaveSeat();
        OwnHands.Empty();
        InteractableLocal.ClearModifiers();
        RigidBody.Reset();
    }
}
