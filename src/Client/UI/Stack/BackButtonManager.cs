namespace Pavuro.Client.UI;

/// <summary>Gives the back key to the screen in front; those behind it hear nothing of it.</summary>
public static class BackButtonManager
{
    /// <summary>In this frame the key is for a screen, or was: it does nothing else.</summary>
    public static bool IsTaken => SessionState.Get<Kept>().AnsweredAt == Time.Frame
        || Subscribers.Exists(static subscriber => subscriber.Handler.CanInvoke);

    static List<BackButtonSubscriber> Subscribers => SessionState.Get<Kept>().Subscribers;

    /// <summary>Each handler once, however often it asks.</summary>
    public static void Subscribe(BackButtonHandler handler, PavuroControls button, KeyState state, Action callback)
    {
        if (!ContainsHandler(handler))
            Subscribers.Add(new(handler, button, state, callback));
    }

    public static void Unsubscribe(BackButtonHandler handler) =>
        Subscribers.RemoveAll(subscriber => ReferenceEquals(subscriber.Handler, handler));

    public static bool ContainsHandler(BackButtonHandler handler) =>
        Subscribers.Exists(subscriber => ReferenceEquals(subscriber.Handler, handler));

    /// <summary>Once a frame while playing.</summary>
    public static void Update()
    {
        // The key that ends writing doesn't close the window as well.
        ref bool isWriting = ref SessionState.Get<Kept>().IsWriting;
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
            SessionState.Get<Kept>().AnsweredAt = Time.Frame;
        front.Callback();
    }

    /// <summary>
    /// Screens that were hidden come back later than those over them. Of two that have nothing in common, the later one is in front.
    /// </summary>
    static bool IsBehind(SceneObject screen, SceneObject other)
    {
        for (var place = screen; place.Parent is { } parent; place = parent)
            for (var neighbour = other; neighbour != null; neighbour = neighbour.Parent)
                if (ReferenceEquals(neighbour.Parent, parent) && !ReferenceEquals(neighbour, place))
                    return place.SiblingIndex < neighbour.SiblingIndex;
        return false;
    }

    sealed record BackButtonSubscriber(BackButtonHandler Handler, PavuroControls Button, KeyState State, Action Callback);

    sealed class Kept
    {
        public readonly List<BackButtonSubscriber> Subscribers = [];
        public bool IsWriting;
        public int AnsweredAt = -1;
    }
}

/// <summary>The back key does what a click on a button of the screen does: close it, as a rule. Sits on the screen.</summary>
public sealed class BackButtonHandler : Component
{
    int openedAt;

    public required Button InvokedButton { get; set; }

    public PavuroControls PavuroControl { get; set; } = PavuroControls.Escape;

    public KeyState OnKeyState { get; set; } = KeyState.Down;

    /// <summary>The key that opens the screen, if there is one: pressed again, it does the same as the back key.</summary>
    public PavuroControls? OpeningControl { get; set; }

    internal bool IsOpenedAgain => OpeningControl is { } control && Time.Frame > openedAt && QBInputWrapper.GetBooleanControlDown(control);

    /// <summary>Its button is there for everybody to press.</summary>
    internal bool CanInvoke => FindAbove<IUIStack>()?.IsUIElementBlocked(Object) != true
        && InvokedButton.OrNone() is { IsActiveAndEnabled: true, IsInteractable: true };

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
