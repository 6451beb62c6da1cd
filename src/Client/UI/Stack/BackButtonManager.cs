namespace Pavuro.Client.UI;

/// <summary>Sends the back key to the frontmost screen only.</summary>
public static class BackButtonManager
{
    /// <summary>Whether a screen handles the key or has handled it in this frame, so that it must have no other effect.</summary>
    public static bool IsTaken => SessionState.Get<PerSession>().AnsweredAt == Time.Frame
        || Subscribers.Exists(static subscriber => subscriber.Handler.CanInvoke);

    static List<BackButtonSubscriber> Subscribers => SessionState.Get<PerSession>().Subscribers;

    /// <summary>Each handler is added only once.</summary>
    public static void Subscribe(BackButtonHandler handler, PavuroControls button, KeyState state, Action callback)
    {
        if (!ContainsHandler(handler))
            Subscribers.Add(new(handler, button, state, callback));
    }

    public static void Unsubscribe(BackButtonHandler handler) =>
        Subscribers.RemoveAll(subscriber => ReferenceEquals(subscriber.Handler, handler));

    public static bool ContainsHandler(BackButtonHandler handler) =>
        Subscribers.Exists(subscriber => ReferenceEquals(subscriber.Handler, handler));

    /// <summary>Call this once per frame while playing.</summary>
    public static void Update()
    {
        // The key that ends text input must not also close the window.
        ref bool isWriting = ref SessionState.Get<PerSession>().IsWriting;
        bool wasWriting = isWriting;
        isWriting = Interface.TakesEscape;
        if (wasWriting || Subscribers.Count == 0)
            return;
        var front = Subscribers[0];
        foreach (var subscriber in Subscribers)
            if (!IsBehind(subscriber.Handler.Object, front.Handler.Object))
                front = subscriber;
        if (!QBInputWrapper.GetBooleanControl(front.Button, front.State) && !front.Handler.IsOpenedAgain)
            return;
        if (front.Handler.CanInvoke)
            SessionState.Get<PerSession>().AnsweredAt = Time.Frame;
        front.Callback();
    }

    /// <summary>
    /// Hidden screens subscribe again when they reappear, which can be later than the screens in front of them, so their position in the
    /// scene is compared. Of two screens without a common ancestor, the later one is in front.
    /// </summary>
    static bool IsBehind(SceneObject screen, SceneObject other)
    {
        for (var place = screen; place.Parent is { } parent; place = parent)
            for (var neighbor = other; neighbor != null; neighbor = neighbor.Parent)
                if (ReferenceEquals(neighbor.Parent, parent) && !ReferenceEquals(neighbor, place))
                    return place.SiblingIndex < neighbor.SiblingIndex;
        return false;
    }

    sealed record BackButtonSubscriber(BackButtonHandler Handler, PavuroControls Button, KeyState State, Action Callback);

    sealed class PerSession
    {
        public readonly List<BackButtonSubscriber> Subscribers = [];
        public bool IsWriting;
        public int AnsweredAt = -1;
    }
}

/// <summary>Clicks a button of its screen when the back key is pressed, usually the one that closes it. Attached to the screen.</summary>
public sealed class BackButtonHandler : Component
{
    int openedAt;

    public required Button InvokedButton { get; set; }

    public PavuroControls PavuroControl { get; set; } = PavuroControls.Escape;

    public KeyState OnKeyState { get; set; } = KeyState.Down;

    /// <summary>The key that opens the screen, if there is one. Pressing it again has the same effect as the back key.</summary>
    public PavuroControls? OpeningControl { get; set; }

    internal bool IsOpenedAgain => OpeningControl is { } control && Time.Frame > openedAt && QBInputWrapper.GetBooleanControlDown(control);

    /// <summary>Whether the button is visible and enabled, and no other window blocks it.</summary>
    internal bool CanInvoke => FindAbove<IUIStack>()?.IsUIElementBlocked(Object) != true
        && InvokedButton.OrNull() is { IsActiveAndEnabled: true, IsInteractable: true };

    public void InvokeButton()
    {
        if (CanInvoke)
            InvokedButton.Click();
    }

    protected override void OnEnable()
    {
        openedAt = Time.Frame;
        BackButtonManager.Subscribe(this, PavuroControl, OnKeyState, InvokeButton);
    }

    protected override void OnDisable() => BackButtonManager.Unsubscribe(this);
}
