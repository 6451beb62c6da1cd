using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// Something is selected, or a group entered. A drag moves it, a click opens its handles, a click with the other button its menu. Escape
/// leads outwards, and at last back to the ground.
/// </summary>
public sealed class ESSelection(ContextMenuController menus, GizmoController gizmos) : ESStateBase
{
    /// <summary>Entry of the machine's data: the handles of the selected object open at once.</summary>
    public const string ShowHandles = "showHandles";

    /// <summary>Entry of the machine's data: the click with the other button that led here.</summary>
    internal const string Menu = "menu";

    /// <summary>Pixels that a pointer may go and still click.</summary>
    const float ClickReach = 4.5f;

    EditorStateMachine? editor;
    Press? press, otherPress;

    /// <summary>A menu or a dialog was open in the last frame: Escape is meant for that.</summary>
    bool hadMenu;

    /// <summary>What was under the pointer when a button went down.</summary>
    internal sealed record Press(Vector2 Pointer, VoxelHit Hit, LinkObjectBase? Link)
    {
        Vector2 way;

        /// <summary>Whoever has turned the view and comes back to where he began has not clicked.</summary>
        public bool IsClick { get; private set; } = true;

        /// <summary>Once a frame.</summary>
        public void Follow()
        {
            way += Input.PointerMotion;
            IsClick &= way.Length() <= ClickReach;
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
                LeaveGroup(machine);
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
        // The press that selected it may become a drag.
        (press, otherPress) = (null, null);
        if (!EditModeObjectPicker.Pick(out var hit))
            hit = default;
        if (QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) && selection.SelectedIDs.Count > 0)
            press = new(Input.PointerPosition, hit, null);
        otherPress = machine.Data.GetValueOrDefault(Menu) as Press;
    }

    protected override void Execute(EditorStateMachine machine)
    {
        press?.Follow();
        otherPress?.Follow();
        bool isMenuLeft = hadMenu;
        hadMenu = machine.SceneObject.FindAbove<IUIStack>()?.Peak().OrNone() is { } front
            && (front.Get<ContextMenu>() ?? front.Get<DeleteQuestion>() ?? (Component?)front.Get<SettingsBase>()) is not null;
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.LeaveObject))
        {
            if (isMenuLeft && machine.SingleSelectedWO is { } kept)
                gizmos.Show(kept);
            else
                StepOut(machine);
            return;
        }
        if (machine.SingleSelectedWO is { } selected)
            menus.HandleKeys(selected);
        else if (QBInputWrapper.GetBooleanControlDown(PavuroControls.GroupObjects))
            machine.PushState(EditorEvent.ESWaitForGroup);
        if (machine.CurEvent != EditorEvent.ObjectSelected || menus.HasJustOpened)
            return;
        HandlePointer(machine);
        // Whoever has only opened the menu of a link builds on with his next click.
        if (machine.CurEvent == EditorEvent.ObjectSelected && machine.Selection is { ParentGroupIsRoot: true, SelectedIDs.Count: 0 }
            && !hadMenu && !menus.HasJustOpened && press is null && otherPress is null)
            machine.Event = EditorEvent.ESTerrainEdit;
    }

    protected override void Exit(EditorStateMachine machine)
    {
        machine.Selection.SelectedWorldObjectDeleted -= OnSelectedDeleted;
        QBGameControllerBase.WOCMOrNone?.LetGo -= machine.Selection.ShowAgain;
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
        HoverLight.Show(machine, hit, under);
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect) && !Interface.IsPointerOver)
        {
            bool isAdding = QBInputWrapper.GetBooleanControl(PavuroControls.AddToSelection);
            // Whoever misses the next thing keeps those that he has where they are.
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

    /// <summary>From a connector it pulls a wire.</summary>
    static void Drag(EditorStateMachine machine, Press held)
    {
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
        else if (selected is not null && !IsConnectorClicked(machine, pressed))
        {
            gizmos.Show(selected);
        }
    }

    void ReleaseOther(EditorStateMachine machine)
    {
        var pressed = otherPress!;
        otherPress = null;
        // It has only turned the view.
        if (!pressed.IsClick)
            return;
        if (pressed.Link == null && SelectionIsAllowedByLogicEnabled(pressed.Hit.WoId)
            && machine.Selection.FindSelectable(pressed.Hit) is { } id && !machine.Selection.SelectedIDs.Contains(id))
            machine.Selection.Select(pressed.Hit, addToSelection: false, showVisuals: true);
        menus.PopGizmos();
        if (pressed.Link.OrNone() is { } link)
            menus.ShowContextMenuLink(link.LinkID, link.IsObjectLink,
                pressed.Hit.Transform is null ? link.BoxCollider.Transform.Position : pressed.Hit.Point);
        else if (machine.SingleSelectedWO is { } selected && machine.Selection.IsSelected(pressed.Hit.WoId)
            && !IsConnectorClicked(machine, pressed))
            menus.ShowContextMenu(selected, pressed.Hit.Point);
    }

    static bool IsConnectorClicked(EditorStateMachine machine, Press pressed)
    {
        if (pressed.Hit.Collider.OrNone() is not { } collider || Registry.GetWorldObjectClient(pressed.Hit.WoId) is not { } wo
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
            LeaveGroup(machine);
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

    static void LeaveGroup(EditorStateMachine machine)
    {
        if (machine.ParentGroup is { } group)
            SelectionLayers.SetLayerRecursively(group.Transform, select: false);
        machine.Selection.ExitGroup();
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
