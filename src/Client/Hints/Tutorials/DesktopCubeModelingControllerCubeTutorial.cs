/*
 * Runs a cube-editing panel that shows one tool object at a time and moves on as first-time events
 * are recorded. Initialize must come first: it stores the state machine and the materials
 * controller, then subscribes to material changes and to the first-time state. From then on
 * OnFirstTimeState picks the tool, fades in the material button or closes the panel, while Update
 * watches for the material selection closing. OnDestroy drops both subscriptions. The button
 * component below runs its own fade from its Update.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>The tools of the tutorial. Each tool appears alone, when it is needed. Hints on the panel explain the tasks.</summary>
public sealed class DesktopCubeModelingControllerCubeTutorial : Component
{
    /// <summary>
    /// Used if the builder closes the selection without choosing another material. Otherwise, painting would have no visible effect.
    /// </summary>
    const byte OtherMaterial = 23;

    CubeModelingStateMachine cubeModelingStateMachine = null!;
    MaterialsController materialsController = null!;
    /// <summary>
    /// The material that was current at Initialize. MaterialsPop compares with it to tell whether
    /// another one was chosen.
    /// </summary>
    byte defaultMaterial;
    bool isChoosing;

    public required SceneObject CubeTool { get; set; }

    public required SceneObject PaintTool { get; set; }

    public required SceneObject DeleteTool { get; set; }

    public required FirstTimeCubeEditFadeButtons MaterialButton { get; set; }

    /// <summary>The event that closes the tutorial.</summary>
    public FirstTimeEvent ExitFirstTimeEvent { get; set; }

    DesktopCubeModelingController Tools => Get<DesktopCubeModelingController>()!;

    public void Initialize(CubeModelingStateMachine machine, MaterialsController materials)
    {
        (cubeModelingStateMachine, materialsController, defaultMaterial) = (machine, materials, machine.CurrentMaterialId);
        machine.Event = CubeModelingEvent.EditCubes;
        Tools.Initialize(machine);
        materials.MaterialChange += SetMaterial;
        SetMaterial(defaultMaterial);
        FirstTimeEventManager.SubscribeToFirstTimeState(OnFirstTimeState);
    }

    public void SetMaterial(byte materialId) => Tools.SetMaterial(materialId);

    public void ShowMaterials()
    {
        isChoosing = true;
        Tools.ShowMaterials();
    }

    public void Leave() => FindAbove<IUIStack>()?.Close(Object);

    /// <summary>Called when the selection of materials was closed.</summary>
    void MaterialsPop()
    {
        isChoosing = false;
        if (cubeModelingStateMachine.CurrentMaterialId == defaultMaterial)
            cubeModelingStateMachine.CurrentMaterialId = OtherMaterial;
    }

    protected override void Update()
    {
        // Being on top of the stack again means that the selection has closed. Without isChoosing,
        // this would also fire whenever the panel is simply on top.
        if (isChoosing && ReferenceEquals(FindAbove<IUIStack>()?.Peak(), Object))
            MaterialsPop();
    }

    protected override void OnDestroy()
    {
        FirstTimeEventManager.UnSubscribeToFirstTimeState(OnFirstTimeState);
        materialsController.OrNull()?.MaterialChange -= SetMaterial;
    }

    void OnFirstTimeState(FirstTimeState state, FirstTimeEvent happened)
    {
        if (happened == ExitFirstTimeEvent)
        {
            Leave();
            return;
        }
        // The furthest step is tested first: with both painted and added cubes recorded,
        // DeleteTool wins over PaintTool. With neither, CubeTool is shown.
        var tool = state.HasFirstTimeEventOccured(FirstTimeEvent.BM_CubeTutorialPaintedCubes) ? DeleteTool
            : state.HasFirstTimeEventOccured(FirstTimeEvent.BM_CubeTutorialAddedCubes) ? PaintTool : CubeTool;
        foreach (var other in (SceneObject?[])[CubeTool, PaintTool, DeleteTool])
            other!.SetActive(ReferenceEquals(other, tool));
        if (tool == PaintTool && state.HasFirstTimeEventOccured(FirstTimeEvent.BM_ChangeToolToPaint))
            MaterialButton.Activate();
    }
}

/// <summary>A hidden button that can fade in.</summary>
public sealed class FirstTimeCubeEditFadeButtons : Component
{
    float currentTime;
    bool doFading;

    public required CanvasGroup CanvasGroup { get; set; }

    /// <summary>In seconds.</summary>
    public float FadeIn { get; set; } = 0.2f;

    public bool IsEnabled => CanvasGroup.Interactable || doFading;

    public void ActivateImmediate() =>
        (doFading, CanvasGroup.Alpha, CanvasGroup.Interactable, CanvasGroup.BlocksPointer) = (false, 1, true, true);

    public void Activate()
    {
        Object.SetActive(true);
        // A second call during or after the fade changes nothing here, so repeated state events
        // don't make the button start over from transparent.
        if (!IsEnabled)
            (doFading, currentTime) = (true, 0);
    }

    protected override void OnCreate() => (CanvasGroup.Alpha, CanvasGroup.Interactable, CanvasGroup.BlocksPointer) = (0, false, false);

    protected override void Update()
    {
        if (!doFading)
            return;
        currentTime += Time.Delta;
        // With FadeIn at 0.2, 0.05 seconds give an alpha of 0.25, and the clamp keeps a long frame
        // from exceeding 1. The button becomes interactable only when ActivateImmediate runs at
        // the end.
        CanvasGroup.Alpha = Math.Clamp(currentTime / FadeIn, 0, 1);
        if (currentTime >= FadeIn)
            ActivateImmediate();
    }
}
