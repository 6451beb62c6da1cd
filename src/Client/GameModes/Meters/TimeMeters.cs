using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Shows the time left in the round. A notification repeats it when little is left.</summary>
public sealed class GameMeterRoundTime : GameMeterBase
{
    readonly HashSet<int> timeNotifications = [];
    QBRoundCube? roundCube;
    int shownSeconds = -1;

    public required Text RoundTime { get; set; }

    protected internal override bool TellsOfRound => true;

    protected override bool IsWanted => roundCube is not null;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        roundCube = QBGameControllerBase.WOCMOrNull?.GetSingletonWorldObject<QBRoundCube>();

    protected override void UpdateValue()
    {
        bool isOver = QBGameControllerBase.Game.IsRoundOver;
        int left = isOver ? 0 : roundCube!.GetTimeLeft(), seconds = (left + 999) / 1000;
        if (seconds == shownSeconds)
            return;
        // Another round has begun.
        if (seconds > shownSeconds)
            timeNotifications.UnionWith(WinningConditionNotificationManager.HurryUpAt.Where(
                at => at * 1000 < roundCube!.DurationInMilliseconds));
        shownSeconds = seconds;
        RoundTime.Write(QBRoundCube.WriteTime(stackalloc char[WinningConditionControl.MaxTime], seconds * 1000));
        int last = WinningConditionNotificationManager.HurryUpAt[0];
        // Players who return from a menu late still see the last seconds. While a menu hides the meter, it is only updated when the round
        // ends, and there is nothing left to count down.
        if (!isOver && IsActiveAndEnabled && timeNotifications.Remove(Math.Max(seconds, last)))
            WinningConditionNotificationManager.HurryUp(left);
        bool isUrgent = !isOver && seconds <= last;
        RoundTime.Color = isUrgent ? Look.Accent : Look.Text;
        if (isUrgent)
            ExecuteEffects();
    }
}

/// <summary>The time since the start of a time attack run.</summary>
public sealed class GameMeterRunTime : GameMeterBase
{
    bool isPlayedForIt;

    public required Text Time { get; set; }

    protected internal override bool TellsOfRound => true;

    protected override bool IsWanted => isPlayedForIt;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        isPlayedForIt = Array.Exists(played, static condition => condition is TimeAttackFlagReached);

    protected override void UpdateValue() =>
        Time.Write(WinningConditionControl.WriteRunTime(stackalloc char[WinningConditionControl.MaxTime], Math.Max(0,
            WinningConditionControl.GetRunTime(WinningConditionType.TimeAttackFlag))));
}

/// <summary>
/// The player's coins and the price of the flag that ends the round. If the flag is free, the time since the player started.
/// </summary>
public sealed class GameMeterFlag : GameMeterBase
{
    bool isPlayedForIt;
    QBTeam? team;
    int price, shown = -1;

    public required Text Text { get; set; }

    public required SceneObject Coin { get; set; }

    protected internal override bool TellsOfRound => true;

    protected override bool IsWanted => isPlayedForIt;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        (isPlayedForIt, team) = (Array.Exists(played, static condition => condition is FlagReached), null);

    protected override void UpdateValue()
    {
        if (team != QBGameControllerBase.LocalPlayer.Team)
        {
            team = QBGameControllerBase.LocalPlayer.Team;
            (price, shown) = (FlagPrice.Of(team.Value), -1);
            Coin.SetActive(price > 0);
        }
        int value = price > 0 ? QBGameControllerBase.Game.GameCoinManager.GameCoinAmount
            : Math.Max(0, WinningConditionControl.GetRunTime(WinningConditionType.Flag)) / 1000;
        if (value == shown)
            return;
        shown = value;
        Span<char> text = stackalloc char[WinningConditionControl.MaxTime];
        Text.Write(price > 0 ? text[..Digits.Write(text, Digits.Write(text, 0, value, "0/"), price, "0")]
            : QBRoundCube.WriteTime(text, value * 1000));
        Text.Color = price > 0 && value >= price ? Look.Accent : Look.Text;
    }
}
