using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>How the player stands in one kind of game, and how much time is left of it.</summary>
public abstract class WinningConditionBase : Component
{
    SceneObject? roundTimer;

    /// <summary>With a <see cref="RoundTimer"/>, for worlds whose rounds end by themselves. The template names it.</summary>
    public SceneObject? RoundTimerTemplate { get; set; }

    public abstract GameStatCounterType StatType { get; }

    /// <summary>There is something here that the player's own team can win by.</summary>
    public bool WinningConditionAbleToBeFulfilled => CanWinningConditionBeFullfilledForTeam(QBGameControllerBase.LocalPlayer.Team);

    public virtual bool CanWinningConditionBeFullfilledForTeam(QBTeam team) => true;

    /// <summary>The timer comes to stand right behind this.</summary>
    public virtual void InitializeGameUI()
    {
        Clear();
        if (RoundTimerTemplate == null || QBGameControllerBase.WOCMOrNone?.GetSingletonWorldObjectRef<QBRoundCube>() is not { } roundCube)
            return;
        roundTimer = RoundTimerTemplate.Copy(Object.Parent);
        roundTimer.SiblingIndex = Object.SiblingIndex + 1;
        roundTimer.Get<RoundTimer>()!.Initialize(roundCube);
    }

    public abstract void UpdateValue(int newValue);

    public virtual void RoundEndReset() => roundTimer.OrNone()?.Get<RoundTimer>()!.ResetOnRoundEnd();

    public void Clear()
    {
        roundTimer.OrNone()?.Destroy();
        roundTimer = null;
    }
}

/// <summary>In games without a standing of their own. It only brings the time.</summary>
public sealed class NoWinningCondition : WinningConditionBase
{
    public override GameStatCounterType StatType => GameStatCounterType.None;

    public override void UpdateValue(int newValue)
    {
    }
}

/// <summary>The player's own time to the flag.</summary>
public sealed class FlagWinningCondition : WinningConditionBase
{
    /// <summary>Looking for flags takes a while.</summary>
    const int FramesBetweenLooks = 10;

    /// <summary>To be seen while the player's team has a flag to run to.</summary>
    public required SceneObject Graphics { get; set; }

    public required Text Score { get; set; }

    public override GameStatCounterType StatType => GameStatCounterType.Flag;

    public override bool CanWinningConditionBeFullfilledForTeam(QBTeam team) =>
        QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.Flag).Exists(flag => FlagPrice.IsFor(team, flag));

    public override void InitializeGameUI()
    {
        UpdateFlagGraphics();
        UpdateValue(0);
        base.InitializeGameUI();
    }

    /// <summary>A team's time is none of the player's: his own stays.</summary>
    public override void UpdateValue(int newValue) => Show(QBGameControllerBase.LocalPlayer.GetGameStat(StatType));

    public override void RoundEndReset()
    {
        Show(0);
        base.RoundEndReset();
    }

    protected override void Update()
    {
        if (Time.Frame % FramesBetweenLooks == 0)
            UpdateFlagGraphics();
    }

    void UpdateFlagGraphics() => Graphics.SetActive(WinningConditionAbleToBeFulfilled);

    void Show(int time) => Score.Value = WinningConditionControl.MakeIntoScoreText(time, StatType);
}
