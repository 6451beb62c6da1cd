namespace Pavuro.Client.UI;

/// <summary>
/// The windows that several screens of a mode open. Attached to the mode's root, where all screens find it:
/// <c>FindAbove&lt;SharedWindows&gt;()?.Open&lt;TeamMenu&gt;()</c>.
/// </summary>
public sealed class SharedWindows : Component
{
    /// <summary>Set by the scene.</summary>
    public List<SharedWindow> Windows { get; set; } = [];

    /// <param name="isMeant">Selects a window if several have this component.</param>
    public bool Has<T>(Func<T, bool>? isMeant = null) where T : Component => Find(isMeant) is not null;

    /// <summary>Opens a new copy in front of all other windows. Does nothing if the mode doesn't have this window.</summary>
    /// <param name="prepare">Initializes the window before it opens.</param>
    /// <param name="isMeant">Selects a window if several have this component.</param>
    /// <param name="option">How it affects the windows behind it, if different from the default.</param>
    public void Open<T>(Action<T>? prepare = null, Func<T, bool>? isMeant = null, UIPushOption? option = null) where T : Component
    {
        if (Find(isMeant) is not { } found)
            return;
        var window = found.Template.Copy();
        prepare?.Invoke(window.Get<T>()!);
        FindAbove<IUIStack>()?.Push(window, option ?? found.Option, null, found.Group);
    }

    SharedWindow? Find<T>(Func<T, bool>? isMeant) where T : Component =>
        Windows.Find(window => window.Template.Get<T>() is { } component && isMeant?.Invoke(component) != false);
}

/// <param name="Option">How it affects the windows behind it.</param>
public sealed record SharedWindow(SceneObject Template, UIPushOption Option, UIGroupFlags Group);
