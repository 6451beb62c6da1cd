using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// An object is selected or a group was entered. Dragging moves the selection, a click opens the gizmo, and a right click the context menu.
/// Escape leaves the group or, at the end, returns to terrain editing.
/// </summary>
public sealed class ESSelection(ContextMenuController menus, GizmoController gizmos) : ESStateBase
{
    /// <summary>Key in the machine's data: whether to open the selected object's gizmo immediately.</summary>
    public const string ShowHandles = "showHandles";

    /// <summary>Key in the machine's data: the right click that led to this state.</summary>
    internal const string Menu = "menu";

    /// <summary>Maximum pointer movement of a click, in pixels at a display scale of 1.</summary>
    const float ClickReach = 4.5f;

    EditorStateMachine? editor;
    Press? press, otherPress;

    /// <summary>A menu or dialog was open in the last frame, so Escape closes that.</summary>
    bool hadMenu;

    /// <summary>The pointer and the object or link under it when a button was pressed.</summary>
    internal sealed record Press(Vector2 Pointer, VoxelHit Hit, LinkObjectBase? Link)
    {
        Vector2 way;

        /// <summary>False once the pointer has moved too far, even if it returns: the player was turning the camera.</summary>
        public bool IsClick { get; private set; } = true;

        /// <summary>Call this once a frame.</summary>
        public void Follow(PavuroControls button)
        {
            if (!QBInputWrapper.IsDragging(button))
                return;
            way += Input.PointerMotion;
            IsClick &= way.Length() <= ClickReach * Screen.Scale;
        }
    }

