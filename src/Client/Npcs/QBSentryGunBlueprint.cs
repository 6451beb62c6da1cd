using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A sentry gun with the tower that its builder has given it.</summary>
[Kind(BlueprintType.SentryGun)]
public sealed class QBSentryGunBlueprint(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    const string GunPart = "sentryGun", TowerPart = "editableCubeModel";
    const float FocusSeconds = 2;

    QBCubeModelInstance? editableCubes;
    QBSentryGun? gun;

    public override QBWorldObjectDocumentationType DocumentationType => gun?.DocumentationType ?? QBWorldObjectDocumentationType.FireSentryTower;

    public override void Initialize()
    {
        base.Initialize();
        InitializeCommon();
        editableCubes?.EnableCulling();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        InitializeCommon();
    }

    /// <summary>The builder goes on with the cubes of the tower.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (editableCubes is null)
            return false;
        editor.FocusOn(this, FocusSeconds);
        editor.EnterGroup(this);
        editor.SelectWO(editableCubes.Id, addToSelection: false, showVisuals: true);
        editor.Event = EditorEvent.EditCubes;
        return true;
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        editor.ExitGroupToRoot();
        editor.Event = EditorEvent.ESTerrainEdit;
        return true;
    }

    void InitializeCommon()
    {
        if (ChildIds.Count == 0)
        {
            Log.Warning("QBSentryGunBlueprint does not have any children. Removing it");
            QBGameControllerBase.WOCM.UnregisterWorldObject(Id);
            return;
        }
        (editableCubes, gun) = (GetChild(TowerPart) as QBCubeModelInstance, GetChild(GunPart) as QBSentryGun);
        if (editableCubes is null || gun is null)
        {
            Log.Warning(editableCubes is null ? "Missing editable cubes" : "Missing gun");
            return;
        }
        gun.RaycastIgnoreWorldObjectIds = [gun.Id, editableCubes.Id];
        foreach (var part in (ReadOnlySpan<QBWorldObjectClient>)[gun, editableCubes])
            part.InteractionFlags |= InteractionFlags.SelectionRequiresEditGroup | InteractionFlags.NotUserTransformable;
        LimitCubes(TowerPart, editableCubes);
    }
}
