using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>The player's level, and how far it is to the next one.</summary>
public sealed class GameMeterXP : GameMeterBase
{
    int shownXP = -1;

    // The template names these.

    public Text? Level { get; set; }

    public ProgressBar? ProgressBar { get; set; }

    protected override bool IsWanted => Progress is not null;

    static XPProgressData? Progress => LevelingManager.IsInitialized ? QBGameControllerBase.LocalPlayer?.XPProgressData : null;

    protected override void UpdateValue()
    {
        var progress = Progress!;
        if (progress.XP == shownXP)
            return;
        if (shownXP >= 0)
            ExecuteEffects();
        shownXP = progress.XP;
        var limits = progress.XPLevelLimits;
        Level!.Value = $"{progress.Level}";
        ProgressBar!.Progress = (progress.XP - limits.PrevXP) / (float)(limits.NextXP - limits.PrevXP);
    }
}
