using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A grid on which builders can place cubes in the air. It is between two layers of cells of the model that it is attached to.
/// </summary>
public sealed class WorldEditorDrawPlane : Component
{
    const float CubeOffset = 0.5f;

    /// <summary>Cells along each side of the grid, which follows the builder.</summary>
    public const int MeshScale = 100;

    const float SecondsPerStep = 0.1f;

    /// <summary>Distance from the builder in meters when it appears. It is larger in the negative z direction.</summary>
    const float Reach = 5, ReachBack = 7;

    static readonly Vector3[] normals = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];

    static readonly Quaternion[] turns =
        [Rotations.AngleAxis(90, -Vector3.UnitZ), Quaternion.Identity, Rotations.AngleAxis(90, Vector3.UnitX)];

    DrawPlaneAxis orientation = DrawPlaneAxis.Y;
    (Vector3 Place, DrawPlaneAxis Orientation)? onTerrain;
    double movedAt = double.NegativeInfinity;

    public required SceneObject DrawPlaneVisualization { get; set; }

    /// <summary>Has the size of one cell.</summary>
    public required SceneObject DrawPlaneCursor { get; set; }

    public bool Active
    {
        get;
        set
        {
            field = value;
            DrawPlaneVisualization.SetActive(value);
            DrawPlaneCursor.SetActive(value);
        }
    }

    public int Altitude => (int)MathF.Round(Vector3.Dot(Transform.LocalPosition, Normal) - CubeOffset);

    /// <summary>Raised when it has moved to another layer.</summary>
    public event Action<int>? OnAltitudeChanged;

    public DrawPlaneAxis Orientation
    {
        get => orientation;
        set
        {
            Turn(value);
            SetNearby();
        }
    }

    Vector3 Normal => normals[(int)orientation];

    SceneObject Target => Object.Parent!;

    bool IsOnLandscape => QBGameControllerBase.WOCM.GetWorldObjectByGoId(Target.Id) is QBCubeModelPrototypeTerrain;

    static Vector3 Eye => MainCameraManager.Instance.Transform.Position;

    public void GoTo(SceneObject model)
    {
        onTerrain = (Transform.LocalPosition, orientation);
        Hang(model);
        SetToTargetSceneObjectZero();
    }

    public void ReturnTo(SceneObject terrain)
    {
        Hang(terrain);
        if (onTerrain is not var (place, axis))
            return;
        Turn(axis);
        Place(place);
        onTerrain = null;
    }

    public void Toggle()
    {
        SetNearby();
        Active = !Active;
    }

    public void MoveDrawPlane(int direction)
    {
        if (Time.Real - movedAt <= SecondsPerStep)
            return;
        Place(Transform.LocalPosition + Normal * direction);
        movedAt = Time.Real;
    }

    /// <summary>The intersection with a ray, from either side.</summary>
    public bool Pick(in Ray ray, out Vector3 point)
    {
        point = default;
        float approach = Vector3.Dot(ray.Direction, Transform.Up);
        if (approach == 0)
            return false;
        float distance = Vector3.Dot(Transform.Position - ray.Origin, Transform.Up) / approach;
        point = ray.Origin + ray.Direction * distance;
        return distance > 0 && float.IsFinite(distance);
    }

    public bool GetCubePosOnDrawplane(Vector3 point, out IntVector cell)
    {
        float side = Transform.ToLocal(Eye).Y > 0 ? CubeOffset : -CubeOffset;
        var place = Round(Target.Transform.ToLocal(point) + Normal * side);
        cell = new(place.X, place.Y, place.Z);
        return Vector3.LessThanOrEqualAll(Vector3.Abs(place), new(short.MaxValue));
    }

    protected override void LateUpdate()
    {
        if (!Active)
            return;
        bool isPointedAt = DrawPlane.Pick(out var point);
        DrawPlaneCursor.SetActive(isPointedAt);
        if (isPointedAt)
            DrawPlaneCursor.Transform.LocalPosition = Round(Transform.ToLocal(point));
        DrawPlaneVisualization.Transform.LocalPosition = Round(Transform.ToLocal(Eye)) * new Vector3(1, 0, 1);
    }

    void Hang(SceneObject target)
    {
        Object.SetParent(target, keepWorldPose: false);
        Transform.LocalScale = Vector3.One;
        Turn(DrawPlaneAxis.Y);
        Transform.LocalPosition = Normal * CubeOffset;
        int layer = IsOnLandscape ? LayerUtil.GetLayerNumber(LayerFlags.UIItems) : target.Layer;
        DrawPlaneVisualization.Layer = DrawPlaneCursor.Layer = layer;
    }

    void Turn(DrawPlaneAxis axis)
    {
        orientation = axis;
        Transform.LocalRotation = turns[(int)axis];
    }

    void SetNearby()
    {
        if (IsOnLandscape)
            SetToCameraPos();
        else
            SetToTargetSceneObjectZero();
    }

    /// <summary>Moves it to the origin of the model.</summary>
    public void SetToTargetSceneObjectZero() => SetToGridAlignedPos(Target.Transform.Position);

    /// <summary>Moves it near the builder, in the view direction.</summary>
    public void SetToCameraPos()
    {
        var view = MainCameraManager.Instance.Transform.Forward;
        SetToGridAlignedPos(QBGameControllerBase.SpawnRoleDataMediatorLocal.Position.Value
            + new Vector3(view.X > 0.1f ? Reach : -Reach, view.Y > 0.1f ? Reach : -Reach, view.Z > 0 ? Reach : -ReachBack));
    }

    /// <summary>Moves it to the cell border next to a point in world space.</summary>
    public void SetToGridAlignedPos(Vector3 point) =>
        Place(Normal * (Vector3.Dot(Round(Target.Transform.ToLocal(point)), Normal) + CubeOffset));

    void Place(Vector3 position)
    {
        int before = Altitude;
        Transform.LocalPosition = position;
        if (Altitude != before)
            OnAltitudeChanged?.Invoke(Altitude);
    }

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));
}
