namespace Pavuro.Client.UI;

/// <summary>Fades a notification in and out within its time.</summary>
public sealed class NotificationMotion : Component
{
    internal const float GoingSeconds = 0.3f;

    const float FadeInSeconds = 0.15f;

    Notification? notification;
    CanvasGroup? group;

    protected override void OnEnable()
    {
        notification = notification.OrNull() ?? Get<Notification>();
        group = group.OrNull() ?? Object.GetOrAdd<CanvasGroup>();
        group.Alpha = 0;
    }

    // Runs after the notification has updated its time.
    protected override void LateUpdate() =>
        group!.Alpha = Math.Clamp(MathF.Min(notification!.SecondsShown / FadeInSeconds,
            ((float)notification.Lifetime - notification.SecondsShown) / GoingSeconds), 0, 1);
}

/// <summary>Slides a notification away toward the end of its time.</summary>
public sealed class NotificationSlideOut : Component
{
    Notification? notification;

    /// <summary>In units per second.</summary>
    public Vector2 SlideVelocity { get; set; } = new(-400, 0);

    /// <summary>The fraction of its time after which it starts to move.</summary>
    public float SlideOutStartTime { get; set; } = 0.75f;

    protected override void Update()
    {
        notification = notification.OrNull() ?? Get<Notification>();
        if (notification!.Progress > SlideOutStartTime)
            Rect.AnchoredPosition += SlideVelocity * Time.Delta;
    }
}
