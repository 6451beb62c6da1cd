using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Counts down to the start of a run.</summary>
public sealed class TimeAttackFlagCountDownNotification : FadedNotification
{
    /// <summary>In seconds.</summary>
    public const int Countdown = Lives.RunCountdown;

    int startsAt, shown;

    public required Text CountdownText { get; set; }

    public required AudioSource Ticking { get; set; }

    public required AudioClip StartSound { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        // In ms of the server's clock, which also advances while the game stalls.
        startsAt = data.GetOr(NotificationKey.TimeStamp, unchecked(QBNetworkGame.ServerTimeInMilliSeconds + 1000 * Countdown));
        shown = -1;
        Show();
    }

    protected override void Update()
    {
        base.Update();
        // The round may end before the run has begun.
        if (QBGameControllerBase.Game.IsRoundOver)
            Close();
        else
            Show();
    }

    void Show()
    {
        int left = (Math.Max(0, unchecked(startsAt - QBNetworkGame.ServerTimeInMilliSeconds)) + 999) / 1000;
        if (left == shown)
            return;
        shown = left;
        CountdownText.Value = left > 0 ? $"{left}" : "GO!";
        Ticking.PlayOnce(left > 0 ? Ticking.Clip : StartSound);
    }
}
