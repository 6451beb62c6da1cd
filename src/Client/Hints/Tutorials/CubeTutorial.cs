using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Client.Wardrobe;
using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>Brings the tutorial on cubes into the editor on whose screens it lies.</summary>
public sealed class CubeTutorial : Component, IEditorStates
{
    /// <summary>The scene names it.</summary>
    public TutorialPanel PanelTemplate { get; set; } = null!;

    /// <summary>None where worlds are built.</summary>
    DesktopAvatarEditModeController? Wardrobe => Get<DesktopAvatarEditModeController>();

    public void AddTo(EditorStateTransitionTableBase table)
    {
        table.SetState(EditorEvent.ESEnterCubeTutorial, new CEEnterCubeTutorial());
        table.SetState(EditorEvent.ESEditCubeTutorial, new CEEditCubeTutorial());
        table.SetState(EditorEvent.ESLeaveCubeTutorial, Wardrobe == null ? new ESLeaveCubeTutorial() : new CELeaveCubeTutorial());
    }

    /// <param name="onClosed">The builder leaves.</param>
    internal TutorialPanel Open(CubeModelingStateMachine machine, Action onClosed)
    {
        var panel = PanelTemplate.Object.Copy().Get<TutorialPanel>()!;
        // It comes back with the avatar.
        Wardrobe.OrNone()?.Row.Object.SetActive(false);
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.Popup);
        stack.Push(panel.Object, UIPushOption.HideAllExceptStackBottom, onClosed, UIGroupFlags.Default);
        panel.Begin(machine, Lessons.Cubes);
        return panel;
    }
}