    protected override void Enter(EditorStateMachine machine)
    {
        (editor, hadMenu) = (machine, false);
        var selection = machine.Selection;
        bool isDirect = selection.SingleSelectedWO?.HasInteractionFlag(InteractionFlags.DirectlySelectable) == true;
        if (machine.Data.ContainsKey(ESTranslate.FromTranslateState))
        {
            if (!selection.ParentGroupIsRoot && isDirect)
                machine.Selection.ExitGroup();
            if (selection.ParentGroupIsRoot)
            {
                selection.DeSelectAll();
                machine.Event = EditorEvent.ESTerrainEdit;
                return;
            }
        }
        selection.SelectedWorldObjectDeleted += OnSelectedDeleted;
        Registry.LetGo += selection.ShowAgain;
        if (!isDirect && !selection.ParentGroupIsRoot)
            View.BlueModeEnabled = true;
        if (machine.Data.ContainsKey(ShowHandles) && selection.SingleSelectedWO is { } chosen)
            gizmos.Show(chosen);
        // The click that selected the object can become a drag.
        (press, otherPress) = (null, null);
        if (!EditModeObjectPicker.Pick(out var hit))
            hit = default;
        if (QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) && selection.SelectedIDs.Count > 0)
            press = new(Input.PointerPosition, hit, null);
        otherPress = machine.Data.GetValueOrDefault(Menu) as Press;
    }

    protected override void Execute(EditorStateMachine machine)
    {
        press?.Follow(PavuroControls.PointerSelect);
        otherPress?.Follow(PavuroControls.PointerSelectAlt);
        bool isMenuLeft = hadMenu;
        hadMenu = machine.SceneObject.FindAbove<IUIStack>()?.Peak().OrNull() is { } front
            && (front.Get<ContextMenu>() ?? front.Get<DeleteConfirmation>() ?? (Component?)front.Get<SettingsBase>()) is not null;
        if (QBInputWrapper.GetShortcutDown(PavuroControls.LeaveObject))
        {
            if (isMenuLeft && machine.SingleSelectedWO is { } kept)
                gizmos.Show(kept);
            else
                StepOut(machine);
            return;
        }
        if (machine.SingleSelectedWO is { } selected)
            menus.HandleKeys(selected);
        else if (QBInputWrapper.GetShortcutDown(PavuroControls.GroupObjects))
            machine.PushState(EditorEvent.ESWaitForGroup);
        if (machine.CurEvent != EditorEvent.ObjectSelected || menus.HasJustOpened)
            return;
        HandlePointer(machine);
        // If only a link's menu was opened, the next click must edit the terrain again.
        if (machine.CurEvent == EditorEvent.ObjectSelected && machine.Selection is { ParentGroupIsRoot: true, SelectedIDs.Count: 0 }
            && !hadMenu && !menus.HasJustOpened && press is null && otherPress is null)
            machine.Event = EditorEvent.ESTerrainEdit;
    }

    protected override void Exit(EditorStateMachine machine)
    {
        machine.Selection.SelectedWorldObjectDeleted -= OnSelectedDeleted;
        QBGameControllerBase.WOCMOrNull?.LetGo -= machine.Selection.ShowAgain;
        if (machine.Selection.ParentGroupIsRoot
            || machine.SingleSelectedWO?.HasInteractionFlag(InteractionFlags.DirectlySelectable) == true)
            View.BlueModeEnabled = false;
    }

    void HandlePointer(EditorStateMachine machine)
    {
        var selection = machine.Selection;
        int? under = EditModeObjectPicker.Pick(out var hit) && SelectionIsAllowedByLogicEnabled(hit.WoId)
            ? selection.FindSelectable(hit)
            : null;
        HoverHighlight.Show(machine, hit, under);
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect) && !Interface.IsPointerOver)
        {
            bool isAdding = IsAddingToSelection;
            // A missed click while adding to the selection must not deselect or move objects.
            press = isAdding && under is null ? null : new(Input.PointerPosition, hit, null);
            if (under is { } id && !selection.SelectedIDs.Contains(id))
                selection.Select(hit, isAdding, showVisuals: true);
            else if (under is null && !isAdding)
                selection.DeSelectAll();
        }
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelectAlt) && !Interface.IsPointerOver)
            otherPress = new(Input.PointerPosition, hit, LinkPicker.Pick(hit));

        if (press is not null && !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect))
            Release(machine);
        else if (press is { IsClick: false } held && machine.Selection.SelectedIDs.Count > 0)
            Drag(machine, held);
        else if (otherPress is not null && !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt))
            ReleaseOther(machine);
    }

    /// <summary>Dragging from a connector creates a link.</summary>
    static void Drag(EditorStateMachine machine, Press held)
    {
        machine.Data[ESDragLink.IsPulled] = true;
        if (IsConnectorClicked(machine, held))
            return;
        if (held.Hit.Transform is not null)
            machine.Data[ESTranslate.Hold] = (held.Pointer, held.Hit.Point);
        machine.Data[ESTranslate.Mode] = TranslateMode.XZ;
        machine.PushState(EditorEvent.ESTranslate);
    }

    void Release(EditorStateMachine machine)
    {
        var (pressed, selected) = (press!, machine.SingleSelectedWO);
        press = null;
        if (machine.Selection.SelectedIDs.Count == 0)
        {
            if (machine.Selection.ParentGroupIsRoot)
                machine.Event = EditorEvent.ESTerrainEdit;
        }
        else if (!pressed.IsClick)
        {
            // At low frame rates, the whole drag can be between two frames.
            Drag(machine, pressed);
        }
        else if (selected is not null && !IsConnectorClicked(machine, pressed))
        {
            gizmos.Show(selected);
        }
    }

    void ReleaseOther(EditorStateMachine machine)
    {
        var pressed = otherPress!;
        otherPress = null;
        // The player was turning the camera.
        if (!pressed.IsClick)
            return;
        if (pressed.Link == null && SelectionIsAllowedByLogicEnabled(pressed.Hit.WoId)
            && machine.Selection.FindSelectable(pressed.Hit) is { } id && !machine.Selection.SelectedIDs.Contains(id))
            machine.Selection.Select(pressed.Hit, addToSelection: false, showVisuals: true);
        menus.PopGizmos();
        if (pressed.Link.OrNull() is { } link)
            menus.ShowContextMenuLink(link.LinkID, link.IsObjectLink,
                pressed.Hit.Transform is null ? link.BoxCollider.Transform.Position : pressed.Hit.Point);
        else if (machine.SingleSelectedWO is { } selected && machine.Selection.IsSelected(pressed.Hit.WoId)
            && !IsConnectorClicked(machine, pressed))
            menus.ShowContextMenu(selected, pressed.Hit.Point);
    }

    static bool IsConnectorClicked(EditorStateMachine machine, Press pressed)
    {
        if (pressed.Hit.Collider.OrNull() is not { } collider || Registry.GetWorldObjectClient(pressed.Hit.WoId) is not { } wo
            || !machine.Selection.IsSelected(wo.Id))
            return false;
        machine.Data[ESAddLink.Start] = wo.Id;
        return wo.OnClickHandler(machine, collider);
    }

    void StepOut(EditorStateMachine machine)
    {
        menus.PopGizmos();
        if (!machine.Selection.ParentGroupIsRoot)
        {
            machine.Selection.ExitGroup();
            if (machine.ParentGroup is { } outer)
            {
                outer.OnEnterObject(machine);
                return;
            }
        }
        View.BlueModeEnabled = false;
        machine.Selection.DeSelectAll();
        machine.Event = EditorEvent.ESTerrainEdit;
    }

    void OnSelectedDeleted(int id)
    {
        if (editor!.Selection.SelectedIDs.Count > 0)
            return;
        menus.PopGizmos();
        if (!editor.PopState() && editor.Selection.ParentGroupIsRoot)
            editor.Event = EditorEvent.ESTerrainEdit;
    }
}
