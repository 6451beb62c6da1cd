using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>The states of an editor. Each is told which event leads to it.</summary>
public abstract class EditorStateTransitionTableBase : StateTransitionTable
{
    public void SetState(EditorEvent key, ESStateBase state)
    {
        state.StateType = key;
        base.SetState(key, state);
    }
}

/// <summary>Found beside an editor's controller: brings more that can be done there.</summary>
public interface IEditorStates
{
    void AddTo(EditorStateTransitionTableBase table);
}

/// <summary>What builders of worlds can do.</summary>
public sealed class EditorStateTransitionTable3D : EditorStateTransitionTableBase
{
    public EditorStateTransitionTable3D(ContextMenuController menus, GizmoController gizmos)
    {
        SetState(EditorEvent.EditCubes, new ESCubeEdit());
        SetState(EditorEvent.Rotating, new ESRotating());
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
        SetState(EditorEvent.ESInsert, new ESInsert());
        SetState(EditorEvent.ESAddObjectLink, new ESAddObjectLink());
        SetState(EditorEvent.ESAddToMarketPlaceState, new ESAddToMarketPlaceState());
    }
}

/// <summary>What can be done where players shape their figures. The group that the editor is in is the body that is shaped.</summary>
public sealed class CEEditorStateTransitionTableUUI : EditorStateTransitionTableBase
{
    /// <param name="center">Where the body stands.</param>
    public CEEditorStateTransitionTableUUI(Vector3 center)
    {
        SetState(EditorEvent.CERoamUUI, new CERoamUUI(center));
        SetState(EditorEvent.CEEditBodyUUI, new CEEditBodyUUI());
        SetState(EditorEvent.CEAvatarAccessoryUUI, new CEAvatarAccessoryUUI());
        SetState(EditorEvent.EditCubes, new ESCubeEdit());
    }
}
