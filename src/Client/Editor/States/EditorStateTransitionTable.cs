using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>The states of an editor. Each state stores its event.</summary>
public abstract class EditorStateTransitionTableBase : StateTransitionTable
{
    public void SetState(EditorEvent key, ESStateBase state)
    {
        state.StateType = key;
        base.SetState(key, state);
    }
}

/// <summary>Implemented next to an editor's controller: adds more states.</summary>
public interface IEditorStates
{
    void AddTo(EditorStateTransitionTableBase table);
}

/// <summary>The states for building worlds.</summary>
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

/// <summary>The states for editing avatars. The current group is the body that is being edited.</summary>
public sealed class CEEditorStateTransitionTableUUI : EditorStateTransitionTableBase
{
    /// <param name="center">The position of the body.</param>
    public CEEditorStateTransitionTableUUI(Vector3 center)
    {
        SetState(EditorEvent.CERoamUUI, new CERoamUUI(center));
        SetState(EditorEvent.CEEditBodyUUI, new CEEditBodyUUI());
        SetState(EditorEvent.CEAvatarAccessoryUUI, new CEAvatarAccessoryUUI());
        SetState(EditorEvent.EditCubes, new ESCubeEdit());
    }
}
