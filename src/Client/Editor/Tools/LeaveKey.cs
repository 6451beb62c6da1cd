using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Handles the back key. First it cancels or deselects what the builder is doing. Otherwise it asks whether to leave the game.
/// </summary>
public sealed class LeaveKey : Component
{
    /// <summary>
    /// Seconds after the last action in which the key is ignored, so that one key press too many doesn't open the question.
    /// </summary>
    const float Rest = 0.6f;

    double busyAt;

    /// <summary>Invisible.</summary>
    public required Button Button { get; set; }

    public void Leave() => FindAbove<CloseApp>()?.Close();

    protected override void Update()
    {
        bool isResting = FindAbove<DesktopEditModeController>()?.EditModeStateMachine?.CurEvent == EditorEvent.ESTerrainEdit
            && ReferenceEquals(FindAbove<IUIStack>()?.Peak(), Object);
        if (!isResting)
            busyAt = Time.Real;
        Button.Interactable = Time.Real - busyAt > Rest;
    }
}
