using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// The windows of a mode, from back to front. Determines which of them are visible, where the dark blocker between them is, and which
/// receive input.
/// </summary>
public sealed class UIStack : Component, IUIStack
{
    const UIPushOption Blocking = UIPushOption.Blocking | UIPushOption.InvisibleBlocker,
        Hiding = UIPushOption.HideAll | UIPushOption.HideAllExceptStackBottom;

    /// <summary>
    /// Seconds after a bar has interrupted the game during which keys don't select its buttons: players are still pressing them to walk.
    /// Also after they have pressed one of <see cref="gameKeys"/>.
    /// </summary>
    const float GameKeySeconds = 1;

    /// <summary>
    /// The keys that move the focus. While a bar is open, players hold them to see the others, or to walk on as soon as possible. They must
    /// not lead from the button for the space bar to another one.
    /// </summary>
    static readonly Key[] gameKeys = [Key.Tab, Key.Up, Key.Down, Key.Left, Key.Right];

    readonly List<StackElement> elements = [];
    Color? darkness;
    float gameKeysUntil;

    /// <summary>Called after windows have been opened or closed.</summary>
    public event Action? OnStackChanged;

    /// <summary>Called when a bar (<see cref="UIPushOption.AtOnce"/>) opens, before it hides other windows.</summary>
    internal event Action? OnBarOpening;

    /// <summary>The parent of all windows and of the blocker.</summary>
    public required SceneObject Root { get; set; }

    /// <summary>Covers the screen behind the frontmost window that requires it.</summary>
    public required Image Blocker { get; set; }

    public required DisableInput InputBlocker { get; set; }

    public bool StackReady { get; private set; }

    /// <summary>Whether only the mode's own screens are open.</summary>
    public bool IsStackEmpty => elements.Count < 3;

    /// <summary>Whether the frontmost window is a bar, which leaves the rest of the screen free.</summary>
    public bool HasBar => elements is [.., var front] && front.Option.HasFlag(UIPushOption.AtOnce);

    /// <summary>
    /// Whether the Return key opens the chat beside a bar. It must not press a button there, too: the main buttons have the jump key, and
    /// those that start an ad have to be clicked. Guests can't write.
    /// </summary>
    public bool CanWriteBesideBar =>
        HasBar && !QBGameControllerBase.IsTouristSession && QBGameControllerBase.PlayModeUI is { HasKeys: true };

    /// <summary>The window behind all others.</summary>
    internal SceneObject Bottom => elements[0].SceneObject;

    /// <summary>
    /// Whether the player needs the pointer for a window, so that keys don't control their avatar. This doesn't apply to windows that leave
    /// the rest of the screen usable, such as the player list that is shown while a key is held.
    /// </summary>
    public bool TakesPointer => elements.Exists(element => (element.Option & (Blocking | UIPushOption.HideAll | UIPushOption.AtOnce)) != 0);

    /// <summary>From back to front.</summary>
    public IEnumerable<string> Names => elements.Select(element => element.Name);

    /// <summary>Called repeatedly while a hint is visible, so it doesn't allocate.</summary>
    static bool IsSeenBetween(SceneObject part, Vector2 low, Vector2 high)
    {
        if (!part.IsActive || part.Get<CanvasGroup>() is { Alpha: 0 })
            return false;
        if (part.Get<Graphic>() is { Enabled: true, Color.A: > 0 } && part.Get<Rect>() is { } rect)
        {
            var (from, to) = (rect.ToScreen(rect.Min), rect.ToScreen(rect.Max));
            if (from.X < high.X && from.Y < high.Y && to.X > low.X && to.Y > low.Y)
                return true;
        }
        for (int i = 0; i < part.Children.Count; i++)
            if (IsSeenBetween(part.Children[i], low, high))
                return true;
        return false;
    }

    static bool Blocks(StackElement element) => (element.Option & Blocking) != 0;

