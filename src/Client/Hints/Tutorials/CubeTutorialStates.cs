using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>
/// Waits for the practice model that was requested from the server. It belongs to the builder, and is removed when they leave.
/// </summary>
public sealed class CEEnterCubeTutorial : ESStateBase
{
    /// <summary>The key of the practice model's id in the machine's data.</summary>
    internal const string Model = "tutorialModel";

    internal const byte Material = 21;

    static readonly Vector3 place = new(0, 10, 0);

    EditorStateMachine editor = null!;
    bool isAwaited, isRejected;
    double start;

    protected override void Enter(EditorStateMachine machine)
    {
        (editor, start) = (machine, Time.Real);
        // Not at the end, which players who close the game never reach: all later hints wait for this.
        FirstTimeEventManager.Note(FirstTimeEvent.BM_CubeTutorialDone);
        machine.Selection.DeSelectAll();
        // A builder who canceled and enters again gets the same model.
        if (isAwaited)
            return;
        (isAwaited, isRejected) = (true, false);
        QBGameControllerBase.Game.World.InitializedGameQueryData += OnCreated;
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, Registry.RootGroup.Id,
            new(1, Material, QBGameControllerBase.LocalPlayer.ProfileID), place, Quaternion.Identity, Vector3.One, localOwner: true,
            transferOwnershipToServerOnLeave: false, OnAnswer);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        bool hasFailed = isRejected || Time.Real - start > EditorWorldObjectCreation.ResponseTimeout;
        if (!hasFailed && !QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
            return;
        if (hasFailed)
        {
            const int NoticeSeconds = 5;
            NotificationController.Answer(TM._("It can't be placed."), null, NoticeSeconds);
            // The next visit requests another one.
            StopWaiting();
        }
        machine.Data[ESLeaveCubeTutorial.ViewBefore] = (View.Transform.Position, View.Transform.Forward);
        machine.Event = EditorEvent.ESLeaveCubeTutorial;
    }

    void OnCreated(object? sender, InitializedGameQueryDataEventArgs created)
    {
        if (created.InstigatorActorNumber != QBGameControllerBase.LocalPlayer.ActorNr
            || created.RootWO is not QBCubeModelInstance { OwnerActorNr: var owner } model || owner != created.InstigatorActorNumber)
            return;
        StopWaiting();
        if (editor.CurEvent == StateType)
        {
            editor.Data[Model] = model.Id;
            editor.Event = EditorEvent.ESEditCubeTutorial;
            return;
        }
        string error = "";
        model.Delete(Registry, ref error);
    }

    void OnAnswer(Answer answer)
    {
        isRejected |= !answer.IsDone;
        if (isRejected && editor.CurEvent != StateType)
            StopWaiting();
    }

    void StopWaiting()
    {
        isAwaited = false;
        QBGameControllerBase.Game.World.InitializedGameQueryData -= OnCreated;
    }
}

/// <summary>
/// Lets the builder practice on a separate model, with everything else hidden. It starts as a single cube that is reset after each change.
/// When the builder has tried everything, there is space for a larger shape. The model is deleted at the end.
/// </summary>
public sealed class CEEditCubeTutorial : ESStateBase
{
    /// <summary>Seconds until the cube is reset: after each change, and after a completed task.</summary>
    const float ResetSeconds = 0.4f, LearnedSeconds = 2;

    /// <summary>From the camera to the model, in meters.</summary>
    const float OneCubeDistance = 4, MultiCubeDistance = 16;

    const float TransitionSeconds = 1;

    /// <summary>Seconds until the camera turns back to a model that is out of view.</summary>
    const float LostSeconds = 1;

    /// <summary>Maximum distance of cubes from the center, in cells: for the first tasks, and for the larger shape.</summary>
    const int TryReach = 1, Reach = 15;

    static readonly Vector3 focusOffset = Vector3.Normalize(new(1, 1, -1));

