namespace Pavuro.Client.UI;

/// <summary>
/// The windows that several screens of a mode open. Sits at its root, where all of them find it:
/// <c>FindAbove&lt;SharedWindows&gt;()?.Open&lt;TeamMenu&gt;()</c>.
/// </summary>
public sealed class SharedWindows : Component
{
    /// <summary>The scene names them.</summary>
    public List<SharedWindow> Windows { get; set; } = [];

    /// <param name="isMeant">For components that several windows carry.</param>
    public bool Has<T>(Func<T, bool>? isMeant = null) where T : Component => Find(isMeant) is not null;

    /// <summary>Puts a new one in front of all others. Nothing happens where the mode has none.</summary>
    /// <param name="prepare">Tells it what it has to know.</param>
    /// <param name="isMeant">For components that several windows carry.</param>
    /// <param name="option">How it stands to those behind it, if not as usual.</param>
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

/// <param name="Option">How it stands to those behind it.</param>
public sealed record SharedWindow(SceneObject Template, UIPushOption Option, UIGroupFlags Group);
