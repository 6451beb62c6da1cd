using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Ends a builder's playtest.</summary>
public sealed class LeavePlayModeButton : Component, IConditionalButton
{
    public bool IsAvailable => QBGameControllerBase.GameMode == QBGameMode.Edit;

    /// <summary>The mode's screens wait, because this button can be hidden in the meantime, for example when the player dies.</summary>
    public void Execute() => (FindAbove<ILeaveEditPlayModeHandler>() as Component)?.StartRoutine(LeaveSoon());

    protected override void OnCreate()
    {
        if (!IsAvailable)
            Object.SetActive(false);
    }

    IEnumerator LeaveSoon()
    {
        yield return null;
        yield return null;
        Leave();
    }

    void Leave() => FindAbove<ILeaveEditPlayModeHandler>()?.LeaveEditPlayMode();
}