    /// <summary>The tasks with a single cube.</summary>
    static readonly FirstTimeEvent[] tries = [FirstTimeEvent.BM_TryAddingCube, FirstTimeEvent.BM_TryExtrudingCube,
        FirstTimeEvent.BM_TryTiltingCube, FirstTimeEvent.BM_TryTiltingCorner];

    /// <summary>The later tasks with a larger shape. The last one ends the tutorial.</summary>
    static readonly FirstTimeEvent[] later = [FirstTimeEvent.BM_CubeTutorialAddedCubes, FirstTimeEvent.BM_ChangeToolToPaint,
        FirstTimeEvent.BM_SelectMaterial, FirstTimeEvent.BM_CubeTutorialPaintedCubes, FirstTimeEvent.BM_ChangeToolToDelete,
        FirstTimeEvent.BM_CubeTutorialDeletedCubes, FirstTimeEvent.BM_CubeTutorialOutro];

    /// <summary>Added for builders who didn't build enough, so that they have something to paint and delete.</summary>
    static readonly IntVector[] gift = [default, new(1, 0, 0), new(-1, 0, 0), new(0, 0, 1), new(0, 0, -1), new(0, 1, 0)];

    static readonly PavuroControls[] ways = [PavuroControls.EditMoveForward, PavuroControls.EditMoveLeft, PavuroControls.EditMoveRight,
        PavuroControls.EditMoveBackwards, PavuroControls.EditMoveUp, PavuroControls.EditMoveDown, PavuroControls.PointerSelectAlt];

    /// <summary>The camera's position and direction before the tutorial.</summary>
    (Vector3 Eyes, Vector3 Direction) before;

    int targetCubeModelId;
    EditedCubeModel? work;
    FirstTimeCubeModelBlinker? blinker;
    IHandleCubeEditTutorial? tools;
    bool bordersExpanded, exiting, enableCubemodeling;

    /// <summary>Seconds until the cube is reset, after the button was released.</summary>
    float? reset;

    /// <summary>Seconds during which the model was out of view and the builder didn't look for it.</summary>
    float lost;

    QBCubeModelInstance? TargetCubeModel => Registry.GetWorldObjectClient(targetCubeModelId) as QBCubeModelInstance;

    static bool IsEachTried => Array.TrueForAll(tries, FirstTimeEventManager.HasFirstTimeEventOccured);

