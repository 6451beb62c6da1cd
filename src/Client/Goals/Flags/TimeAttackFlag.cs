using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>The finish of a time trial. Players can run as often as they like; their best time counts.</summary>
[Kind(WorldObjectType.TimeAttackFlag)]
public sealed class TimeAttackFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBFlagBase(data, worldObjects)
{
    /// <summary>Minimum seconds between two finishes.</summary>
    const float CaptureCooldown = 5;

    float lastCaptureTime = -CaptureCooldown;

    protected override bool Reach(int instigator)
    {
        var run = QBGameControllerBase.FlagDebriefingControl;
        if (run.IsInFlagDebriefing || Time.Now - lastCaptureTime < CaptureCooldown)
            return false;
        lastCaptureTime = Time.Now;
        int milliseconds = run.RunTime;
        QBGameControllerBase.OperationRequests.ReportReachedTimeAttackFlag(milliseconds, Id, instigator);
        run.StartFlagDebriefing(milliseconds);
        return true;
    }
}
