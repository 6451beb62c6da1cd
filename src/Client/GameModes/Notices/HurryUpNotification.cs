using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Little is left of the round. The last ten seconds are counted, and each ticks.</summary>
public sealed class HurryUpNotification : Notification
{
    const int Countdown = 10_000;

    /// <summary>Seconds for which the end is shown.</summary>
    const int Afterwards = 2;

    int endsAt, previousSecondCount;

    public required Text TimeText { get; set; }

    public required NotificationFade Fader { get; set; }

    public required AudioSource CountdownSound { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    protected override bool IsHeld => Fader.IsPaused;

    int Left => unchecked(endsAt - QBNetworkGame.ServerTimeInMilliSeconds);

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        endsAt = unchecked(data.Get<int>(NotificationKey.TimeStamp) + data.Get<int>(NotificationKey.Amount));
        previousSecondCount = Left / 1000;
        Fader.Activate();
        // Held until there is nothing more to count.
        if (Left <= Countdown)
            Fader.PauseAt(1);
        Show();
    }

    protected override void OnCreate()
    {
        Fader.OnFinished += Close;
        QBGameControllerBase.Game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.GameOrNone is { } game)
            game.OnWinningConditionFulfilled -= OnRoundEnd;
    }

    protected override void Update()
    {
        Show();
        base.Update();
    }

    void Show()
    {
        int left = Left, seconds = (Math.Max(0, left) + 999) / 1000;
        // As the meter above.
        TimeText.Value = left <= Countdown ? $"{seconds}" : QBRoundCube.MakeTimeIntoText(seconds * 1000);
        if (left <= Countdown && left / 1000 != previousSecondCount && left > 0)
            CountdownSound.Play();
        previousSecondCount = left / 1000;
        if (left < -Afterwards * 1000)
            Fader.Unpause();
    }

    void OnRoundEnd(RoundResult? result) => Close();
}

/// <summary>Tells the player for whom he plays.</summary>
public sealed class TeamAnnouncement : FadedNotification
{
    public required Text TeamName { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        var team = QBGameControllerBase.LocalPlayer.Team;
        (TeamName.Value, TeamName.Color) =
            (QBGameControllerBase.Game.TeamManager.GetTeamName(team), Styles.GetTeamColor(team, dark: false));
    }
}
