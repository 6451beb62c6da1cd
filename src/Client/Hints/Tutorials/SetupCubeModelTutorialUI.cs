using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Client.Wardrobe;
using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Brings the tutorial on cubes into the editor on whose screens it lies.</summary>
public sealed class SetupCubeModelTutorialUI : Component, IHandleCubeEditTutorial, IEditorStates
{
    SceneObject? panel;

    public required DesktopCubeModelingControllerCubeTutorial DesktopCubeModelTutorialControllerTemplate { get; set; }

    /// <summary>None where worlds are built.</summary>
    DesktopAvatarEditModeController? Wardrobe => Get<DesktopAvatarEditModeController>();

    public void AddTo(EditorStateTransitionTableBase table)
    {
        table.SetState(EditorEvent.ESEnterCubeTutorial, new CEEnterCubeTutorial());
        table.SetState(EditorEvent.ESEditCubeTutorial, new CEEditCubeTutorial());
        table.SetState(EditorEvent.ESLeaveCubeTutorial, Wardrobe == null ? new ESLeaveCubeTutorial() : new CELeaveCubeTutorial());
    }

    public void PushCubeEditCubeTutorialTools(CubeModelingStateMachine machine, Action closeCallback)
    {
        var tools = DesktopCubeModelTutorialControllerTemplate.Object.Copy().Get<DesktopCubeModelingControllerCubeTutorial>()!;
        panel = tools.Object;
        // It comes back with the avatar.
        Wardrobe.OrNone()?.Row.Object.SetActive(false);
        tools.Initialize(machine, FindAbove<MaterialsController>()!);
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.Popup);
        stack.Push(tools.Object, UIPushOption.HideAllExceptStackBottom, closeCallback, UIGroupFlags.Default);
    }

    public void PutAway() => FindAbove<IUIStack>()?.Close(panel.OrNone());
}

/// <summary>Found above the editor: has the tools with which cubes are practised.</summary>
public interface IHandleCubeEditTutorial
{
    /// <param name="closeCallback">The builder leaves.</param>
    void PushCubeEditCubeTutorialTools(CubeModelingStateMachine machine, Action closeCallback);

    /// <summary>He has left.</summary>
    void PutAway();
}

/// <summary>Begins the tutorial. Sits on a button.</summary>
public sealed class EnterCubeModelTutorial : Component
{
    public void OnClick() => FindAbove<IEditStateCommands>()?.SetState(EditorEvent.ESEnterCubeTutorial);
}
