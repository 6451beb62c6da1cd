/*
 * Joins two children, found by their part names, into one object: the gun and the cubes of its
 * tower. Both ways of initializing go through InitializeCommon, which links the parts and sets
 * tower last. A null tower therefore means that a part is missing, and the other methods then fall
 * back to defaults.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A sentry gun and the tower that its builder has shaped.</summary>
[Kind(BlueprintType.SentryGun)]
public sealed class QBSentryGunBlueprint(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    const string GunPart = "sentryGun", TowerPart = "editableCubeModel";
    const float FocusSeconds = 2;

    EditableCubeModelWrapper? tower;
    QBSentryGun? gun;

    public override QBWorldObjectDocumentationType DocumentationType =>
        gun?.DocumentationType ?? QBWorldObjectDocumentationType.FireSentryTower;

    public override void Initialize()
    {
        base.Initialize();
        InitializeCommon();
        tower?.CubeModel.EnableCulling();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        InitializeCommon();
    }

    /// <summary>Opens the cubes of the tower for editing.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (tower is null)
            return false;
        editor.FocusOn(this, FocusSeconds);
        editor.EnterGroup(this);
        return tower.OnEnterObject(editor);
    }

    /// <summary>
    /// The base method only runs if there is no tower.
    /// </summary>
    public override bool OnExitObject(IEditorStateMachine editor) => tower?.OnExitObject(editor) ?? base.OnExitObject(editor);

    void InitializeCommon()
    {
        // Without children there is nothing to show or edit, so the blueprint unregisters itself.
        if (ChildIds.Count == 0)
        {
            Log.Warning("QBSentryGunBlueprint does not have any children. Removing it");
            QBGameControllerBase.WOCM.UnregisterWorldObject(Id);
            return;
        }
        // Stored before the cubes are checked, so DocumentationType follows the gun's beam even if
        // the tower is missing.
        gun = GetChild(GunPart) as QBSentryGun;
        if (GetChild(TowerPart) is not QBCubeModelInstance cubes || gun is null)
        {
            Log.Warning(gun is not null ? "Missing editable cubes" : "Missing gun");
            return;
        }
        // Replaces the gun's own set, so its id must be included again. Without the cubes' id, the
        // tower would block the gun's view.
        gun.RaycastIgnoreWorldObjectIds = [gun.Id, cubes.Id];
        foreach (var part in (ReadOnlySpan<QBWorldObjectClient>)[gun, cubes])
            part.InteractionFlags |= InteractionFlags.SelectionRequiresEditGroup | InteractionFlags.NotUserTransformable;
        tower = MakeEditable(TowerPart, cubes);
    }
}
