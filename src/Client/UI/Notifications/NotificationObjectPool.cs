namespace Pavuro.Client.UI;

/// <summary>The pooled panels of an area. If there aren't enough, more are created and kept.</summary>
public sealed class NotificationObjectPool : Component
{
    readonly List<Notification> idle = [], active = [];

    /// <summary>Called when a panel has been taken or returned.</summary>
    public event Action? OnActiveInstancesChanged;

    /// <summary>The templates of the panels. Set by the scene.</summary>
    public List<NotificationObjectPoolElement> Elements { get; set; } = [];

    /// <summary>The visible notifications, the oldest first.</summary>
    public IReadOnlyList<Notification> ActiveInstances => active;

    public bool CanInstantiateNotificationType(NotificationType type) => Find(idle, type) != null || Find(active, type) != null;

    /// <inheritdoc cref="Notification.IsAboutOthers"/>
    internal bool IsAboutOthers(NotificationType type) =>
        Elements.Exists(element => element.Type == type && element.Template.Get<Notification>()!.IsAboutOthers);

    /// <summary>Returns an active panel of the given type, or null if there is no template for it.</summary>
    public Notification? GetPanel(NotificationType type)
    {
        if (Find(idle, type).OrNull() is not { } panel)
            return CreateTempPanel(type);
        idle.Remove(panel);
        HandOut(panel);
        return panel;
    }

    public void Return(Notification panel)
    {
        panel.Object.SetActive(false);
        panel.Object.SetParent(Object);
        active.Remove(panel);
        // The next notification must not get the panel that is being returned.
        OnActiveInstancesChanged?.Invoke();
        idle.Add(panel);
    }

    /// <summary>Returns the newest panel first.</summary>
    public void ReturnAllExistingNotifications()
    {
        while (active.Count > 0)
            Return(active[^1]);
    }

    protected override void OnCreate()
    {
        foreach (var element in Elements)
            for (int i = 0; i < element.Instances; i++)
                idle.Add(Make(element));
    }

    static Notification? Find(List<Notification> panels, NotificationType type)
    {
        foreach (var panel in panels)
            if (panel.Type == type)
                return panel;
        return null;
    }

    Notification? CreateTempPanel(NotificationType type)
    {
        if (Elements.Find(element => element.Type == type) is not { } element)
            return null;
        var panel = Make(element);
        HandOut(panel);
        return panel;
    }

    void HandOut(Notification panel)
    {
        panel.Object.SetActive(true);
        active.Add(panel);
        OnActiveInstancesChanged?.Invoke();
    }

    Notification Make(NotificationObjectPoolElement element)
    {
        var copy = element.Template.Copy(Object);
        var panel = copy.Get<Notification>()!;
        panel.Pool = this;
        copy.SetActive(false);
        return panel;
    }
}

/// <summary>The template of a panel, and the number of copies that are created in advance.</summary>
public sealed record NotificationObjectPoolElement(SceneObject Template, int Instances = 1)
{
    internal NotificationType Type => Template.Get<Notification>()!.Type;
}
