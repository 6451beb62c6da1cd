using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// While the button is held, what is selected follows the pointer from one point of the grid to the next, and comes along when the
/// builder flies. With the other button held as well it swings around him. Escape puts it back. A copy may hang on the pointer without a
/// button, and goes when it is let go of.
/// </summary>
public sealed class ESTranslate : ESStateBase
{
    /// <summary>Entry of the machine's data: a <see cref="TranslateMode"/>.</summary>
    public const string Mode = "translateMode";

    /// <summary>
    /// Entry of the machine's data: the pixel and the point of the world where the thing was taken hold of. Without it, it is its middle.
    /// </summary>
    public const string Hold = "hold";

    /// <summary>Entry of the machine's data for the state that follows.</summary>
    public const string FromTranslateState = "FromTranslateState";

    /// <summary>Entry of the machine's data: it has only just been made.</summary>
    public const string IsCopy = "isCopy";

    /// <summary>Between two points of the grid, in steps: it leans over from there on, by so much of the way.</summary>
    const float StuckLimit = 0.3f, Lean = 0.2f;

    /// <summary>Towards the horizon the ground runs away under the pointer: farther than this, in metres, nothing follows it.</summary>
    const float Farthest = 200;

    readonly List<Moved> moved = [];
    TranslateMode mode;
    float gridSize;

    /// <summary>The point at which the pointer holds the things; the pointer itself, which goes on beyond the screen.</summary>
    Vector3 hold, builderBefore;
    Vector2 pointer;

    /// <summary>The way that the pointer went before it was known that this is a drag.</summary>
    Vector2 ahead;
    bool isCopy;

    /// <summary>Null while a button holds the things.</summary>
    PlacingInput? hanging;

    sealed class Moved(QBWorldObjectClient wo, float gridSize)
    {
        readonly int id = wo.Id;

        /// <summary>There it belongs, should the server not let go of it.</summary>
        public readonly Vector3 Start = wo.WorldPosition;

        /// <summary>Somebody has hidden it on purpose.</summary>
        public readonly bool WasBuried = Burial.IsBuried(wo);

        /// <summary>The builder has thought better of it.</summary>
        public void GoBack() => OnGrid = Start;

        public QBWorldObjectClient? Wo => Registry.GetWorldObjectClient(id);

        /// <summary>Where the pointer has it, and the point of the grid where it stands.</summary>
        public Vector3 Free = wo.WorldPosition, OnGrid = wo.GetClosestGridPoint(gridSize, wo.WorldPosition);

        /// <summary>Where the builder sees it while he turns with it.</summary>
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
        ahead = Input.PointerPosition - pointer;
        View.ShowHeldThroughWalls(true);
        View.IgnoreInputTypes(Cameras.IgnoreInputTypes.MouseScroll | Cameras.IgnoreInputTypes.Avatar);
        Laser.ChangeState(LaserPointerState.Transforming);
        Laser.SetLaserActiveState(true);
        Input.CursorVisible = false;
        builderBefore = Builder;
        // A copy may arrive just as the button is let go: then it hangs on the pointer until the next click.
        hanging = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) ? null : new();
    }

    protected override void Execute(EditorStateMachine machine)
    {
        var placing = hanging?.Update() ?? PlacingInput.OfHeldButton();
        if (placing == Placing.GivenUp)
        {
            GiveUp(machine);
            return;
        }
        if (placing == Placing.PutDown || moved.Count == 0 || moved.Exists(thing => thing.Wo is null))
        {
            machine.PopState();
            return;
        }
        var way = Builder - builderBefore;
        builderBefore = Builder;
        bool swings = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt);
        if (!swings)
            way += GetPointerWay();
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
        foreach (var thing in moved)
        {
            if (thing.Wo is not { } wo)
                continue;
            SelectionLayers.SetLayerRecursively(wo.Transform, select: false);
            wo.SyncPos = machine.NetworkSelector.Holds(wo.Id) ? thing.OnGrid : thing.Start;
        }
        moved.RemoveAll(thing => thing.Wo is not { } wo || !machine.NetworkSelector.Holds(wo.Id));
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
        foreach (var thing in moved)
            thing.GoBack();
        hanging = null;
        machine.PopState();
        if (copy is { } id)
            machine.SceneObject.FindAbove<IEditModeController>()?.DeleteWoid(id);
    }

    /// <summary>What has come to lie in the ground comes out, and the others go the same way: what stands on it still does.</summary>
    void Unearth()
    {
        foreach (var thing in moved)
        {
            var wo = thing.Wo!;
            if (thing.WasBuried || !Burial.IsBuried(wo))
                continue;
            var before = wo.WorldPosition;
            Burial.Unearth(wo, gridSize);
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

    /// <summary>The way of the pointer in the world, where it holds the things: they stay under it.</summary>
    Vector3 GetPointerWay()
    {
        var before = pointer;
        pointer += ahead + new Vector2(QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X"),
            QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse Y")) / Input.UnitsPerPixel;
        ahead = default;
        if (pointer == before)
            return default;
        var normal = mode == TranslateMode.XZ ? Vector3.UnitY : Vector3.Transform(-Vector3.UnitZ, Heading);
        if (!Meets(before, normal, out var from) || !Meets(pointer, normal, out var to))
            return default;
        return mode == TranslateMode.Y ? new(0, to.Y - from.Y, 0) : to - from;
    }

    /// <summary>Where the ray through a pixel meets the plane in which the things are held.</summary>
    bool Meets(Vector2 pixel, Vector3 normal, out Vector3 point)
    {
        var ray = View.MainCamera.ScreenToRay(pixel);
        float distance = Vector3.Dot(hold - ray.Origin, normal) / Vector3.Dot(ray.Direction, normal);
        point = ray.At(distance);
        return distance is > 0 and < Farthest;
    }
}

/// <summary>Where the pointer moves things, as the builder sees it.</summary>
public enum TranslateMode
{
    /// <summary>Over the ground.</summary>
    XZ = 0,

    /// <summary>Sideways, up and down.</summary>
    XY = 1,

    /// <summary>Up and down.</summary>
    Y = 2,
}