    protected override void Enter(EditorStateMachine machine)
    {
        (exiting, reset, lost, enableCubemodeling) = (false, null, 0, true);
        targetCubeModelId = machine.Data.GetValueOrDefault(CEEnterCubeTutorial.Model) as int? ?? -1;
        if (TargetCubeModel is not { } model)
        {
            Log.Error("ESEditCubeTutorial must not be entered with no selected WorldObject");
            exiting = true;
            return;
        }
        before = (View.Transform.Position, View.Transform.Forward);
        Restart();
        bordersExpanded = IsEachTried;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType,
            new ESEditCubeTutorialData(targetCubeModelId));
        blinker = model.SceneObject.Add<FirstTimeCubeModelBlinker>();
        blinker.Initialize(TemplatePool.Instance.BlinkerDefaultMaterial, model);
        Begin(machine, model);
        tools = machine.SceneObject.FindAbove<IHandleCubeEditTutorial>()!;
        tools.PushCubeEditCubeTutorialTools(machine.CubeModelingStateMachine, () => exiting = true);
        machine.CubeModelingStateMachine.OnEditCubeChange += OnEditCubeChange;
        FirstTimeEventManager.SubscribeToFirstTimeState(SetFirstTimeEventsHappened);
        View.CamMaskMode = MaskMode.SkyBoxOnly;
        View.MainCamera.CullingMask = (int)(LayerFlags.CamRotateTarget | LayerFlags.UIItems);
        View.BlueModeEnabled = true;
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (exiting || TargetCubeModel is not { } model)
        {
            machine.Data[ESLeaveCubeTutorial.ViewBefore] = before;
            machine.Event = EditorEvent.ESLeaveCubeTutorial;
            return;
        }
        var cubes = machine.CubeModelingStateMachine;
        // Let drags end normally.
        bool isAtWork = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect)
            || QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect);
        if (reset is { } left && !isAtWork)
        {
            cubes.CursorVisible = false;
            reset = left - Time.Delta;
            if (reset <= 0)
                DoReset(machine, model);
        }
        else if (enableCubemodeling || isAtWork)
            cubes.Update();
        else
            cubes.CursorVisible = false;

        lost = isAtWork || IsInSight(model) || Array.Exists(ways, QBInputWrapper.GetBooleanControl) ? 0 : lost + Time.Delta;
        if (lost > LostSeconds)
            LookAt(model);
    }

    protected override void Exit(EditorStateMachine machine)
    {
        machine.CubeModelingStateMachine.OnEditCubeChange -= OnEditCubeChange;
        FirstTimeEventManager.UnSubscribeToFirstTimeState(SetFirstTimeEventsHappened);
        View.CamMaskMode = MaskMode.Default;
        work?.End();
        tools?.PutAway();
        string error = "";
        if (TargetCubeModel is { } model && !model.Delete(Registry, ref error))
            machine.SceneObject.FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(TM._(error), TM._("Error"));
        (work, tools, blinker, targetCubeModelId) = (null, null, null, -1);
        machine.Selection.DeSelectAll();
        machine.CubeModelingStateMachine.Event = CubeModelingEvent.EditCubes;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.ExitBuildStateEvent(StateType);
    }

    /// <summary>
    /// If the builder has already completed everything, restarts all tasks. Otherwise continues with the missing ones, or with a new larger
    /// shape, because the last one was deleted.
    /// </summary>
    static void Restart()
    {
        FirstTimeEvent[] again = FirstTimeEventManager.HasFirstTimeEventOccured(later[^1])
            ? [FirstTimeEvent.BM_CubeTutorialIntro, .. tries, .. later] : later;
        foreach (var step in again)
            if (FirstTimeEventManager.HasFirstTimeEventOccured(step))
                FirstTimeEventManager.OverrideFirstTimeEvent(step, false);
    }

    /// <summary>Applies the model's current size limit.</summary>
    void Begin(EditorStateMachine machine, QBCubeModelInstance model)
    {
        work?.End();
        work = new(machine, model, bordersExpanded ? new ModelingBoxCountConstraint(model, new(-Reach, -Reach, -Reach),
            new(Reach, Reach, Reach), minCubesCount: 1) : new TryConstraint());
        DrawPlane.HideDrawPlane();
        LookAt(model);
    }

    void LookAt(QBCubeModelInstance model)
    {
        var eyes = model.WorldPosition + focusOffset * (bordersExpanded ? MultiCubeDistance : OneCubeDistance);
        (View.CurrentCamera.OrNull() as JetPackCamera)?.FocusOnPointFromAvatarPosition(model.WorldPosition, eyes);
        View.StartTransitionCam(TransitionSeconds, soft: false);
        lost = -TransitionSeconds;
    }

    /// <summary>If the camera is inside a larger shape, parts of it are always visible.</summary>
    bool IsInSight(QBCubeModelInstance model)
    {
        var (camera, middle, radius) = (View.MainCamera, model.WorldPosition, model.ComputeObjectRadius());
        var (eyes, direction) = (camera.Transform.Position, camera.Transform.Forward);
        if (bordersExpanded && Vector3.Distance(eyes, middle) < radius)
            return true;
        var toLine = eyes + direction * MathF.Max(0, Vector3.Dot(middle - eyes, direction)) - middle;
        var nearest = camera.WorldToViewport(middle + toLine * MathF.Min(1, radius / toLine.Length()));
        return nearest is { Z: > 0, X: > 0 and < 1, Y: > 0 and < 1 };
    }

    void OnEditCubeChange(int cubes, EditCubeChange change)
    {
        if (!bordersExpanded)
            InitializeResetting(ResetSeconds);
    }

    void SetFirstTimeEventsHappened(FirstTimeState state, FirstTimeEvent happened)
    {
        // The new tool has to be selected first.
        if (happened is FirstTimeEvent.BM_ChangeToolToPaint or FirstTimeEvent.BM_ChangeToolToDelete)
            enableCubemodeling = true;
        else if (happened is FirstTimeEvent.BM_CubeTutorialAddedCubes or FirstTimeEvent.BM_CubeTutorialPaintedCubes)
            enableCubemodeling = false;
        if (happened == FirstTimeEvent.BM_CubeTutorialAddedCubes && TargetCubeModel is { } model && model.CubeCount < gift.Length)
            AddGift(model);
        bool isTry = tries.Contains(happened);
        if (isTry || happened is FirstTimeEvent.BM_CubeTutorialAddedCubes or FirstTimeEvent.BM_CubeTutorialPaintedCubes
            or FirstTimeEvent.BM_CubeTutorialDeletedCubes)
            blinker!.StartBlinking(BlinkType.OnBoardingCubeModelSuccess, LearnedSeconds);
        if (isTry)
            InitializeResetting(LearnedSeconds);
    }

    static void AddGift(QBCubeModelInstance model)
    {
        foreach (var cell in gift)
            if (model.GetCube(cell) is null)
                model.AddCube(cell, new Cube(new CubeCell(CEEnterCubeTutorial.Material)));
        model.HandleDelta();
    }

    void InitializeResetting(float delay) => reset = MathF.Max(reset ?? 0, delay);

    /// <summary>Restores the single cube.</summary>
    void DoReset(EditorStateMachine machine, QBCubeModelInstance model)
    {
        reset = null;
        byte material = model.GetCube(default)?.FaceMaterials[(int)Face.Top] ?? machine.CubeModelingStateMachine.CurrentMaterialId;
        for (int x = -TryReach; x <= TryReach; x++)
            for (int y = -TryReach; y <= TryReach; y++)
                for (int z = -TryReach; z <= TryReach; z++)
                    model.RemoveCube(new(x, y, z));
        model.AddCube(default, new Cube(new CubeCell(material)));
        model.HandleDelta();
        if (bordersExpanded || !IsEachTried)
            return;
        bordersExpanded = true;
        Begin(machine, model);
    }

    /// <summary>
    /// Limits changes to the cells around the single cube, which can't be deleted. Draws no box, because its edges would cover those of the
    /// cube.
    /// </summary>
    sealed class TryConstraint : IModelingConstraint
    {
        public bool CanAddCubeAt(IntVector cell) => Math.Max(Math.Abs(cell.X), Math.Max(Math.Abs(cell.Y), Math.Abs(cell.Z))) <= TryReach;

        public bool CanRemoveCubeAt(IntVector cell) => false;

        public bool CanEditCubeAt(IntVector cell) => true;
    }
}

