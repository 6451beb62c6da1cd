/*
 * Registers, through the base class's SetState, which state object handles which editor event in a
 * flat world. The constructor does all the work: it creates one state for each event listed and
 * holds no data of its own. An event without a line here gets no state from this class.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>The editor states for flat worlds: without inserting new objects by pointer, and without tutorials.</summary>
public sealed class EditorStateTransitionTable2D : EditorStateTransitionTableBase
{
    public EditorStateTransitionTable2D(ContextMenuController menus, GizmoController gizmos)
    {
        SetState(EditorEvent.EditCubes, new ESCubeEdit());
        SetState(EditorEvent.Rotating, new ESRotating());
        // The selection state is the one that takes the menu and gizmo controllers, which the
        // constructor only passes on.
        SetState(EditorEvent.ObjectSelected, new ESSelection(menus, gizmos));
        SetState(EditorEvent.ESTerrainEdit, new ESTerrainEdit());
        SetState(EditorEvent.ESWaitForSelect, new ESWaitForSelected());
        SetState(EditorEvent.ESWaitForGroup, new ESWaitForGroup());
        SetState(EditorEvent.ESTranslate, new ESTranslate());
        SetState(EditorEvent.ESWaitForClone, new ESWaitForClone());
        SetState(EditorEvent.ESAddLink, new ESAddLink());
        SetState(EditorEvent.ESWalkMode, new ESWalkMode());
        SetState(EditorEvent.ESWaitForPlayModeAvatar, new ESWaitForPlayModeAvatar());
        SetState(EditorEvent.ESWaitForBuildModeAvatar, new ESWaitForBuildModeAvatar());
        SetState(EditorEvent.ESAddObjectLink, new ESAddObjectLink());
        SetState(EditorEvent.ESAddToMarketPlaceState, new ESAddToMarketPlaceState());
    }
}
