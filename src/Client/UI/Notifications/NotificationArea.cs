namespace Pavuro.Client.UI;

/// <summary>A place on the screen for notices of some kinds. This one shows all at once, the newest first.</summary>
public class NotificationArea : Component
{
    // All places get these in the same way, from NoticePlace.

    public NotificationObjectPool ObjectPool { get; set; } = null!;

    /// <summary>Lays out what is shown, from its first child on.</summary>
    public SceneObject ContentHolder { get; set; } = null!;

    /// <summary>So many are to be seen together at most: the oldest gives way.</summary>
    public int MostShown { get; set; } = 5;

    public bool IsShowing => ObjectPool.ActiveInstances.Count > 0;

    public bool CanInstantiateNotificationType(NotificationType type) => ObjectPool.CanInstantiateNotificationType(type);

    public virtual void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        while (ObjectPool.ActiveInstances.Count >= MostShown)
            ObjectPool.Return(ObjectPool.ActiveInstances[0]);
        Show(type, data);
    }

    protected void Show(NotificationType type, ParameterTable data)
    {
        if (ObjectPool.GetPanel(type).OrNone() is not { } panel)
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
            // What others sent isn't ours to vouch for.
            Log.Warning($"A notice of type {type} tells nothing: {exception.Message}");
            ObjectPool.Return(panel);
        }
    }
}

/// <summary>
/// Shows one notice after the other. Those that wait don't grow old. One that can't wait takes the place of what is shown, which comes
/// again if there was no time to read it.
/// </summary>
public sealed class NotificationAreaQueue : NotificationArea
{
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
            waiting.Add((type, data));
    }

    protected override void OnCreate() => ObjectPool.OnActiveInstancesChanged += ShowNext;

    protected override void OnDestroy() => ObjectPool.OnActiveInstancesChanged -= ShowNext;

    protected override void OnDisable() => hiddenAt = Time.FrameStart;

    /// <summary>While a window hid all this, nobody could read it.</summary>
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

    /// <summary>Only the very same text counts as a repetition, not one that happens to be equal.</summary>
    static bool SaysTheSame(ParameterTable one, ParameterTable other) =>
        other[NotificationKey.Text] is { } text && ReferenceEquals(one[NotificationKey.Text], text);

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

/// <summary>The newest notice takes the place of the one before.</summary>
public sealed class NotificationAreaSingleInstance : NotificationArea
{
    public override void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        ObjectPool.ReturnAllExistingNotifications();
        Show(type, data);
    }
}

/// <summary>Shows one notice after the other, except for those that can't wait. What has waited too long is no news any more.</summary>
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
