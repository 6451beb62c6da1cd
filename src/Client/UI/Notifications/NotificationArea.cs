namespace Pavuro.Client.UI;

/// <summary>
/// A part of the screen for certain kinds of notifications. This one shows all of them at the same time, the newest first.
/// </summary>
public class NotificationArea : Component
{
    // NotificationSlot sets these in all areas.

    public NotificationObjectPool ObjectPool { get; set; } = null!;

    /// <summary>The parent of the visible notifications, which lays them out.</summary>
    public SceneObject ContentHolder { get; set; } = null!;

    /// <summary>The maximum number of visible notifications. The oldest is removed to make room.</summary>
    public int MaxShown { get; set; } = 5;

    public bool IsShowing => ObjectPool.ActiveInstances.Count > 0;

    public bool CanInstantiateNotificationType(NotificationType type) => ObjectPool.CanInstantiateNotificationType(type);

    public virtual void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        while (ObjectPool.ActiveInstances.Count >= MaxShown)
            ObjectPool.Return(ObjectPool.ActiveInstances[0]);
        Show(type, data);
    }

    /// <summary>Closes the visible notification with this text.</summary>
    internal void Withdraw(string text)
    {
        foreach (var panel in ObjectPool.ActiveInstances)
            if (panel is ModalNotification shown && shown.Text.Value == text)
                shown.Close();
    }

    /// <summary>Closes the visible notifications of this type.</summary>
    internal virtual void Withdraw(NotificationType type)
    {
        foreach (var panel in ObjectPool.ActiveInstances)
            if (panel.Type == type)
                panel.Close();
    }

    protected void Show(NotificationType type, ParameterTable data)
    {
        if (ObjectPool.GetPanel(type).OrNull() is not { } panel)
        {
            Log.Warning("Notification is null");
            return;
        }
        panel.Object.SetParent(ContentHolder, keepWorldPose: false, siblingIndex: 0);
        try
        {
            panel.Initialize(data);
        }
        catch (ParameterException exception)
        {
            // The data can come from other players, so it may be invalid.
            Log.Warning($"Couldn't show a notification of type {type}: {exception.Message}");
            ObjectPool.Return(panel);
        }
    }
}

/// <summary>
/// Shows one notification after another, news about others last. Waiting notifications don't expire. An urgent one replaces the current
/// one, which is shown again later if there was no time to read it.
/// </summary>
public sealed class NotificationAreaQueue : NotificationArea
{
    /// <summary>How much news about others can wait. If a large group joins or leaves, only the latest names are shown.</summary>
    const int MaxAboutOthers = 5;

    readonly List<(NotificationType Type, ParameterTable Data)> waiting = [];
    (NotificationType Type, ParameterTable Data) latest;
    double hiddenAt;
    bool replaces;

    public override void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        bool isUrgent = data.GetOr(NotificationKey.ShowNow, false);
        if (isUrgent && ObjectPool.ActiveInstances is [var shown, ..])
        {
            if (shown.SecondsShown < shown.SecondsNeeded / 2 && !latest.Data.GetOr(NotificationKey.ShowNow, false))
                waiting.Insert(0, latest);
            replaces = true;
            ObjectPool.ReturnAllExistingNotifications();
            replaces = false;
        }
        if (ObjectPool.ActiveInstances.Count == 0)
            ShowLatest(type, data);
        else if (!waiting.Exists(other => other.Type == type && SaysTheSame(other.Data, data)))
            Enqueue(type, data);
    }

    /// <summary>Also removes those that are waiting.</summary>
    internal override void Withdraw(NotificationType type)
    {
        waiting.RemoveAll(other => other.Type == type);
        base.Withdraw(type);
    }

    protected override void OnCreate() => ObjectPool.OnActiveInstancesChanged += ShowNext;

    protected override void OnDestroy() => ObjectPool.OnActiveInstancesChanged -= ShowNext;

    protected override void OnDisable() => hiddenAt = Time.FrameStart;

    /// <summary>Doesn't count the time during which a window hid the notifications.</summary>
    protected override void OnEnable()
    {
        foreach (var panel in ObjectPool.ActiveInstances)
            panel.ForgetTimeSince(hiddenAt);
    }

    protected override void Update()
    {
        if (waiting.Count > 0 && ObjectPool.ActiveInstances is [var shown, ..] && shown.SecondsShown >= shown.SecondsNeeded)
            shown.Leave();
    }

    /// <summary>Only the same string instance counts as a repetition, not another one with equal text.</summary>
    static bool SaysTheSame(ParameterTable one, ParameterTable other) =>
        other[NotificationKey.Text] is { } text && ReferenceEquals(one[NotificationKey.Text], text);

    void Enqueue(NotificationType type, ParameterTable data)
    {
        if (!ObjectPool.IsAboutOthers(type))
        {
            waiting.Insert(waiting.FindLastIndex(other => !ObjectPool.IsAboutOthers(other.Type)) + 1, (type, data));
            return;
        }
        // There can be one more, which an urgent notification has interrupted.
        while (waiting.Count(other => ObjectPool.IsAboutOthers(other.Type)) >= MaxAboutOthers)
            waiting.RemoveAt(waiting.FindIndex(other => ObjectPool.IsAboutOthers(other.Type)));
        waiting.Add((type, data));
    }

    void ShowNext()
    {
        if (replaces || waiting.Count == 0 || ObjectPool.ActiveInstances.Count > 0)
            return;
        var (type, data) = waiting[0];
        waiting.RemoveAt(0);
        ShowLatest(type, data);
    }

    void ShowLatest(NotificationType type, ParameterTable data)
    {
        latest = (type, data);
        Show(type, data);
    }
}

/// <summary>Shows only the newest notification.</summary>
public sealed class NotificationAreaSingleInstance : NotificationArea
{
    public override void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        ObjectPool.ReturnAllExistingNotifications();
        Show(type, data);
    }
}

/// <summary>Shows one notification after another, except for urgent ones. Notifications that have waited too long are dropped.</summary>
public sealed class NotificationAreaSingleInstanceQueue : NotificationArea
{
    /// <summary>In seconds.</summary>
    const float DecayTime = 10;

    readonly Queue<(NotificationType Type, ParameterTable Data, double Since)> waiting = [];
    bool replaces;

    public override void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        if (!data.GetOr(NotificationKey.ShowNow, false) && ObjectPool.ActiveInstances.Count > 0)
        {
            waiting.Enqueue((type, data, Time.NowExact));
            return;
        }
        replaces = true;
        ObjectPool.ReturnAllExistingNotifications();
        replaces = false;
        Show(type, data);
    }

    protected override void OnCreate() => ObjectPool.OnActiveInstancesChanged += ShowNext;

    protected override void OnDestroy() => ObjectPool.OnActiveInstancesChanged -= ShowNext;

    void ShowNext()
    {
        if (replaces || ObjectPool.ActiveInstances.Count > 0)
            return;
        while (waiting.TryDequeue(out var next))
        {
            if (Time.NowExact - next.Since > DecayTime)
                continue;
            Show(next.Type, next.Data);
            return;
        }
    }
}
