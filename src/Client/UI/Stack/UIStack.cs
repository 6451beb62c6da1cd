namespace Pavuro.Client.UI;

/// <summary>
/// The windows of a mode, from the bottom up. Decides which of them are to be seen, where the darkness between them lies, and who hears
/// the player.
/// </summary>
public sealed class UIStack : Component, IUIStack
{
    const UIPushOption Blocking = UIPushOption.Blocking | UIPushOption.InvisibleBlocker,
        Hiding = UIPushOption.HideAll | UIPushOption.HideAllExceptStackBottom;

    readonly List<StackElement> elements = [];
    Color? darkness;

    /// <summary>After every push and everything that was taken away.</summary>
    public event Action? OnStackChanged;

    /// <summary>The parent of all windows and of the blocker.</summary>
    public required SceneObject Root { get; set; }

    /// <summary>Covers the screen below the frontmost window that wants it.</summary>
    public required Image Blocker { get; set; }

    public required DisableInput InputBlocker { get; set; }

    public bool StackReady { get; private set; }

    /// <summary>Nothing lies over the mode's own screens.</summary>
    public bool IsStackEmpty => elements.Count < 3;

    /// <summary>The frontmost window leaves the rest of the screen free.</summary>
    internal bool HasBar => elements is [.., var front] && front.Option.HasFlag(UIPushOption.AtOnce);

    /// <summary>The window behind all others.</summary>
    internal SceneObject Bottom => elements[0].SceneObject;

    /// <summary>
    /// There is a window that covers what lies behind it: the player needs the pointer for it, and his keys steer nobody. Windows that
    /// leave the rest alone, like the list of players that is shown while a key is held, or only other tools' place, don't take it.
    /// </summary>
    public bool TakesPointer => elements.Exists(element => (element.Option & (Blocking | UIPushOption.HideAll | UIPushOption.AtOnce)) != 0);

    /// <summary>From the bottom up.</summary>
    public IEnumerable<string> Names => elements.Select(element => element.Name);

    /// <summary>Asked again and again while a hint is shown, so it leaves nothing to the collector.</summary>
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
        if (pushOption.HasFlag(UIPushOption.HideAll))
            Hide(element => element != window);
        else if (pushOption.HasFlag(UIPushOption.HideAllExceptStackBottom))
            Hide(element => element != window && element.Group != UIGroupFlags.StackBottom);
        sceneObject.SetActive(true);
        if (!StackReady)
            Hide(static _ => true);
        UpdateBlocking();
        if (group is not (UIGroupFlags.StackBottom or UIGroupFlags.MainUI))
            Interface.LeadKeysTo(sceneObject);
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
            Log.Warning("There is no window to take away.");
            return;
        }
        Remove(elements[^1]);
        UpdateStack();
    }

    public void PopGroups(UIGroupFlags groups)
    {
        // Whoever is told that his window leaves may take others along.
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

    /// <summary>The player is in the world: what was pushed so far appears.</summary>
    public void SetStackReady()
    {
        StackReady = true;
        UpdateStack();
    }

    protected override void LateUpdate()
    {
        if (Blocker.OrNone() is { CatchesPointer: false, Color.A: 0 })
            Blocker.Object.SetActive(false);
        if (elements.Exists(Blocks))
            QBInputWrapper.SuppressShortcutKeys();
        if (TakesPointer)
            QBInputWrapper.SuppressInGameInput();
        // Keys that steer nobody choose among the buttons.
        Interface.KeysChoose = QBInputWrapper.IsInGameInputSuppressed;
    }

    /// <summary>Asked by many and often, so it leaves nothing to the collector.</summary>
    int IndexOf(SceneObject sceneObject)
    {
        for (int i = 0; i < elements.Count; i++)
            if (ReferenceEquals(elements[i].SceneObject, sceneObject))
                return i;
        return -1;
    }

    /// <summary>The one that the object is, or in which it lies.</summary>
    StackElement? FindWindow(SceneObject? sceneObject)
    {
        for (var place = sceneObject; place != null; place = place.Parent)
            if (IndexOf(place) is >= 0 and var index)
                return elements[index];
        return null;
    }

    /// <summary>Who is hidden may take windows of his own away.</summary>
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

    /// <summary>What was hidden by a window that has left appears again, unless another still hides it.</summary>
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
    /// The blocker lies right below the frontmost window in sight that wants it; without one it fades and lets the pointer through.
    /// </summary>
    void UpdateBlocking()
    {
        var blocker = Blocker;
        darkness ??= blocker.Color;
        var blocking = elements.FindLast(element => Blocks(element) && element.SceneObject.ActiveSelf);
        InputBlocker.Enabled = blocking is not null && blocking.Option.HasFlag(UIPushOption.SuppressInput);
        if (blocking is null)
        {
            blocker.CatchesPointer = false;
            blocker.FadeColor(darkness.Value.WithAlpha(0), WindowMotion.Seconds);
            return;
        }
        var color = blocking.Option.HasFlag(UIPushOption.InvisibleBlocker) ? darkness.Value.WithAlpha(0) : darkness.Value;
        // It doesn't fade over what it lay below a moment ago.
        blocker.FadeColor(color, blocker.CatchesPointer ? 0 : WindowMotion.Seconds);
        blocker.CatchesPointer = true;
        blocker.Object.SiblingIndex = int.MaxValue;
        blocker.Object.SiblingIndex = blocking.SceneObject.SiblingIndex;
        blocker.Object.SetActive(true);
    }

    static void LogMissing(string operation) => Log.Error($"{operation}: Element not found abouting");

    sealed record StackElement(SceneObject SceneObject, string Name, UIPushOption Option, Action? OnPop, UIGroupFlags Group,
        StackElement? Opener);
}
