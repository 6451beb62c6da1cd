using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// A notice that goes by itself. Each kind is a class with a panel as its template; a panel is used again and again, so
/// <see cref="Initialize"/> sets all that it shows. Its time passes even while a window hides it.
/// </summary>
public abstract class Notification : Component
{
    double shownAt;
    bool isClosed;

    /// <summary>What it tells of. The template says so.</summary>
    public NotificationType Type { get; set; }

    internal NotificationObjectPool? Pool { get; set; }

    /// <summary>In whole seconds, not only those that have a name.</summary>
    public abstract NotificationLifetime Lifetime { get; }

    /// <summary>When others wait for its place, it leaves after so many seconds.</summary>
    public virtual float SecondsNeeded => (float)Lifetime;

    public float SecondsShown => (float)(Time.FrameStart - shownAt);

    /// <summary>How much of its time has passed, 1 being all.</summary>
    public float Progress => SecondsShown / (float)Lifetime;

    /// <summary>Its time doesn't pass yet.</summary>
    protected virtual bool IsHeld => false;

    /// <summary>Shows the news. Values that are missing or of another type throw: then nothing is shown.</summary>
    public virtual void Initialize(ParameterTable data)
    {
        isClosed = false;
        StayOn();
    }

    /// <summary>It goes in the next frame.</summary>
    public void Close() => isClosed = true;

    /// <summary>It begins to go now.</summary>
    internal void Leave() => shownAt = Math.Min(shownAt, Time.FrameStart - (float)Lifetime + NotificationMotion.GoingSeconds);

    /// <summary>It goes on as if it were that moment, or just coming if it came later.</summary>
    internal void ForgetTimeSince(double moment) => shownAt = Math.Min(Time.FrameStart, shownAt + Time.FrameStart - moment);

    /// <summary>Its time begins anew.</summary>
    protected void StayOn() => shownAt = Time.FrameStart;

    /// <summary>Its time is over. Not told when it gives way to another.</summary>
    protected virtual void OnReturn()
    {
    }

    protected override void Update()
    {
        if (IsHeld)
            StayOn();
        if (!isClosed && SecondsShown < (float)Lifetime)
            return;
        Pool.OrNone()?.Return(this);
        OnReturn();
    }

    /// <summary>Whom a value names. Somebody who had left before can't be told of.</summary>
    protected static QBPlayer FindPlayer(ParameterTable data, byte key)
    {
        int actor = data.Get<int>(key);
        return QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(actor, out var player)
            ? player
            : throw new ParameterException($"Player {actor} isn't here");
    }
}

/// <summary>One that stays for as long as whoever posts it says.</summary>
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

/// <summary>How long a notice stays, in seconds.</summary>
public enum NotificationLifetime
{
    Low = 2,
    High = 8,
    SuperHigh = 14,
}
