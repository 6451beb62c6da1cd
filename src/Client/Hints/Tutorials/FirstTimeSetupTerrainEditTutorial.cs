/*
 * Pushes a terrain-editing tutorial panel while the editor is in its terrain-edit state. OnShow
 * copies the template, initializes the copy with the editor's state machine and the materials
 * controller, puts it on the UI stack and then calls Complete. The panel turns logic rendering
 * off: its Initialize saves the camera manager's setting, and OnDestroy, not Leave, puts it back.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Opens the terrain tutorial once.</summary>
public sealed class FirstTimeSetupTerrainEditTutorial : FirstTimeActivatableElementBase
{
    // Set by the template.

    /// <summary>All of them are applied.</summary>
    public List<UIPushOption> PushOptions { get; set; } = [];

    public required TerrainCubeModelingControllerTutorial TerrainCubeModelingControllerTutorialTemplate { get; set; }

    static EditorStateMachine? Editor => (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNull()?.EditModeStateMachine;

    /// <summary>Waits while the builder is busy with something else.</summary>
    public override bool CanShow => Editor is { CurEvent: EditorEvent.ESTerrainEdit } && base.CanShow;

    protected override void OnShow()
    {
        var panel = TerrainCubeModelingControllerTutorialTemplate.Object.Copy().Get<TerrainCubeModelingControllerTutorial>()!;
        // Editor is null when the edit mode UI isn't a DesktopEditModeController. OnShow relies on
        // CanShow having ruled that out.
        panel.Initialize(Editor!.CubeModelingStateMachine, FindAbove<MaterialsController>()!);
        Push(panel.Object, PushOptions, null, UIGroupFlags.Default);
        Complete();
    }
}

/// <summary>Teaches the same changes as the cube tutorial, but on the terrain. Hides logic objects, which could be in the way.</summary>
public sealed class TerrainCubeModelingControllerTutorial : Component
{
    MaterialsController? materialsController;
    bool wasLogicRendered, wasBegun;

    public void Initialize(CubeModelingStateMachine machine, MaterialsController materials)
    {
        (materialsController, wasBegun) = (materials, true);
        machine.Event = CubeModelingEvent.EditCubes;
        Get<DesktopCubeModelingController>()!.Initialize(machine);
        materials.MaterialChange += SetMaterial;
        SetMaterial(machine.CurrentMaterialId);
        // Must be read before the next line overwrites it, or OnDestroy would always restore
        // false.
        wasLogicRendered = MainCameraManager.Instance.IsLogicRendered;
        MainCameraManager.Instance.IsLogicRendered = false;
    }

    public void SetMaterial(byte materialId) => Get<DesktopCubeModelingController>()!.SetMaterial(materialId);

    public void Leave() => FindAbove<IUIStack>()?.Close(Object);

    protected override void OnDestroy()
    {
        // Without Initialize, wasLogicRendered is still false, and restoring it would hide logic
        // that this panel never touched.
        if (!wasBegun)
            return;
        materialsController.OrNull()?.MaterialChange -= SetMaterial;
        MainCameraManager.Instance.OrNull()?.IsLogicRendered = wasLogicRendered;
    }
}
