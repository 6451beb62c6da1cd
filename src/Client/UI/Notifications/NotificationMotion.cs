namespace Pavuro.Client.UI;

/// <summary>Lets a notice come and go softly within its time.</summary>
public sealed class NotificationMotion : Component
{
    internal const float GoingSeconds = 0.3f;

    const float ComingSeconds = 0.15f;

    Notification? notification;
    CanvasGroup? group;

    protected override void OnEnable()
    {
        notification = notification.OrNone() ?? Get<Notification>();
        group = group.OrNone() ?? Object.GetOrAdd<CanvasGroup>();
        group.Alpha = 0;
    }

    // After the notice has counted.
    protected override void LateUpdate() =>
        group!.Alpha = Math.Clamp(MathF.Min(notification!.SecondsShown / ComingSeconds,
            ((float)notification.Lifetime - notification.SecondsShown) / GoingSeconds), 0, 1);
}

/// <summary>Lets a notice slide away towards the end of its time.</summary>
public sealed class NotificationSlideOut : Component
{
    Notification? notification;

    /// <summary>Units a second.</summary>
    public Vector2 SlideVelocity { get; set; } = new(-400, 0);

    /// <summary>The part of its time after which it starts.</summary>
    public float SlideOutStartTime { get; set; } = 0.75f;

    protected override void Update()
    {
        notification = notification.OrNone() ?? Get<Notification>();
        if (notification!.Progress > SlideOutStartTime)
            Rect.AnchoredPosition += SlideVelocity * Time.Delta;
    }
}
