using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A new object follows the pointer and is transparent, until a click places it: on another object, on the draw plane, or in the air in
/// front of the builder. Escape cancels.
/// </summary>
public sealed class ESInsert : ESStateBase
{
    /// <summary>Key in the machine's data: set for a new model, whose cubes are edited next.</summary>
    public const string IsNewPrototype = "IsNewPrototype";

    const float MinimumDistance = 5;

    /// <summary>Size of the object in the air, as a fraction of half the field of view.</summary>
    const float ShareOfView = 0.8f;

    /// <summary>How fast the object follows the pointer, as a fraction of the distance per second.</summary>
    const float MoveSpeed = 20;

    /// <summary>In meters. Smaller differences between two distances don't count.</summary>
    const float Tolerance = 0.05f;

    const float PreviewAlpha = 0.6f;

    int target = -1;
    HashSet<int> ignored = [];
    InsertCursor? cursor;
    AvatarFader? preview;
    PlacingInput input = new();
    bool isNew;
    float distance;
    Vector3 position;

    static LaserCommandsManager Laser => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    protected override void Enter(EditorStateMachine machine)
    {
        (target, input) = (-1, new());
        isNew = machine.Data.ContainsKey(IsNewPrototype);
        if (machine.SingleSelectedWO is not { } wo || !machine.NetworkSelector.RequestOwnership([wo.Id]))
        {
            machine.PopState();
            return;
        }
        // Otherwise, builders could place the object in a crater, and it would be buried as soon as the terrain is restored.
        ESTerrainEdit.RestoreTerrain();
        target = wo.Id;
        ignored = wo is QBGroup group ? group.GetHierarchyWorldObjectIDs() : [wo.Id];
        distance = MathF.Max(MinimumDistance, wo.ComputeObjectRadius() / MathF.Tan(View.FieldOfView * 0.5f * ShareOfView * MathF.PI / 180));
        cursor = TemplatePool.Instance.InsertCursor.Object.Copy().Get<InsertCursor>();
        wo.RemoveSelectionBox();
        preview = wo.SceneObject.Add(new AvatarFader { FadeShaders = TemplatePool.Instance.InsertPreviewShaders });
        if (LayerUtil.HasFlags(1 << wo.SceneObject.Layer, LayerFlags.Logic))
            View.IsLogicRendered = true;
        TurnToBuilder(wo);
        position = FindPlace(wo);
        wo.SyncPos = Snap(wo, position);
        Laser.ChangeState(LaserPointerState.Inserting);
        Laser.SetLaserActiveState(true);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (Registry.GetWorldObjectClient(target) is not { } wo)
        {
            machine.Event = EditorEvent.ESTerrainEdit;
            return;
        }
        TurnToBuilder(wo);
        // While the pointer is over the UI, the object stays at its last position.
        if (!Interface.IsPointerOver && !QBInputWrapper.IsAllInputSuppressed)
            position = FindPlace(wo);
        wo.SyncPos = Vector3.Lerp(wo.WorldPosition, Snap(wo, position), MathF.Min(1, MoveSpeed * Time.Delta));
        preview!.SetTransparency(PreviewAlpha);
        preview.OnPartsChanged();
        Input.CursorVisible = Interface.IsPointerOver;
        switch (input.Update())
        {
            case Placing.GivenUp:
                machine.Event = EditorEvent.ESTerrainEdit;
                machine.SceneObject.FindAbove<IEditModeController>()?.DeleteWoid(wo.Id);
                break;
            case Placing.PutDown when isNew:
                machine.Event = EditorEvent.EditCubes;
                break;
            case Placing.PutDown:
                machine.Event = EditorEvent.ESTerrainEdit;
                break;
        }
    }

    protected override void Exit(EditorStateMachine machine)
    {
        cursor.OrNull()?.Object.Destroy();
        if (preview.OrNull() is { } fader)
        {
            fader.SetTransparency(1);
            fader.Destroy();
        }
        if (machine.NetworkSelector.Holds(target) && Registry.GetWorldObjectClient(target) is { } wo)
            wo.SyncPos = Snap(wo, position);
        machine.NetworkSelector.RequestReleaseOwnership();
        if (target != -1)
        {
            Input.CursorVisible = true;
            Laser.ChangeState(LaserPointerState.Idle);
            Laser.SetLaserActiveState(false);
        }
        target = -1;
    }

    /// <summary>Rotates it in steps of 90 degrees.</summary>
    static void TurnToBuilder(QBWorldObjectClient wo)
    {
        var turned = Rotations.FromAngles(0, 90 * MathF.Round(View.Transform.Angles.Y / 90) + 180, 0);
        if (wo.HasOneFace && MathF.Abs(Quaternion.Dot(wo.WorldRotation, turned)) < 0.99f)
            wo.SyncRot = turned;
    }

    static Vector3 Snap(QBWorldObjectClient wo, Vector3 place) => wo.GetClosestGridPoint(ESTranslate.GridSize, place);

    Vector3 FindPlace(QBWorldObjectClient wo)
    {
        Vector3 point, normal;
        if (DrawPlane.Pick(out point))
        {
            normal = DrawPlane.Position.Y < View.Transform.Position.Y ? Vector3.UnitY : -Vector3.UnitY;
        }
        else if (EditModeObjectPicker.Pick(out var hit, ignored))
        {
            (point, normal) = (hit.Point, hit.Normal);
        }
        else
        {
            cursor!.Object.SetActive(false);
            Laser.UpdatePosition(wo.WorldPivot);
            return EditModeObjectPicker.PointerRay.At(distance) + wo.WorldPosition - wo.WorldPivot;
        }
        cursor!.Object.SetActive(true);
        cursor.Transform.SetPose(point, Rotations.Look(normal));
        Laser.UpdatePosition(point);
        var (place, behind) = (GetPlaceOn(wo, point, normal), GetPlaceOn(wo, point, -normal));
        var onGrid = Snap(wo, place);
        var next = onGrid + ESTranslate.GridSize * normal;
        // At the nearest grid point, most of the object can be behind the surface. Then the next one is used, unless the surface is sloped.
        return Vector3.Distance(onGrid, behind) < Vector3.Distance(onGrid, place) - Tolerance
            && Vector3.Distance(Snap(wo, next), next) < Tolerance ? next : place;
    }

    /// <summary>The position where the object touches a surface from the outside.</summary>
    internal static Vector3 GetPlaceOn(QBWorldObjectClient wo, Vector3 point, Vector3 normal) =>
        point + normal * wo.GetBoundsCornersWorld(BoundsContext.Insert).Max(corner => Vector3.Dot(wo.WorldPosition - corner, normal));
}
