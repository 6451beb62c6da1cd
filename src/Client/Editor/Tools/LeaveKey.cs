using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>The back key lets go of what the builder has in hand. When there is nothing, it asks whether he wants to leave.</summary>
public sealed class LeaveKey : Component
{
    /// <summary>Seconds without anything in hand: who presses the key once more than needed doesn't want to leave.</summary>
    const float Rest = 0.6f;

    double busyAt;

    /// <summary>Nobody sees it.</summary>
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
