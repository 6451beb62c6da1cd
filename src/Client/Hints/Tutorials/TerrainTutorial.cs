using System.Collections;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Hints;

/// <summary>
/// Follows the tutorial on cubes: the same gestures on the ground of the world. Things of logic aren't in the way meanwhile.
/// </summary>
public sealed class TerrainTutorial : Component
{
    const float SecondsBefore = 2;

    /// <summary>The scene names it.</summary>
    public TutorialPanel PanelTemplate { get; set; } = null!;

    static EditorStateMachine? Editor => (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNone()?.EditModeStateMachine;

    /// <summary>Once the builder has looked around, unless he has begun something else by then.</summary>
    public void Follow() => StartRoutine(OpenLater());

    IEnumerator OpenLater()
    {
        yield return Wait.Seconds(SecondsBefore);
        if (Editor is { CurEvent: EditorEvent.ESTerrainEdit } editor && !FindAbove<UIStack>()!.TakesPointer)
            Open(editor.CubeModelingStateMachine);
    }

    void Open(CubeModelingStateMachine machine)
    {
        var view = MainCameraManager.Instance;
        bool isLogicRendered = view.IsLogicRendered;
        var panel = PanelTemplate.Object.Copy().Get<TutorialPanel>()!;
        FindAbove<IUIStack>()!.Push(panel.Object, UIPushOption.HideAllExceptStackBottom, () => view.IsLogicRendered = isLogicRendered,
            UIGroupFlags.Default);
        view.IsLogicRendered = false;
        panel.Begin(machine, Lessons.Terrain);
        FirstTimeEventManager.Note(FirstTimeEvent.BM_TerrainEditTutorial);
    }
}
