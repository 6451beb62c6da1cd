namespace Pavuro.Client.UI;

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