/// <summary>Returns to building, with the camera where it was before.</summary>
public sealed class ESLeaveCubeTutorial : ESStateBase
{
    /// <summary>The key of the camera's former position and direction in the machine's data.</summary>
    internal const string ViewBefore = "viewBefore";

    protected override void Enter(EditorStateMachine machine)
    {
        object? before = machine.Data.GetValueOrDefault(ViewBefore);
        machine.Event = EditorEvent.ESTerrainEdit;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType, null);
        LookAs(before);
    }

    internal static void LookAs(object? before)
    {
        if (before is (Vector3 eyes, Vector3 direction))
            (View.CurrentCamera.OrNull() as JetPackCamera)?.FocusOnPointFromAvatarPosition(eyes + direction, eyes);
    }
}

/// <summary>Returns to the edited avatar, with the same view as before.</summary>
public sealed class CELeaveCubeTutorial : ESStateBase
{
    protected override void Enter(EditorStateMachine machine)
    {
        ESLeaveCubeTutorial.LookAs(machine.Data.GetValueOrDefault(ESLeaveCubeTutorial.ViewBefore));
        if (machine.SceneObject.Get<DesktopAvatarEditModeController>() is { Body: { } body } wardrobe)
            wardrobe.SetBodyGroup(body);
    }
}
