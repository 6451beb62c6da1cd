using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Moves the selected objects with the pointer, in grid steps, while the button is held. They also follow the builder's own movement, and
/// rotate around the builder while the right button is held. Escape restores their position. A copy can follow the pointer without a
/// button, and is deleted when canceled.
/// </summary>
public sealed class ESTranslate : ESStateBase
{
    /// <summary>Key in the machine's data: a <see cref="TranslateMode"/>.</summary>
    public const string Mode = "translateMode";

    /// <summary>
    /// Key in the machine's data: the pixel and the world position where the drag started. By default, the object's center.
    /// </summary>
    public const string Hold = "hold";

    /// <summary>Key in the machine's data: tells the next state that it follows this one.</summary>
    public const string FromTranslateState = "FromTranslateState";

    /// <summary>Key in the machine's data: whether the object is a new copy.</summary>
    public const string IsCopy = "isCopy";

    /// <summary>
    /// Between two grid points, the object moves toward the next one: from this fraction of a step on, by this fraction of the distance.
    /// </summary>
    const float StuckLimit = 0.3f, Lean = 0.2f;

    /// <summary>Maximum distance in meters. Near the horizon, small pointer movements would move objects too far.</summary>
    const float MaxDistance = 200;

    readonly List<Moved> moved = [];
    TranslateMode mode;
    float gridSize;

    /// <summary>
    /// The world position where the pointer holds the objects, and the pointer position, which can be outside the screen.
    /// </summary>
    Vector3 hold, builderBefore;
    Vector2 pointer;
    bool isCopy;

    /// <summary>Null while the button is held.</summary>
    PlacingInput? hanging;

    sealed class Moved(QBWorldObjectClient wo, float gridSize)
    {
        readonly int id = wo.Id;

        /// <summary>Whether the builder had hidden it in the terrain on purpose.</summary>
        public readonly bool WasBuried = UndergroundPlacement.IsBuried(wo);

        public QBWorldObjectClient? Wo => Registry.GetWorldObjectClient(id);

        /// <summary>The position at the pointer, and the grid point where the object is.</summary>
        public Vector3 Free = wo.WorldPosition, OnGrid = wo.GetClosestGridPoint(gridSize, wo.WorldPosition);

        /// <summary>The position relative to the builder's view while rotating around the builder.</summary>
        public Vector3? Bearing;
    }

    internal static float GridSize =>
        QBGameControllerBase.EditModeUI is { IsGridSnap: true } ? GridPoints.Gridsize : GridPoints.NoneGridSize;

    static Vector3 Builder => QBGameControllerBase.SpawnRoleDataMediatorLocal.Position.Value;

    static LaserCommandsManager Laser => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    static Quaternion Heading => Rotations.AngleAxis(View.Transform.Angles.Y, Vector3.UnitY);

