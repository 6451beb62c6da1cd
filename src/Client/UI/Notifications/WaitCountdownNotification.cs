using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Counts down the last seconds before the next round, and ends with "GO!".</summary>
public sealed class WaitCountdownNotification : Notification
{
    /// <summary>The time in the fade, in seconds, at which the numbers are visible.</summary>
    const float HoldAt = 2;

    /// <summary>The number of seconds that are counted down.</summary>
    const int CountedSeconds = 3;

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
        var game = QBGameControllerBase.Game;
        // The next round may have started before the last second was over.
        int left = game.IsRoundOver ? game.NetworkGameStateListener.TimeLeftMS : 0;
        string text = left < 1 ? "GO!" : left < CountedSeconds * 1000 ? $"{left / 1000 + 1}" : "";
        // If a window hid the countdown, there is no late sound.
        if (text != CountdownText.Value && text != "" && SecondsShown < 1)
            Ticking.PlayOnce(left < 1 ? StartSound : Ticking.Clip);
        CountdownText.Value = text;
        if (left < 1)
            CountDownFader.Unpause();
    }
}
