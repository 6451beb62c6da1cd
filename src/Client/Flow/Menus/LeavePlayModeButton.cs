using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Ends a builder's playtest.</summary>
public sealed class LeavePlayModeButton : Component, IConditionalButton
{
    public bool IsAvailable => QBGameControllerBase.GameMode == QBGameMode.Edit;

    public void Execute()
    {
        if (!Object.IsActive)
        {
            Leave();
            return;
        }
        StopAllRoutines();
        StartRoutine(LeaveSoon());
    }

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