    protected override void Enter(EditorStateMachine machine)
    {
        moved.Clear();
        (isCopy, hanging) = (machine.Data.ContainsKey(IsCopy), null);
        mode = machine.Data.GetValueOrDefault(Mode) as TranslateMode? ?? TranslateMode.XZ;
        gridSize = GridSize;
        if (!machine.NetworkSelector.RequestOwnership(machine.Selection.SelectedIDs))
        {
            Log.Info("Ownership request failed");
            machine.PopState();
            return;
        }
        foreach (var wo in machine.Selection.SelectedWOs)
        {
            moved.Add(new(wo, gridSize));
            SelectionLayers.SetLayerRecursively(wo.Transform, select: true);
        }
        (pointer, hold) = machine.Data.GetValueOrDefault(Hold) as (Vector2, Vector3)? ?? (Input.PointerPosition, FindMiddle());
        View.ShowHeldThroughWalls(true);
        View.IgnoreInputTypes(Cameras.IgnoreInputTypes.MouseScroll | Cameras.IgnoreInputTypes.Avatar);
        Laser.ChangeState(LaserPointerState.Transforming);
        Laser.SetLaserActiveState(true);
        Input.CursorVisible = false;
        builderBefore = Builder;
        // The button may already be released when a copy arrives. The copy then follows the pointer until the next click.
        hanging = isCopy && !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) ? new() : null;
        // The movement before the drag was detected. At low frame rates, it can be the whole drag.
        Move(Input.PointerPosition - pointer);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        var placing = hanging?.Update() ?? PlacingInput.OfHeldButton();
        if (placing == Placing.GivenUp)
        {
            GiveUp(machine);
            return;
        }
        if (moved.Count == 0 || moved.Exists(thing => thing.Wo is null))
        {
            machine.PopState();
            return;
        }
        // The movement toward a handle of the gizmo doesn't count.
        Move(hanging is not null || QBInputWrapper.IsDragging(PavuroControls.PointerSelect) ? GetMovement() : default);
        // While a copy follows the pointer, builders can click buttons, and windows can open.
        Input.CursorVisible = hanging is not null && Interface.IsPointerOver;
        if (placing == Placing.PutDown)
            machine.PopState();
    }

    /// <param name="pixels">The pointer movement that moves the objects.</param>
    void Move(Vector2 pixels)
    {
        var way = Builder - builderBefore;
        builderBefore = Builder;
        bool swings = QBInputWrapper.IsDragging(PavuroControls.PointerSelectAlt);
        if (!swings)
            way += GetPointerWay(pixels);
        hold += way;
        foreach (var thing in moved)
        {
            if (swings)
                Swing(thing);
            else
                thing.Bearing = null;
            thing.Free += way;
            Follow(thing, thing.Wo!);
        }
        Laser.UpdatePosition(FindMiddle());
    }

    protected override void Exit(EditorStateMachine machine)
    {
        foreach (var wo in moved.Select(thing => thing.Wo).OfType<QBWorldObjectClient>())
            SelectionLayers.SetLayerRecursively(wo.Transform, select: false);
        moved.RemoveAll(thing => thing.Wo is not { } wo || !machine.NetworkSelector.Holds(wo.Id));
        foreach (var thing in moved)
            thing.Wo!.SyncPos = thing.OnGrid;
        if (mode == TranslateMode.XZ)
            Unearth();
        moved.Clear();
        machine.NetworkSelector.RequestReleaseOwnership();
        View.ShowHeldThroughWalls(false);
        Laser.ChangeState(LaserPointerState.Idle);
        Laser.SetLaserActiveState(false);
        View.IgnoreInputTypes(Cameras.IgnoreInputTypes.None);
        Input.CursorVisible = true;
        machine.Data[FromTranslateState] = true;
    }

    void GiveUp(EditorStateMachine machine)
    {
        int? copy = isCopy ? machine.SingleSelectedWO?.Id : null;
        machine.NetworkSelector.Undo();
        foreach (var thing in moved)
            thing.OnGrid = thing.Wo?.WorldPosition ?? default;
        hanging = null;
        machine.PopState();
        if (copy is { } id)
            machine.SceneObject.FindAbove<IEditModeController>()?.DeleteWoid(id);
    }

    /// <summary>
    /// Moves objects out of the terrain, and the others by the same distance, so that objects on top of each other stay there.
    /// </summary>
    void Unearth()
    {
        foreach (var thing in moved)
        {
            var wo = thing.Wo!;
            if (thing.WasBuried || !UndergroundPlacement.IsBuried(wo))
                continue;
            var before = wo.WorldPosition;
            UndergroundPlacement.Unearth(wo, gridSize);
            var way = wo.WorldPosition - before;
            foreach (var other in moved)
                if (other != thing)
                    other.Wo!.SyncPos = other.Wo.WorldPosition + way;
        }
    }

    void Follow(Moved thing, QBWorldObjectClient wo)
    {
        float lead = Vector3.Distance(thing.OnGrid, thing.Free);
        bool isNext = lead > gridSize;
        if (isNext)
            wo.SyncPos = thing.OnGrid = wo.GetClosestGridPoint(gridSize, thing.Free);
        else if (lead > StuckLimit * gridSize)
            wo.WorldPosition = Vector3.Lerp(thing.OnGrid, thing.Free, Lean);
        AudioEventHandler.AddTranslateSoundData(isNext ? 0 : lead, isNext, wo.WorldPosition);
    }

    static void Swing(Moved thing)
    {
        var offset = thing.Free - Builder;
        thing.Bearing ??= Vector3.Transform(offset, Quaternion.Conjugate(Heading));
        thing.Free = Builder + Vector3.Transform(thing.Bearing.Value, Heading);
    }

    Vector3 FindMiddle() => moved is [var only] ? only.Wo!.WorldPivot : moved.Select(thing => thing.Wo!.Transform).GetVisibleCenter();

    /// <summary>In pixels.</summary>
    static Vector2 GetMovement() =>
        new Vector2(QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X"), QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse Y"))
            / Input.UnitsPerPixel;

    /// <summary>
    /// The pointer movement in world space, at the position where it holds the objects, so that they stay under the pointer.
    /// </summary>
    Vector3 GetPointerWay(Vector2 pixels)
    {
        var before = pointer;
        pointer += pixels;
        if (pointer == before)
            return default;
        var normal = mode == TranslateMode.XZ ? Vector3.UnitY : Vector3.Transform(-Vector3.UnitZ, Heading);
        if (!Meets(before, normal, out var from) || !Meets(pointer, normal, out var to))
            return default;
        return mode == TranslateMode.Y ? new(0, to.Y - from.Y, 0) : to - from;
    }

    /// <summary>The intersection of the ray through a pixel with the plane in which the objects move.</summary>
    bool Meets(Vector2 pixel, Vector3 normal, out Vector3 point)
    {
        var ray = View.MainCamera.ScreenToRay(pixel);
        float distance = Vector3.Dot(hold - ray.Origin, normal) / Vector3.Dot(ray.Direction, normal);
        point = ray.At(distance);
        return distance is > 0 and < MaxDistance;
    }
}

/// <summary>The directions in which the pointer moves objects, as the builder sees them.</summary>
public enum TranslateMode
{
    /// <summary>Horizontally.</summary>
    XZ = 0,

    /// <summary>Sideways and vertically.</summary>
    XY = 1,

    /// <summary>Vertically.</summary>
    Y = 2,
}
