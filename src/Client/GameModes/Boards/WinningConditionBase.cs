using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Shows the player's progress in one type of game, and the remaining time.</summary>
public abstract class WinningConditionBase : Component
{
    SceneObject? roundTimer;

    /// <summary>For worlds with a time limit. Has a <see cref="RoundTimer"/> component. Set by the template.</summary>
    public SceneObject? RoundTimerTemplate { get; set; }

    public abstract GameStatCounterType StatType { get; }

    /// <summary>Whether the player's team can win this way.</summary>
    public bool WinningConditionAbleToBeFulfilled => CanWinningConditionBeFullfilledForTeam(QBGameControllerBase.LocalPlayer.Team);

    public virtual bool CanWinningConditionBeFullfilledForTeam(QBTeam team) => true;

    /// <summary>Places the timer directly after this object.</summary>
    public virtual void InitializeGameUI()
    {
        Clear();
        if (RoundTimerTemplate == null || QBGameControllerBase.WOCMOrNull?.GetSingletonWorldObjectRef<QBRoundCube>() is not { } roundCube)
            return;
        roundTimer = RoundTimerTemplate.Copy(Object.Parent);
        roundTimer.SiblingIndex = Object.SiblingIndex + 1;
        roundTimer.Get<RoundTimer>()!.Initialize(roundCube);
    }

    public abstract void UpdateValue(int newValue);

    public virtual void RoundEndReset() => roundTimer.OrNull()?.Get<RoundTimer>()!.ResetOnRoundEnd();

    public void Clear()
    {
        roundTimer.OrNull()?.Destroy();
        roundTimer = null;
    }
}

/// <summary>For games without a score. Only shows the remaining time.</summary>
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
    /// <summary>Searching for flags takes a while, so it isn't done every frame.</summary>
    const int FramesBetweenLooks = 10;

    /// <summary>Shown while there is a flag for the player's team.</summary>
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

    /// <summary>Ignores the new value, which may be the team's time, and shows the player's own.</summary>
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
