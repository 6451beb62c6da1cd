namespace Pavuro.Client.GameModes;

/// <summary>Counts down to the start of a run.</summary>
public sealed class TimeAttackFlagCountDownNotification : FadedNotification
{
    /// <summary>In seconds.</summary>
    public const int Countdown = Lives.RunCountdown;

    int shown;

    public required Text CountdownText { get; set; }

    public required AudioSource Ticking { get; set; }

    public required AudioClip StartSound { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        shown = -1;
        Show();
    }

    protected override void Update()
    {
        base.Update();
        // The round may end before the run has begun.
        if (IsRoundOver)
            Close();
        else
            Show();
    }

    void Show()
    {
        int left = (int)MathF.Ceiling(Countdown - SecondsShown);
        if (left == shown || left < 0)
            return;
        shown = left;
        CountdownText.Value = left > 0 ? $"{left}" : "GO!";
        Ticking.PlayOnce(left > 0 ? Ticking.Clip : StartSound);
    }
}
