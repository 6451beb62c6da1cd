using System.Globalization;
using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// A cube model that moves back and forth and rotates by itself. Its position depends only on the clock of all movers. Another mover can
/// carry it.
/// </summary>
[Kind(BlueprintType.Movable)]
public class QBMovable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects), IMover
{
    protected const string CubeModelPart = "movable";

    /// <summary>Below this speed, the object doesn't move.</summary>
    const float MinSpeed = 0.001f;

    /// <summary>Maximum distance between the surface and the feet of players who stand on it, and of players who jump on it.</summary>
    const float NearSurface = 0.7f, JumpHeight = 3;

    readonly List<QBMovable> moveableChildren = [];
    MovableVisualization? movableVisualization;
    Pose before, now, lastPose;
    double lastTime = double.NaN;
    int parentMoverID = -1;

    // The distance from the start, as a fraction from 0 to 1, and the rotation.
    float fraction;
    Quaternion turn = Quaternion.Identity;

    /// <summary>The moving cube model. Null if it is missing in the world data.</summary>
    public QBCubeModelInstance? CubeModel { get; private set; }

    /// <summary>Distance in meters to the far end.</summary>
    public float Distance { get; protected set; } = 5;

    /// <summary>Meters per second, in object space.</summary>
    public Vector3 Velocity { get; protected set; }

    /// <summary>The rotation axis. Its length is the speed in radians per second.</summary>
    public Vector3 AngularVelocity { get; private set; }

    /// <summary>The velocity on the way to the far end, in world space.</summary>
    public virtual Vector3 WorldVelocity => Transform.VectorToWorld(Velocity);

    /// <summary>The mover that carries this one.</summary>
    public QBMovable? ParentMover { get; private set; }

    public override bool MovesMembers => true;

    public override bool Visible
    {
        get => movableVisualization.OrNull()?.Visible ?? base.Visible;
        set
        {
            if (movableVisualization.OrNull() is { } shown)
                shown.Visible = value;
        }
    }

    /// <summary>The meshes in view, at their visible position. Empty while out of view.</summary>
    internal IReadOnlyList<MeshFilter> MeshesInView => movableVisualization.OrNull()?.MeshesInView ?? [];

    /// <summary>Whether it stands still because a builder is editing it.</summary>
    protected bool PausedMovement { get; set; }

    static MoveableController? Controller => QBGameControllerBase.WOCMOrNull?.MoveableController;

    public override void Initialize()
    {
        base.Initialize();
        InitializeCommon(isInventoryObject: false);
        if (CubeModel is null)
            return;
        movableVisualization = SceneObject.Add(new MovableVisualization());
        movableVisualization.Init(CubeModel);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        InitializeCommon(isInventoryObject: true);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        ReadWOData();
    }

    public override void Destroy()
    {
        Controller?.RemoveMovable(this);
        SetParentMover(null);
        foreach (var child in moveableChildren.ToArray())
            child.SetParentMover(null);
        base.Destroy();
    }

