using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Hints;

/// <summary>A cube to practise on has been asked for. It is the builder's own, and goes with him.</summary>
public sealed class CEEnterCubeTutorial : ESStateBase
{
    /// <summary>Entry of the machine's data: the id of the practice model.</summary>
    internal const string Model = "tutorialModel";

    const byte Material = 21;

    static readonly Vector3 place = new(0, 10, 0);

    EditorStateMachine editor = null!;
    bool isAwaited;

    protected override void Enter(EditorStateMachine machine)
    {
        editor = machine;
        machine.Selection.DeSelectAll();
        // Whoever gave up waiting and comes again gets the same.
        if (isAwaited)
            return;
        isAwaited = true;
        QBGameControllerBase.Game.World.InitializedGameQueryData += OnCreated;
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, Registry.RootGroup.Id,
            new(1, Material, QBGameControllerBase.LocalPlayer.ProfileID), place, Quaternion.Identity, Vector3.One, localOwner: true,
            transferOwnershipToServerOnLeave: false);
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
            machine.Event = EditorEvent.ESTerrainEdit;
    }

    void OnCreated(object? sender, InitializedGameQueryDataEventArgs created)
    {
        if (created.InstigatorActorNumber != QBGameControllerBase.LocalPlayer.ActorNr
            || created.RootWO is not QBCubeModelInstance { OwnerActorNr: var owner } model || owner != created.InstigatorActorNumber)
            return;
        isAwaited = false;
        QBGameControllerBase.Game.World.InitializedGameQueryData -= OnCreated;
        if (editor.CurEvent == StateType)
        {
            editor.Data[Model] = model.Id;
            editor.Event = EditorEvent.ESEditCubeTutorial;
            return;
        }
        string error = "";
        model.Delete(Registry, ref error);
    }
}

/// <summary>
/// The builder practises on a model of his own, and sees nothing else. First it is a single cube that springs back after each try; once he
/// has tried everything there is room for a shape of his own. The model goes when he leaves.
/// </summary>
public sealed class CEEditCubeTutorial : ESStateBase
{
    /// <summary>Seconds until the cube springs back, and when something was learnt.</summary>
    const float ResetSeconds = 0.4f, LearntSeconds = Course.JoySeconds;

    /// <summary>From the eyes to the model, in metres.</summary>
    const float OneCubeDistance = 4, ManyCubesDistance = 16;

    const float TransitionSeconds = 1;

    /// <summary>Cells from the middle in which there may be cubes: while he tries things, and later.</summary>
    const int TryReach = 1, Reach = 15;

    static readonly Vector3 viewFrom = Vector3.Normalize(new(1, 1, -1));

    /// <summary>From where he came.</summary>
    (Vector3 Eyes, Vector3 Direction) before;

    int modelId;
    CubeModelAtWork? work;
    TutorialPanel? panel;
    Course? course;
    CubeModelSuccessBlinker? blinker;
    bool isTrying, isLeaving;

    /// <summary>Seconds until the cube springs back, once the button is up.</summary>
    float? reset;

    QBCubeModelInstance? Target => Registry.GetWorldObjectClient(modelId) as QBCubeModelInstance;

