using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The root of the screens in edit mode. Runs the editor, and lets the builder try his world out.</summary>
public sealed class DesktopEditModeController : ModeControllerBase, ITryOutWorlds, IGridSnapHandler, IEditModeController, IEditStateCommands
{
    /// <summary>The click that brings the window to the front builds nothing: one that begins so soon after.</summary>
    const double FocusSeconds = 0.25;

    const float FocusOnObjectSeconds = 2;

    DesktopPlayModeController? playModeController;
    double focusedAt = double.NegativeInfinity;

    /// <summary>Inside of what he works, as the server knows it; 0 for nothing.</summary>
    int workplace;

    /// <summary>That click isn't over yet.</summary>
    bool bringsToFront;

    /// <summary>Where he looked when he began to try the world out.</summary>
    Vector3? direction;

    public event Action? EditModeChange;

    /// <summary>Null before the first frame in the world.</summary>
    public EditorStateMachine? EditModeStateMachine { get; private set; }

    public bool IsInPlayInEditMode
    {
        get => SessionState.TriesWorldOut;
        private set
        {
            if (SessionState.TriesWorldOut == value)
                return;
            SessionState.TriesWorldOut = value;
            EditModeChange?.Invoke();
        }
    }

    public bool IsGridSnap { get; private set; }

    public required EditorWorldObjectCreation EditorWorldObjectCreation { get; set; }

    public required MaterialsControllerEditMode MaterialsController { get; set; }

    public required ContextMenuController ContextMenuController { get; set; }

    public required GizmoController GizmoController { get; set; }

    public void ToggleGridSnap() => IsGridSnap = !IsGridSnap;

    public override void Initialize()
    {
        base.Initialize();
        QBGameControllerBase.MainCameraManager.IsLogicRendered = true;
        DrawPlane.Initialize();
        EditModeStateMachine = new(Object, new EditorStateTransitionTable3D(ContextMenuController, GizmoController));
        EditorWorldObjectCreation.Initialize(EditModeStateMachine);
        MaterialsController.Initialize(EditModeStateMachine.CubeModelingStateMachine);
        EditModeStateMachine.CubeModelingStateMachine.CurrentMaterialId = QBMaterialRepository.DEFAULT_MATERIAL_ID;
        ContextMenuController.Initialize(EditModeStateMachine);
        GizmoController.Initialize(EditModeStateMachine);
        EditModeStateMachine.Event = EditorEvent.ESTerrainEdit;
        playModeController.OrNone()?.Initialize();
    }

    public void RegisterPlayModeController(DesktopPlayModeController controller)
    {
        playModeController = controller;
        controller.OnLeaveEditPlayMode += LeaveEditPlayMode;
        controller.Object.SetActive(IsInPlayInEditMode);
    }

    public void SetState(EditorEvent state) => EditModeStateMachine!.Event = state;

    public void ClearStateStack() => EditModeStateMachine!.ClearStateStack();

    public void EnterPlayMode()
    {
        if (EditModeStateMachine
            is not { CurEvent: not (EditorEvent.ESWaitForPlayModeAvatar or EditorEvent.ESWalkMode
                or EditorEvent.ESWaitForBuildModeAvatar) } machine)
            return;
        direction = MainCameraManager.Instance.Transform.Forward;
        machine.ClearStateStack();
        machine.Event = EditorEvent.ESWaitForPlayModeAvatar;
    }

    public void DisableEditMode()
    {
        UIStack.PopToGroup(UIGroupFlags.MainUI);
        IsInPlayInEditMode = true;
        playModeController!.Object.SetActive(true);
        // Out of the lobby, whatever he did the last time.
        playModeController.InLobbyState = true;
        playModeController.InLobbyState = false;
        // The editor rests with its screens.
        Object.SetActive(false);
    }

    public void EnterBuildMode()
    {
        IsInPlayInEditMode = false;
        if (direction is { } ahead && MainCameraManager.Instance.CurrentCamera.OrNone() is JetPackCamera eyes)
            eyes.LookAt(eyes.Transform.Position + ahead);
    }