    public void Push(SceneObject sceneObject, UIPushOption pushOption, Action? onPop, UIGroupFlags group, SceneObject? opener = null)
    {
        if (group == UIGroupFlags.None)
        {
            Log.Error("Group cannot be none as this makes it impossible to pop");
            return;
        }
        if (IndexOf(sceneObject) >= 0)
        {
            Log.Error("You cannot push an object to the stack twice.");
            return;
        }
        if (group is not (UIGroupFlags.StackBottom or UIGroupFlags.MainUI) && !pushOption.HasFlag(UIPushOption.AtOnce))
            sceneObject.GetOrAdd<WindowMotion>();
        sceneObject.SetParent(Root, keepWorldPose: false);
        var window = new StackElement(sceneObject, sceneObject.Name, pushOption, onPop, group, FindWindow(opener));
        elements.Add(window);
        if (HasBar)
        {
            if (Input.CursorLocked)
                gameKeysUntil = Time.Now + GameKeySeconds;
            OnBarOpening?.Invoke();
        }
        if (pushOption.HasFlag(UIPushOption.HideAll))
            Hide(element => element != window);
        else if (pushOption.HasFlag(UIPushOption.HideAllExceptStackBottom))
            Hide(element => element != window && element.Group != UIGroupFlags.StackBottom);
        sceneObject.SetActive(true);
        if (!StackReady)
            Hide(static _ => true);
        UpdateBlocking();
        if (group is not (UIGroupFlags.StackBottom or UIGroupFlags.MainUI))
            Interface.MoveFocusTo(sceneObject);
        OnStackChanged?.Invoke();
    }

    public void Close(SceneObject? sceneObject)
    {
        if (FindWindow(sceneObject) is not { } window)
            return;
        Remove(window);
        UpdateStack();
    }

    public void Pop()
    {
        if (elements.Count == 0)
        {
            Log.Warning("There is no window to close.");
            return;
        }
        Remove(elements[^1]);
        UpdateStack();
    }

    public void PopGroups(UIGroupFlags groups)
    {
        // The callbacks may close other windows.
        StackElement[] leaving = [.. elements.Where(element => (element.Group & groups) != 0).Reverse()];
        foreach (var element in leaving)
            Remove(element);
        UpdateStack();
    }

    public void PopToGroup(UIGroupFlags group)
    {
        if (!elements.Exists(element => element.Group == group))
        {
            LogMissing(nameof(PopToGroup));
            return;
        }
        while (elements.FindLastIndex(element => element.Group == group) is >= 0 and var last && last < elements.Count - 1)
            Pop();
    }

    public bool PopToStackElement(SceneObject sceneObject)
    {
        if (IndexOf(sceneObject) < 0)
        {
            LogMissing(nameof(PopToStackElement));
            return false;
        }
        while (IndexOf(sceneObject) is >= 0 and var index && index < elements.Count - 1)
            Pop();
        return true;
    }

    public bool IsUIElementBlocked(SceneObject sceneObject)
    {
        if (FindWindow(sceneObject) is { } window)
            return elements.FindIndex(elements.IndexOf(window) + 1, Blocks) >= 0;
        Log.Error($"{sceneObject.Name}IsUIElementBlocked index == -1");
        return false;
    }

    public SceneObject? FindCover(SceneObject sceneObject)
    {
        if (FindWindow(sceneObject) is not { } window || sceneObject.Get<Rect>() is not { } place)
            return null;
        var (low, high) = (place.ToScreen(place.Min), place.ToScreen(place.Max));
        for (int i = elements.IndexOf(window) + 1; i < elements.Count; i++)
            if (IsSeenBetween(elements[i].SceneObject, low, high))
                return elements[i].SceneObject;
        return null;
    }

    public SceneObject? Peak() => elements.Count > 0 ? elements[^1].SceneObject : null;

    /// <summary>Call this when the player has joined the world. Shows the windows that have been opened so far.</summary>
    public void SetStackReady()
    {
        StackReady = true;
        UpdateStack();
    }

    protected override void LateUpdate()
    {
        if (Blocker.OrNull() is { ReceivesPointer: false, Color.A: 0 })
            Blocker.Object.SetActive(false);
        if (elements.Exists(Blocks))
            QBInputWrapper.SuppressShortcutKeys();
        if (TakesPointer)
            QBInputWrapper.SuppressInGameInput();
        if (HasBar && QBGameControllerBase.PlayModeUI is { HasKeys: true } && Array.Exists(gameKeys, Input.WentDown))
            gameKeysUntil = Time.Now + GameKeySeconds;
        // While keys don't control the player's avatar, they select buttons.
        Interface.KeyboardNavigation = QBInputWrapper.IsInGameInputSuppressed && Time.Now >= gameKeysUntil && !CanWriteBesideBar;
    }