    protected override void Enter(EditorStateMachine machine)
    {
        (isLeaving, reset) = (false, null);
        modelId = machine.Data.GetValueOrDefault(CEEnterCubeTutorial.Model) as int? ?? -1;
        if (Target is not { } model)
        {
            Log.Error("The tutorial needs a model to practise on.");
            isLeaving = true;
            return;
        }
        before = (View.Transform.Position, View.Transform.Forward);
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType, new ESEditCubeTutorialData(modelId));
        panel = machine.SceneObject.FindAbove<CubeTutorial>()!.Open(machine.CubeModelingStateMachine, () => isLeaving = true);
        course = panel.Course;
        course.Learnt += OnLearnt;
        machine.CubeModelingStateMachine.OnEditCubeChange += OnEditCubeChange;
        blinker = model.SceneObject.Add<CubeModelSuccessBlinker>();
        blinker.Initialize(model, TemplatePool.Instance.BlinkerDefaultMaterial);
        isTrying = course.Current is { IsTry: true };
        Begin(machine, model);
        View.MainCamera.CullingMask = (int)(LayerFlags.CamRotateTarget | LayerFlags.UIItems);
        View.BlueModeEnabled = true;
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (isLeaving || Target is not { } model)
        {
            machine.Data[ESLeaveCubeTutorial.ViewBefore] = before;
            if (course is { Current: null })
                machine.SceneObject.FindAbove<TerrainTutorial>()?.Follow();
            machine.Event = EditorEvent.ESLeaveCubeTutorial;
            return;
        }
        var tools = machine.CubeModelingStateMachine;
        // A drag ends as it would anywhere.
        bool isAtWork = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect)
            || QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect);
        if (reset is { } left && !isAtWork)
        {
            tools.CursorVisible = false;
            reset = left - Time.Delta;
            if (reset <= 0)
                SpringBack(machine, model);
            return;
        }
        if (panel!.CubesRest && !isAtWork)
            tools.CursorVisible = false;
        else
            tools.Update();
    }

    protected override void Exit(EditorStateMachine machine)
    {
        machine.CubeModelingStateMachine.OnEditCubeChange -= OnEditCubeChange;
        View.CamMaskMode = MaskMode.Default;
        work?.End();
        panel.OrNone()?.Close();
        string error = "";
        if (Target is { } model && !model.Delete(Registry, ref error))
            machine.SceneObject.FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(TM._(error), TM._("Error"));
        (work, panel, course, blinker, modelId) = (null, null, null, null, -1);
        machine.Selection.DeSelectAll();
        machine.CubeModelingStateMachine.Event = CubeModelingEvent.EditCubes;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.ExitBuildStateEvent(StateType);
        FirstTimeEventManager.Note(FirstTimeEvent.BM_CubeTutorialDone);
    }

    /// <summary>With the room that the model has now.</summary>
    void Begin(EditorStateMachine machine, QBCubeModelInstance model)
    {
        work?.End();
        work = new(machine, model, isTrying ? new TryConstraint() : new ModelingBoxCountConstraint(model, new(-Reach, -Reach, -Reach),
            new(Reach, Reach, Reach), minCubesCount: 1));
        DrawPlane.HideDrawPlane();
        var eyes = model.WorldPosition + viewFrom * (isTrying ? OneCubeDistance : ManyCubesDistance);
        (View.CurrentCamera.OrNone() as JetPackCamera)?.FocusOnPointFromAvatarPosition(model.WorldPosition, eyes);
        View.StartTransitionCam(TransitionSeconds, soft: false);
    }

    void OnEditCubeChange(int cubes, EditCubeChange change)
    {
        if (isTrying)
            reset = MathF.Max(reset ?? 0, ResetSeconds);
    }

    void OnLearnt(Lesson lesson)
    {
        if (!course!.IsJoy)
            return;
        blinker!.StartBlinking(BlinkType.OnBoardingCubeModelSuccess, Course.JoySeconds);
        if (isTrying)
            reset = LearntSeconds;
    }

    /// <summary>A single cube again, as it was.</summary>
    void SpringBack(EditorStateMachine machine, QBCubeModelInstance model)
    {
        reset = null;
        byte material = model.GetCube(default)?.FaceMaterials[(int)Face.Top] ?? machine.CubeModelingStateMachine.CurrentMaterialId;
        for (int x = -TryReach; x <= TryReach; x++)
            for (int y = -TryReach; y <= TryReach; y++)
                for (int z = -TryReach; z <= TryReach; z++)
                    model.RemoveCube(new(x, y, z));
        model.AddCube(default, new Cube(new CubeCell(material)));
        model.HandleDelta();
        if (!isTrying || course!.Current is { IsTry: true })
            return;
        isTrying = false;
        Begin(machine, model);
    }

    /// <summary>Around the single cube, which can't be taken away. No box is drawn: its edges would lie over those of the cube.</summary>
    sealed class TryConstraint : IModelingConstraint
    {
        public bool CanAddCubeAt(IntVector cell) => Math.Max(Math.Abs(cell.X), Math.Max(Math.Abs(cell.Y), Math.Abs(cell.Z))) <= TryReach;

        public bool CanRemoveCubeAt(IntVector cell) => false;

        public bool CanEditCubeAt(IntVector cell) => true;
    }
}

/// <summary>Back to building, where he was before.</summary>
public sealed class ESLeaveCubeTutorial : ESStateBase
{
    /// <summary>Entry of the machine's data: where his eyes were, and the direction in which he looked.</summary>
    internal const string ViewBefore = "viewBefore";

    protected override void Enter(EditorStateMachine machine)
    {
        var before = machine.Data.GetValueOrDefault(ViewBefore) as (Vector3 Eyes, Vector3 Direction)?;
        machine.Event = EditorEvent.ESTerrainEdit;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.EnterBuildStateEvent(StateType, null);
        if (before is var (eyes, direction))
            (View.CurrentCamera.OrNone() as JetPackCamera)?.FocusOnPointFromAvatarPosition(eyes + direction, eyes);
    }
}
