using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Ends a builder's playtest.</summary>
public sealed class LeavePlayModeButton : Component, IConditionalButton
{
    public bool IsAvailable => QBGameControllerBase.GameMode == QBGameMode.Edit;

    /// <summary>The mode's screens wait, because this button can be hidden in the meantime, for example when the player dies.</summary>
    public void Execute() => LeaveFrom(this);

    /// <summary>
    /// Ends the playtest if its key is pressed. Screens that show a result call this every frame, because they suppress shortcuts.
    /// </summary>
    internal static void HandleKey(Component result)
    {
        // Touch controls, which only exist for players, log a warning for this key.
        if (QBGameControllerBase.GameMode == QBGameMode.Edit && QBInputWrapper.GetBooleanControlDown(PavuroControls.TogglePlayInEditor)
            && result.FindAbove<IUIStack>()?.IsUIElementBlocked(result.Object) == false)
            LeaveFrom(result);
    }

    protected override void OnCreate()
    {
        if (!IsAvailable)
            Object.SetActive(false);
    }

    static void LeaveFrom(Component screen)
    {
        if (screen.FindAbove<ILeaveEditPlayModeHandler>() is Component root and ILeaveEditPlayModeHandler mode)
            root.StartRoutine(LeaveSoon(mode));
    }

    static IEnumerator LeaveSoon(ILeaveEditPlayModeHandler mode)
    {
        yield return null;
        yield return null;
        mode.LeaveEditPlayMode();
    }
}
