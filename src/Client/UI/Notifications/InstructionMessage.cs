namespace Pavuro.Client.UI;

/// <summary>Shows an instruction to the player.</summary>
public sealed class InstructionMessage : TimedNotification
{
    public required CanvasGroup CanvasGroup { get; set; }

    /// <summary>The opacity by the elapsed fraction of its time.</summary>
    public Curve FadeCurve { get; set; } = Curve.Linear((0, 0), (0.05f, 1), (0.9f, 1), (1, 0));

    public required Text Text { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Text.Value = data.Get<string>(NotificationKey.Text);
    }

    protected override void OnEnable() => CanvasGroup.Alpha = FadeCurve.Evaluate(FadeCurve.FirstTime);

    protected override void Update()
    {
        base.Update();
        CanvasGroup.Alpha = FadeCurve.Evaluate(Progress);
    }
}
