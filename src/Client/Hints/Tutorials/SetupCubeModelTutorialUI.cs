using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Adds the cube tutorial to the editor to whose screens it belongs.</summary>
public sealed class SetupCubeModelTutorialUI : Component, IHandleCubeEditTutorial, IEditorStates
{
    SceneObject? panel;

    public required DesktopCubeModelingControllerCubeTutorial DesktopCubeModelTutorialControllerTemplate { get; set; }

    /// <summary>Null in world editors.</summary>
    DesktopAvatarEditModeController? AvatarEditor => Get<DesktopAvatarEditModeController>();

    public void AddTo(EditorStateTransitionTableBase table)
    {
        table.SetState(EditorEvent.ESEnterCubeTutorial, new CEEnterCubeTutorial());
        table.SetState(EditorEvent.ESEditCubeTutorial, new CEEditCubeTutorial());
        table.SetState(EditorEvent.ESLeaveCubeTutorial, AvatarEditor == null ? new ESLeaveCubeTutorial() : new CELeaveCubeTutorial());
    }

    public void PushCubeEditCubeTutorialTools(CubeModelingStateMachine machine, Action closeCallback)
    {
        var tools = DesktopCubeModelTutorialControllerTemplate.Object.Copy().Get<DesktopCubeModelingControllerCubeTutorial>()!;
        panel = tools.Object;
        // It reappears with the avatar.
        AvatarEditor.OrNull()?.Row.Object.SetActive(false);
        tools.Initialize(machine, FindAbove<MaterialsController>()!);
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.Popup);
        stack.Push(tools.Object, UIPushOption.HideAllExceptStackBottom, closeCallback, UIGroupFlags.Default);
    }

    public void PutAway() => FindAbove<IUIStack>()?.Close(panel.OrNull());
}

/// <summary>Implemented by a parent of the editor. Provides the tools of the cube tutorial.</summary>
public interface IHandleCubeEditTutorial
{
    /// <param name="closeCallback">Called when the builder leaves the tutorial.</param>
    void PushCubeEditCubeTutorialTools(CubeModelingStateMachine machine, Action closeCallback);

    /// <summary>Called when the builder has left the tutorial.</summary>
    void PutAway();
}

/// <summary>A button that starts the tutorial.</summary>
public sealed class EnterCubeModelTutorial : Component
{
    public void OnClick() => FindAbove<IEditStateCommands>()?.SetState(EditorEvent.ESEnterCubeTutorial);
}
