namespace Pavuro.Client.GameModes;

/// <summary>Counts down to a run against time.</summary>
public sealed class TimeAttackFlagCountDownNotification : FadedNotification
{
    float start;

    /// <summary>The template names it.</summary>
    public Text? CountdownText { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        start = Time.Now + FlagDebriefingControl.CountDown;
        Show();
    }

    protected override void Update()
    {
        Show();
        base.Update();
    }

    void Show() => CountdownText!.Value = Time.Now < start ? $"{MathF.Ceiling(start - Time.Now)}" : "GO!";
}
