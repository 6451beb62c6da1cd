using Pavuro.Client.GameModes;
using Pavuro.Client.Npcs;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Spare;

/// <summary>Is told what a world is played for.</summary>
public interface IBriefing
{
    void AddBriefing(WinningConditionType type, int limit);

    /// <summary>The best wins, however much he has.</summary>
    void AddBriefing(WinningConditionType type);
}

public static class Briefings
{
    /// <summary>Nothing is told of the end of the time, nor of creatures where there are none to beat.</summary>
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