    /// <summary>Called frequently, so it doesn't allocate.</summary>
    int IndexOf(SceneObject sceneObject)
    {
        for (int i = 0; i < elements.Count; i++)
            if (ReferenceEquals(elements[i].SceneObject, sceneObject))
                return i;
        return -1;
    }

    /// <summary>Returns the window that is or contains the object.</summary>
    StackElement? FindWindow(SceneObject? sceneObject)
    {
        for (var place = sceneObject; place != null; place = place.Parent)
            if (IndexOf(place) is >= 0 and var index)
                return elements[index];
        return null;
    }

    /// <summary>Hidden windows may close others, so this iterates over a copy.</summary>
    void Hide(Predicate<StackElement> isMeant)
    {
        foreach (var element in elements.FindAll(isMeant))
            element.SceneObject.SetActive(false);
    }

    void Remove(StackElement element)
    {
        if (!elements.Remove(element))
            return;
        while (elements.FindLast(other => other.Opener == element) is { } opened)
            Remove(opened);
        element.OnPop?.Invoke();
        if (element.SceneObject.Get<WindowMotion>() is { } motion)
        {
            motion.Leave();
            return;
        }
        if (element.Option.HasFlag(UIPushOption.AtOnce))
            element.SceneObject.SetActive(false);
        element.SceneObject.Destroy();
    }

    /// <summary>Shows windows again that were hidden by a closed one, unless another window still hides them.</summary>
    void UpdateStack()
    {
        var hiding = UIPushOption.None;
        for (int i = elements.Count - 1; i >= 0 && !hiding.HasFlag(UIPushOption.HideAll); i--)
        {
            if (hiding == UIPushOption.None || elements[i].Group == UIGroupFlags.StackBottom)
                elements[i].SceneObject.SetActive(true);
            hiding |= elements[i].Option & Hiding;
        }
        UpdateBlocking();
        if (elements.Count > 0)
            OnStackChanged?.Invoke();
    }

    /// <summary>
    /// Places the blocker directly behind the frontmost visible window that requires it. If there is none, the blocker fades out and
    /// doesn't block the pointer.
    /// </summary>
    void UpdateBlocking()
    {
        var blocker = Blocker;
        darkness ??= blocker.Color;
        var blocking = elements.FindLast(element => Blocks(element) && element.SceneObject.ActiveSelf);
        InputBlocker.Enabled = blocking is not null && blocking.Option.HasFlag(UIPushOption.SuppressInput);
        if (blocking?.Option.HasFlag(UIPushOption.CoversScreen) == true)
            blocking = elements.FindLast(element => Blocks(element) && !element.Option.HasFlag(UIPushOption.CoversScreen)
                && element.SceneObject.ActiveSelf);
        if (blocking is null)
        {
            blocker.ReceivesPointer = false;
            blocker.FadeColor(darkness.Value.WithAlpha(0), WindowMotion.Seconds);
            return;
        }
        var color = blocking.Option.HasFlag(UIPushOption.InvisibleBlocker) ? darkness.Value.WithAlpha(0) : darkness.Value;
        // If it was already visible, it doesn't fade in again over the windows that were in front of it.
        blocker.FadeColor(color, blocker.ReceivesPointer ? 0 : WindowMotion.Seconds);
        blocker.ReceivesPointer = true;
        blocker.Object.SiblingIndex = int.MaxValue;
        blocker.Object.SiblingIndex = blocking.SceneObject.SiblingIndex;
        blocker.Object.SetActive(true);
    }

    static void LogMissing(string operation) => Log.Error($"{operation}: Element not found abouting");

    sealed record StackElement(SceneObject SceneObject, string Name, UIPushOption Option, Action? OnPop, UIGroupFlags Group,
        StackElement? Opener);
}
