namespace Pavuro.Client.UI;

/// <summary>
/// Opens and closes all windows, menus and popups of a mode. Any element of a window finds it with <c>FindAbove&lt;IUIStack&gt;()</c>.
/// </summary>
public interface IUIStack
{
    /// <summary>Whether the player has joined the world. Until then, all windows are hidden.</summary>
    bool StackReady { get; }

    /// <summary>Opens an existing object as a window in front of all others. The stack destroys it when it is closed.</summary>
    /// <param name="onPop">Called when the window is closed for any reason.</param>
    /// <param name="opener">Any object in another window that this one depends on: they are closed together.</param>
    void Push(SceneObject sceneObject, UIPushOption pushOption, Action? onPop, UIGroupFlags group, SceneObject? opener = null);

    /// <summary>Closes the window that contains the object, but not those in front of it. Does nothing if it is already closed.</summary>
    void Close(SceneObject? sceneObject);

    /// <summary>Closes the frontmost window, whatever it is.</summary>
    void Pop();

    /// <summary>Closes all windows of these groups, wherever they are in the stack.</summary>
    void PopGroups(UIGroupFlags groups);

    /// <summary>Closes all windows in front of the frontmost one of a group.</summary>
    void PopToGroup(UIGroupFlags group);

    /// <summary>Closes all windows in front of the object. Returns false if it isn't on the stack.</summary>
    bool PopToStackElement(SceneObject sceneObject);

    /// <summary>Whether a window in front of the one that contains the object blocks the pointer.</summary>
    bool IsUIElementBlocked(SceneObject sceneObject);

    /// <summary>Returns a window in front of the one that contains the object, if it visibly overlaps the object.</summary>
    SceneObject? FindCover(SceneObject sceneObject);

    /// <summary>The frontmost window.</summary>
    SceneObject? Peak();
}

/// <summary>How a window affects those behind it.</summary>
[Flags]
public enum UIPushOption
{
    None = 0,
    /// <summary>Darkens everything behind it and blocks the pointer there.</summary>
    Blocking = 1,
    HideAll = 2,
    /// <summary>Blocks the pointer for everything behind it.</summary>
    InvisibleBlocker = 4,
    HideAllExceptStackBottom = 8,
    /// <summary>In combination with a blocker: suppresses all input of the game.</summary>
    SuppressInput = 16,
    /// <summary>
    /// One of several windows that replace each other at the same position, so it opens and closes without animation. The player needs the
    /// pointer for it.
    /// </summary>
    AtOnce = 32,
    /// <summary>
    /// In combination with <see cref="InvisibleBlocker"/>: the window receives all clicks itself. What was dark stays dark, because a short
    /// wait would otherwise look like a flash.
    /// </summary>
    CoversScreen = 64,
}

/// <summary>The kind of a window, which is used to close several at the same time.</summary>
[Flags]
public enum UIGroupFlags
{
    None = 0,
    Default = 1,
    /// <summary>Windows of the running game.</summary>
    SceneObjectUI = 2,
    /// <summary>Large windows: shops, inventories, player lists, class selection.</summary>
    InventoryUI = 4,
    InventoryUISubMenu = 8,
    SceneObjectUISubMenu = 16,
    Popup = 32,
    Effect = 64,
    /// <summary>The mode's main screen.</summary>
    MainUI = 128,
    /// <summary>Elements that are always visible behind all windows, such as chat and notifications.</summary>
    StackBottom = 256,
}
