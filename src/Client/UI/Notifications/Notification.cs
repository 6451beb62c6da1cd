using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// A notification that disappears automatically. Each kind is a class with a panel as its template. Panels are reused, so
/// <see cref="Initialize"/> must set everything that they show. Their time also passes while a window hides them.
/// </summary>
public abstract class Notification : Component
{
    double shownAt;
    bool isClosed;

    /// <summary>The event that it reports. Set by the template.</summary>
    public NotificationType Type { get; set; }

    internal NotificationObjectPool? Pool { get; set; }

    /// <summary>In seconds. Any whole number is allowed, not only the named values.</summary>
    public abstract NotificationLifetime Lifetime { get; }

    /// <summary>The number of seconds after which it makes room for waiting notifications.</summary>
    public virtual float SecondsNeeded => (float)Lifetime;

    /// <summary>Whether it only tells what other players do. In a queue, it lets everything else go first.</summary>
    public virtual bool IsAboutOthers => false;

    public float SecondsShown => (float)(Time.FrameStart - shownAt);

    /// <summary>The elapsed fraction of its time, from 0 to 1.</summary>
    public float Progress => SecondsShown / (float)Lifetime;

    /// <summary>Whether its time is paused.</summary>
    protected virtual bool IsHeld => false;

    /// <summary>Shows the given values. Throws if a value is missing or has the wrong type; the notification isn't shown then.</summary>
    public virtual void Initialize(ParameterTable data)
    {
        isClosed = false;
        StayOn();
    }

    /// <summary>Closes it in the next frame.</summary>
    public void Close() => isClosed = true;

    /// <summary>Starts to fade it out now.</summary>
    internal void Leave() => shownAt = Math.Min(shownAt, Time.FrameStart - (float)Lifetime + NotificationMotion.GoingSeconds);

    /// <summary>Ignores the time since the given moment. If it was shown after that, its time restarts.</summary>
    internal void ForgetTimeSince(double moment) => shownAt = Math.Min(Time.FrameStart, shownAt + Time.FrameStart - moment);

    /// <summary>Restarts its time.</summary>
    protected void StayOn() => shownAt = Time.FrameStart;

    /// <summary>Called when its time is over, but not if it was replaced by another notification.</summary>
    protected virtual void OnReturn()
    {
    }

    protected override void Update()
    {
        if (IsHeld)
            StayOn();
        if (!isClosed && SecondsShown < (float)Lifetime)
            return;
        Pool.OrNull()?.Return(this);
        OnReturn();
    }

    /// <summary>
    /// Finds the player with the actor number in the given value. Throws if they have left, because their name isn't known anymore.
    /// </summary>
    protected static QBPlayer FindPlayer(ParameterTable data, byte key)
    {
        int actor = data.Get<int>(key);
        return QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(actor, out var player)
            ? player
            : throw new ParameterException($"Player {actor} isn't here");
    }
}

/// <summary>A notification whose duration is set by the caller.</summary>
public abstract class TimedNotification : Notification
{
    NotificationLifetime lifetime = NotificationLifetime.Low;

    public sealed override NotificationLifetime Lifetime => lifetime;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        lifetime = data.Get<NotificationLifetime>(NotificationKey.Lifetime);
    }
}

/// <summary>The duration of a notification in seconds.</summary>
public enum NotificationLifetime
{
    Low = 2,
    High = 8,
    SuperHigh = 14,
}