    public bool DeleteWoid(int woid)
    {
        string error = "";
        EditModeStateMachine!.Selection.DeSelectAll();
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(woid) is { } wo && wo.Delete(QBGameControllerBase.WOCM, ref error))
            return true;
        FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(TM._(error), TM._("Error"));
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        QBGameControllerDesktop.RegisterEditModeController(this);
        Input.FocusChanged += OnFocusChanged;
    }

    protected override void Start()
    {
        if (FindAbove<IShortcutKeyRegister>() is not { } keys)
            return;
        keys.RegisterShortcutKey(PavuroControls.Respawn, KeyState.Up, static () =>
        {
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
            FirstView.Take();
        });
        keys.RegisterShortcutKey(PavuroControls.FocusOnSelectedModel, KeyState.Up, MoveToSelectedObject);
    }

    protected override void Update()
    {
        bringsToFront = Input.WentDown(Key.MouseLeft) ? Time.Real - focusedAt < FocusSeconds : bringsToFront && Input.IsHeld(Key.MouseLeft);
        if (bringsToFront)
            QBInputWrapper.SuppressAllInput();
        EditModeStateMachine?.Update();
        TellWorkplace();
        if (!IsInPlayInEditMode)
            HandleFpsShortcut();
        HandleScreenShortcuts();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Input.FocusChanged -= OnFocusChanged;
        EditModeStateMachine?.Destroy();
        SessionState.TriesWorldOut = false; // tells nobody: the world goes too
        QBGameControllerDesktop.UnregisterEditModeController();
    }

    /// <summary>So that nobody deletes it meanwhile.</summary>
    void TellWorkplace()
    {
        int now = EditModeStateMachine switch
        {
            null => 0,
            { CurEvent: EditorEvent.EditCubes, CubeModelingStateMachine.TargetCubeModel: { } model } => model.Id,
            { Selection: { ParentGroupIsRoot: false, ParentGroupID: var group } } => group,
            _ => 0,
        };
        if (now != workplace)
            QBGameControllerBase.OperationRequests.WorkInside(workplace = now);
    }

    void LeaveEditPlayMode()
    {
        if (EditModeStateMachine is not { CurEvent: EditorEvent.ESWalkMode } machine)
            return;
        // What was open during play, such as the offer to get up again, is over.
        playModeController!.UIStack.PopToGroup(UIGroupFlags.MainUI);
        QBGameControllerDesktop.LockCursorManager?.CursorLock = false;
        playModeController.Object.SetActive(false);
        Object.SetActive(true);
        machine.Event = EditorEvent.ESWaitForBuildModeAvatar;
    }

    void MoveToSelectedObject()
    {
        if (EditModeStateMachine?.SingleSelectedWO is { } selected)
            QBGameControllerBase.MainCameraManager.CurrentCamera.OrNone()
                ?.FocusOnObject(selected, FocusOnObjectSeconds, Vector3.Zero, Vector3.Zero);
    }

    void OnFocusChanged(bool hasFocus)
    {
        if (hasFocus)
            focusedAt = Time.Real;
    }
}

/// <summary>Found above whatever leads from building to playing.</summary>
public interface IEditModeController
{
    /// <summary>The builder wants to try his world out.</summary>
    void EnterPlayMode();

    /// <summary>He plays from now on.</summary>
    void DisableEditMode();

    /// <summary>He builds again.</summary>
    void EnterBuildMode();

    /// <summary>False when it can't go; he has been told why.</summary>
    bool DeleteWoid(int woid);
}

/// <summary>Found above whatever has the builder do something else.</summary>
public interface IEditStateCommands
{
    void SetState(EditorEvent state);

    /// <summary>Back to what he did before, and forget what was before that.</summary>
    void ClearStateStack();
}

/// <summary>Found above its switch: things snap to whole metres, or to a sixteenth.</summary>
public interface IGridSnapHandler
{
    bool IsGridSnap { get; }

    void ToggleGridSnap();
}
