using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The root of the edit mode screens. Runs the editor and switches to playtesting.</summary>
public sealed class DesktopEditModeController
    : ModeControllerBase, IPlaytestScreens, IGridSnapHandler, IEditModeController, IEditStateCommands
{
    const float FocusOnObjectSeconds = 2;

    DesktopPlayModeController? playModeController;

    /// <summary>The id of the object that the builder is editing, as last sent to the server; 0 for none.</summary>
    int editedObject;

    /// <summary>The view direction before playtesting.</summary>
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
        playModeController.OrNull()?.Initialize();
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
            is not { LockState: false, CurEvent: not (EditorEvent.ESWaitForPlayModeAvatar or EditorEvent.ESWalkMode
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
        // Skips the lobby, even if it was open in the last playtest.
        playModeController.InLobbyState = true;
        playModeController.InLobbyState = false;
        // The editor is disabled together with its screens.
        Object.SetActive(false);
    }

    public void EnterBuildMode()
    {
        IsInPlayInEditMode = false;
        if (direction is { } ahead && MainCameraManager.Instance.CurrentCamera.OrNull() is JetPackCamera eyes)
            eyes.LookAt(eyes.Transform.Position + ahead);
    }

    public bool DeleteWoid(int woid)
    {
        string error = "";
        EditModeStateMachine!.Selection.DeSelectAll();
        // Another builder may have deleted it while this one was asked for confirmation.
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(woid) is not { } wo || wo.Delete(QBGameControllerBase.WOCM, ref error))
            return true;
        FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(TM._(error), TM._("Error"));
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        QBGameControllerDesktop.RegisterEditModeController(this);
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
        // Even with suppressed input, a click beside all objects deselects them, and ends a link that follows the pointer.
        if (!IgnoreActivatingClick())
            EditModeStateMachine?.Update();
        SendEditedObject();
        if (!IsInPlayInEditMode)
            HandleFpsShortcut();
        HandleScreenShortcuts();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EditModeStateMachine?.Destroy();
        SessionState.TriesWorldOut = false; // The world is destroyed as well, so the server isn't notified.
        QBGameControllerDesktop.UnregisterEditModeController();
    }

    /// <summary>Sends the edited object to the server, so that others can't delete it.</summary>
    void SendEditedObject()
    {
        int now = EditModeStateMachine switch
        {
            null => 0,
            // The others receive these changes only when the dialog closes.
            _ when UIStack.Peak().OrNull()?.Get<SettingsBase>()?.Target is { } target => target.Id,
            _ when Get<SettingsFactory>()?.EditedRole is { } role => role.Id,
            { CurEvent: EditorEvent.EditCubes, CubeModelingStateMachine.TargetCubeModel: { } model } => model.Id,
            { Selection: { ParentGroupIsRoot: false, ParentGroupID: var group } } => group,
            _ => 0,
        };
        if (now != editedObject)
            QBGameControllerBase.OperationRequests.WorkInside(editedObject = now);
    }

    void LeaveEditPlayMode()
    {
        if (EditModeStateMachine is not { CurEvent: EditorEvent.ESWalkMode } machine)
            return;
        // Closes screens that were open during the playtest, such as the revive menu.
        playModeController!.UIStack.PopToGroup(UIGroupFlags.MainUI);
        QBGameControllerDesktop.LockCursorManager?.CursorLock = false;
        playModeController.Object.SetActive(false);
        Object.SetActive(true);
        machine.Event = EditorEvent.ESWaitForBuildModeAvatar;
    }

    void MoveToSelectedObject()
    {
        if (EditModeStateMachine?.SingleSelectedWO is { } selected)
            QBGameControllerBase.MainCameraManager.CurrentCamera.OrNull()
                ?.FocusOnObject(selected, FocusOnObjectSeconds, Vector3.Zero, Vector3.Zero);
    }
}

/// <summary>Implemented above screens that switch between building and playtesting.</summary>
public interface IEditModeController
{
    /// <summary>Starts a playtest.</summary>
    void EnterPlayMode();

    /// <summary>Called when the playtest begins.</summary>
    void DisableEditMode();

    /// <summary>Called when the builder returns.</summary>
    void EnterBuildMode();

    /// <summary>Returns false if the object can't be deleted. The player then sees the reason.</summary>
    bool DeleteWoid(int woid);
}

/// <summary>Implemented above screens that change the editor's state.</summary>
public interface IEditStateCommands
{
    void SetState(EditorEvent state);

    /// <summary>Returns to the previous state and clears the rest of the stack.</summary>
    void ClearStateStack();
}

/// <summary>Implemented above the grid button. The grid size is one meter or 1/16 meter.</summary>
public interface IGridSnapHandler
{
    bool IsGridSnap { get; }

    void ToggleGridSnap();
}