    /// <summary>Starts editing the cubes.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (CubeModel is null)
            return false;
        QBGameControllerBase.MainCameraManager.CurrentCamera.OrNull()?.FocusOnObject(CubeModel, 2, Vector3.Zero, Vector3.Zero);
        editor.EnterGroup(this);
        editor.SelectWO(CubeModel.Id, addToSelection: false, showVisuals: true);
        editor.Event = EditorEvent.EditCubes;
        ShowCubeModel(true);
        return true;
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        editor.ExitGroupToRoot();
        editor.Event = EditorEvent.ESTerrainEdit;
        ShowCubeModel(false);
        return true;
    }

    public Vector3 GetVel(Vector3 point) => now.ToWorld(before.ToLocal(point)) - point;

    /// <summary>Returns an anchor if the player's feet were on the object or right above it. Players pass through hidden objects.</summary>
    public IMovingAnchor? GetRide(Vector3 feet, int serverMilliseconds, IMovingAnchor? before)
    {
        if (CubeModel is not { IsHidden: false })
            return null;
        // Clients show and send the state of the previous step.
        double time = MoverClock.ToSeconds(serverMilliseconds) - Time.FixedDelta;
        var place = now.ToWorld(PoseAt(time).ToLocal(feet));
        float reach = (before as MovingAnchor)?.Mover == this ? JumpHeight : NearSurface;
        if (!CollisionDetection.QBHit(new(place + Vector3.UnitY * reach, -Vector3.UnitY), CubeModel, out var surface, 2 * reach))
            return null;
        // So close to the surface, the player is standing on it. Clocks and messages aren't precise enough to keep the exact distance.
        return new MovingAnchor(this, CubeModel.Transform.ToLocal(surface.Distance - reach < NearSurface ? surface.Point : place));
    }

    /// <summary>Moves the object to its position at the given time.</summary>
    internal void Move(double time)
    {
        if (CubeModel is null)
            return;
        if (!PausedMovement)
            (fraction, turn) = PhaseAt(time);
        (before, now) = (now, PoseAt(time));
        CubeModel.Transform.SetPose(now.Position, now.Rotation);
        CubeModel.PositionChangedNotify();
    }

    /// <summary>Finds the mover whose id is in the data. Movers can be created in any order, so this happens when all exist.</summary>
    internal void FollowParent(MoveableController movers)
    {
        if (parentMoverID == (ParentMover?.Id ?? -1))
            return;
        var parent = movers.Find(parentMoverID);
        // A mover must not carry itself, not even indirectly.
        for (var above = parent; above is not null; above = above.ParentMover)
            if (above == this)
                parent = null;
        if (parent is null && parentMoverID != -1)
            Log.Error($"Couldn't find parent {parentMoverID}");
        SetParentMover(parent);
    }

    /// <summary>The visible position, in this frame, of a point on the cube model. Null if a builder has removed the object.</summary>
    internal Vector3? SeenAt(Vector3 place) => CubeModel is null || Controller is null || SceneObject.IsDestroyed ? null
        : PoseAt(Controller.TimeShown).ToWorld(place * CubeModel.Transform.Scale);

    protected void SetVisible(bool visible) => movableVisualization.OrNull()?.ChangeLOD(visible);

    void InitializeCommon(bool isInventoryObject)
    {
        ReadWOData();
        if (CubeModel is not null)
        {
            (CubeModel.Position, CubeModel.Rotation) = (Vector3.Zero, Quaternion.Identity);
            before = now = new(CubeModel.Transform.Position, CubeModel.Transform.Rotation);
        }
        Controller?.AddMovable(this, isInventoryObject);
    }

    /// <summary>The original cube model stays solid even while it is invisible.</summary>
    void ShowCubeModel(bool shown)
    {
        foreach (var (_, instance) in CubeModel!.ChunkInstances)
            instance.Renderer.Enabled = shown;
    }

    void ReadWOData()
    {
        var data = BlueprintData;
        Velocity = Vector(MovableParameter.Velocity, Velocity);
        Distance = Number(MovableParameter.Distance, Distance);
        AngularVelocity = Vector(MovableParameter.AngularDirection, Vector3.Zero) * Number(MovableParameter.AngularSpeed, 0);
        parentMoverID = (int)Number(MovableParameter.ParentID, -1);
        if (ChildIds.GetValueOrDefault(CubeModelPart) is int id && (CubeModel = GetChild(id) as QBCubeModelInstance) is null)
            Log.Warning(
                $"Movable {Id} init - Could not find child {id} to move! If this is a new movable restart the session. Otherwise it is broken.");

        // Other players write these settings. Infinite values and NaN would break all positions.
        float Number(string key, float otherwise) =>
            data.GetValueOrDefault(key) is { } value && Convert.ToSingle(value, CultureInfo.InvariantCulture) is var number
                && float.IsFinite(number) ? number : otherwise;

        Vector3 Vector(string key, Vector3 otherwise) =>
            data.GetValueOrDefault(key) is string text && text.ToVector3FromSerializeString() is var vector
                && float.IsFinite(vector.LengthSquared()) ? vector : otherwise;
    }

    void SetParentMover(QBMovable? parent)
    {
        ParentMover?.moveableChildren.Remove(this);
        ParentMover = parent;
        parentMoverID = parent?.Id ?? -1;
        parent?.moveableChildren.Add(this);
    }

    /// <summary>Cached, because everything on the mover and its visible copy ask for the same time.</summary>
    Pose PoseAt(double time)
    {
        if (time != lastTime)
            (lastPose, lastTime) = (FindPose(time), time);
        return lastPose;
    }

    Pose FindPose(double time)
    {
        var (share, turned) = PausedMovement ? (fraction, turn) : PhaseAt(time);
        var way = Vectors.Normalize(WorldVelocity) * (Distance * share);
        if (ParentMover is null)
            return new(Transform.Position + way, Quaternion.Normalize(Transform.Rotation * turned));
        var carrier = ParentMover.PoseAt(time);
        return new(carrier.ToWorld(Transform.Position - ParentMover.Transform.Position) + way,
            Quaternion.Normalize(carrier.Rotation * turned));
    }

    (float Fraction, Quaternion Turn) PhaseAt(double time)
    {
        float speed = WorldVelocity.Length(), angularSpeed = AngularVelocity.Length();
        double ways = speed > MinSpeed && Distance > 0 ? time * speed / Distance % 2 : 0;
        return ((float)(ways > 1 ? 2 - ways : ways),
            angularSpeed > 0 ? Quaternion.CreateFromAxisAngle(AngularVelocity / angularSpeed, (float)(time * angularSpeed % Math.Tau))
                : Quaternion.Identity);
    }

    readonly record struct Pose(Vector3 Position, Quaternion Rotation)
    {
        public Vector3 ToWorld(Vector3 point) => Position + Vector3.Transform(point, Rotation);

        public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point - Position, Quaternion.Conjugate(Rotation));
    }
}

/// <summary>The names of a mover's settings.</summary>
public static class MovableParameter
{
    /// <summary>Distance in meters to the far end.</summary>
    public const string Distance = "Distance";

    /// <summary>"x y z" in meters per second.</summary>
    public const string Velocity = "Velocity";

    /// <summary>"x y z": the rotation axis.</summary>
    public const string AngularDirection = "AngularDirection";

    /// <summary>Radians per second, for an axis of length 1.</summary>
    public const string AngularSpeed = "AngularSpeed";

    /// <summary>The id of the mover that carries this one; -1 for none.</summary>
    public const string ParentID = "ParentID";
}
