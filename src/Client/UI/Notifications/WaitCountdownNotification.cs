using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Counts the last seconds before the next round, and goes with "GO!".</summary>
public sealed class WaitCountdownNotification : Notification
{
    /// <summary>Seconds into the fade at which the numbers are to be seen.</summary>
    const float HoldAt = 2;

    /// <summary>So many seconds are counted.</summary>
    const int Ticks = 3;

    public required Text CountdownText { get; set; }

    public required NotificationFade CountDownFader { get; set; }

    public required AudioSource Ticking { get; set; }

    public required AudioClip StartSound { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    protected override bool IsHeld => CountDownFader.IsPaused;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        CountDownFader.Activate();
        CountDownFader.PauseAt(HoldAt);
        Show();
    }

    protected override void OnCreate() => CountDownFader.OnFinished += Close;

    protected override void Update()
    {
        Show();
        base.Update();
    }

    void Show()
    {
        var round = QBGameControllerBase.Game.NetworkGameStateListener;
        // The next round may have begun before the last second was over.
        int left = round.CurrentGameState == QBGameStateType.RoundEnded ? round.TimeLeftMS : 0;
        string text = left < 1 ? "GO!" : left < Ticks * 1000 ? $"{left / 1000 + 1}" : "";
        // Whom a window has kept from it hears no late signal.
        if (text != CountdownText.Value && text != "" && SecondsShown < 1)
            Ticking.PlayOnce(left < 1 ? StartSound : Ticking.Clip);
        CountdownText.Value = text;
        if (left < 1)
            CountDownFader.Unpause();
    }
}
