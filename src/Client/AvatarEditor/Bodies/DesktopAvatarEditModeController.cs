/*
 * Connects the avatar stand, the row, the modeling tools and the shop windows to one editor state
 * machine. Initialize needs a loaded world: it sets up the stand, builds the machine around the
 * stand's position and enters the group of the visible avatar. From then on Update drives the
 * machine, while window changes switch it between roaming and dressing. The active avatar's id can
 * arrive before all this, so it is stored until Initialize uses it.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.AvatarEditor;

/// <summary>The root of the avatar editor's screens, on which players edit and dress their avatars. Also runs the editor.</summary>
public sealed class DesktopAvatarEditModeController : ModeControllerBase, IAvatarEditUIState, IAvatarEditAnimationState, IEditStateCommands,
    IActivateUIElement, IAccessoryPopupHandler
{
    const byte FirstMaterial = 21;

    /// <summary>
    /// Null until Initialize. Update and OnDestroy allow for that, but SetBodyGroup, SetState and
    /// ClearStateStack must not be called earlier.
    /// </summary>
    EditorStateMachine? machine;

    /// <summary>The id that the server has sent, or -1 until then.</summary>
    int activeBody = -1;

    public required AvatarStand Stand { get; set; }

    public required AvatarRow Row { get; set; }

    public required MaterialsControllerEditMode Tools { get; set; }

    /// <summary>
    /// Checks the count first because Stand.Shown indexes the list and would throw if it were
    /// empty.
    /// </summary>
    public QBBody? Body => Stand.Bodies.Count > 0 ? Stand.Shown : null;

    public override void Initialize()
    {
        base.Initialize();
        QBGameControllerBase.MainCameraManager.IsLogicRendered = false;
        if (QBGameControllerBase.WOCM.GetWorldObjectClientWhere(static wo => wo.WorldObjectType == WorldObjectType.SpawnPointBlue)
            is { } start)
        {
            // One meter below the blue marker, the same depth at which the stand shows avatars
            // below the red one. The marker itself is then hidden.
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.SetSpawn(start.WorldPosition - Vector3.UnitY,
                start.WorldRotation);
            start.SceneObject.SetActive(false);
        }
        DrawPlane.Initialize();
        // Has to precede the state machine, which is given Stand.Place, a position that is only
        // calculated here.
        Stand.Initialize();
        machine = new(Object, new CEEditorStateTransitionTableUUI(Stand.Place));
        Tools.Initialize(machine.CubeModelingStateMachine);
        machine.CubeModelingStateMachine.CurrentMaterialId = FirstMaterial;
        // The stand already shows its first avatar. With -1 or an unknown id that one stays, and
        // SetBodyGroup below then works on whichever is visible.
        Stand.ShowBody(activeBody);
        Row.Initialize();
        SetBodyGroup(Stand.Shown);
        UIStack.OnStackChanged += OnWindowsChanged;
    }

    /// <summary>Makes the editor work on this body.</summary>
    public void SetBodyGroup(QBBody body)
    {
        // Leaves the former body's group first, so that the new one is entered from the root.
        machine!.ExitGroupToRoot();
        machine.EnterGroup(body);
        machine.Event = EditorEvent.CERoamUUI;
    }

    public void Set(ActiveEditStateUI state)
    {
        bool isShaping = state.HasFlag(ActiveEditStateUI.CubeModelTools);
        if (isShaping)
            Tools.Open(() =>
            {
                // Only leaves the state for editing bodies. If the editor has moved on to another
                // state, such as dressing, the call changes nothing.
                if (machine?.CurEvent == EditorEvent.CEEditBodyUUI)
                    SetState(EditorEvent.CERoamUUI);
            });
        else
            Tools.PutAway();
        Row.Object.SetActive(!isShaping);
        // A hat would hide the head that the player is editing.
        Stand.Shown.Accessories.IsVisible = !isShaping;
    }

    public void Set(string animation) => Stand.Move(animation);

    public void SetState(EditorEvent state) => machine!.Event = state;

    public void ClearStateStack() => machine!.ClearStateStack();

    public void Activate(ActivateUIElement element)
    {
        if (element == ActivateUIElement.AvatarShop)
            FindAbove<SharedWindows>()?.Open<AvatarShop>();
        else if (element == ActivateUIElement.AvatarAccessoryShop)
            FindAbove<SharedWindows>()?.Open<AccessoryShop>();
    }

    public void OpenInventoryAtItem(UIPushOption option, AccessoryData accessory) =>
        FindAbove<SharedWindows>()?.Open<AccessoryShop>(shop => shop.StartingAccessory = accessory, option: option);

    protected override void OnCreate()
    {
        base.OnCreate();
        // Subscribed at creation rather than in Initialize, so that an id arriving in between
        // isn't missed.
        QBGameControllerBase.GameOrNull?.OnActiveAvatar += OnActiveAvatar;
        QBGameControllerDesktop.RegisterAvaterEditModeController(this);
    }

    protected override void Update()
    {
        HandleFpsShortcut();
        IgnoreActivatingClick();
        machine?.Update();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        QBGameControllerBase.GameOrNull?.OnActiveAvatar -= OnActiveAvatar;
        machine?.Destroy();
    }

    /// <summary>Switches the editor's state when the accessory shop is opened or closed.</summary>
    void OnWindowsChanged()
    {
        // Only the top window counts. The checks below swap just the roaming and dressing states,
        // so opening a window while shaping a body doesn't interrupt it.
        bool isDressing = UIStack.Peak().OrNull()?.GetBelow<AccessoryShop>() is not null;
        if (isDressing && machine?.CurEvent == EditorEvent.CERoamUUI)
            SetState(EditorEvent.CEAvatarAccessoryUUI);
        else if (!isDressing && machine?.CurEvent == EditorEvent.CEAvatarAccessoryUUI)
            SetState(EditorEvent.CERoamUUI);
    }

    void OnActiveAvatar(int body) => activeBody = body;
}
