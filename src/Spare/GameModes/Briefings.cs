using Pavuro.Client.GameModes;
using Pavuro.Client.Npcs;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>Receives the goals of a world.</summary>
public interface IBriefing
{
    void AddBriefing(WinningConditionType type, int limit);

    /// <summary>For goals without a limit: the best player wins.</summary>
    void AddBriefing(WinningConditionType type);
}

public static class Briefings
{
    /// <summary>Skips the time limit, and NPCs if there are none to defeat.</summary>
    public static void GetBriefing(this WinningCondition condition, IBriefing view)
    {
        var type = WinningConditionControl.TypeOf(condition);
        switch (type)
        {
            case WinningConditionType.Flag or WinningConditionType.TimeAttackFlag:
                view.AddBriefing(type);
                break;
            case WinningConditionType.Oculus when !QBGameControllerBase.WOCM.WorldObjects.Values.Any(wo => wo is QBAdvancedGhost):
            case WinningConditionType.None:
                break;
            default:
                view.AddBriefing(type, condition.Limit);
                break;
        }
    }
}
