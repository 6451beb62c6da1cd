/*
 * Two notices, one for the time left and one for the player's team. The first derives its end from
 * the server's clock and refreshes text and sound each frame. Within the countdown it pauses its
 * fader, and Show lets the fade continue two seconds after the end, whereupon the fader closes it.
 * The end of the round closes it at once.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows that little time is left. The last ten seconds are counted down with a ticking sound.</summary>
public sealed class HurryUpNotification : Notification
{
    const int Countdown = 10_000;

    /// <summary>Seconds for which it stays visible after the end.</summary>
    const int Afterwards = 2;

    int endsAt, previousSecondCount;

    public required Text TimeText { get; set; }

    public required NotificationFade Fader { get; set; }

    public required AudioSource CountdownSound { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    protected override bool IsHeld => Fader.IsPaused;

    /// <summary>
    /// The clock may overflow. The unchecked difference stays correct across the wrap as long as
    /// both times are less than about 24 days apart.
    /// </summary>
    int Left => unchecked(endsAt - QBNetworkGame.ServerTimeInMilliSeconds);

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        endsAt = unchecked(data.Get<int>(NotificationKey.TimeStamp) + data.Get<int>(NotificationKey.Amount));
        // Set before the first Show, so that opening the notice doesn't tick by itself.
        previousSecondCount = Left / 1000;
        Fader.Activate();
        // Stays visible until the countdown is over.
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
        if (QBGameControllerBase.GameOrNull is { } game)
            game.OnWinningConditionFulfilled -= OnRoundEnd;
    }

    protected override void Update()
    {
        Show();
        base.Update();
    }

    void Show()
    {
        // Rounds up, so 9001 ms reads 10 and 9000 ms reads 9.
        int left = Left, seconds = (Math.Max(0, left) + 999) / 1000;
        // Same format as the meter.
        TimeText.Value = left <= Countdown ? $"{seconds}" : QBRoundCube.MakeTimeIntoText(seconds * 1000);
        // Compares seconds rounded down, which change 1 ms after the text does: 9000 to 8999 ms
        // ticks just as 9 has appeared. Nothing ticks at 0.
        if (left <= Countdown && left / 1000 != previousSecondCount && left > 0)
            CountdownSound.Play();
        previousSecondCount = left / 1000;
        if (left < -Afterwards * 1000)
            Fader.Unpause();
    }

    void OnRoundEnd(RoundResult? result) => Close();
}

/// <summary>Shows the player's team.</summary>
public sealed class TeamAnnouncement : FadedNotification
{
    public required Text TeamName { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        // Read once, so a later change of team doesn't alter an open announcement.
        var team = QBGameControllerBase.LocalPlayer.Team;
        (TeamName.Value, TeamName.Color) =
            (QBGameControllerBase.Game.TeamManager.GetTeamName(team), Styles.GetTeamColor(team, dark: false));
    }
}
