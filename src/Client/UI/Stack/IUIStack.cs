namespace Pavuro.Client.UI;

/// <summary>
/// Where every window, menu and popup is put and taken away again. Whatever lies in one finds it with
/// <c>FindAbove&lt;IUIStack&gt;()</c>.
/// </summary>
public interface IUIStack
{
    /// <summary>The player is in the world; before that, nothing is shown.</summary>
    bool StackReady { get; }

    /// <summary>Puts a live object in front of all others. It belongs to the stack from now on.</summary>
    /// <param name="onPop">Told when it leaves, whoever took it away.</param>
    /// <param name="opener">Anything in another window without which this one has no sense: they leave together.</param>
    void Push(SceneObject sceneObject, UIPushOption pushOption, Action? onPop, UIGroupFlags group, SceneObject? opener = null);

    /// <summary>
    /// Takes away the window to which the object belongs, and leaves those over it. Nothing happens when it has gone already.
    /// </summary>
    void Close(SceneObject? sceneObject);

    /// <summary>Takes the frontmost away, whosever it is.</summary>
    void Pop();

    /// <summary>Takes away all of these groups, at whatever depth.</summary>
    void PopGroups(UIGroupFlags groups);

    /// <summary>Takes away whatever lies over the frontmost of a group.</summary>
    void PopToGroup(UIGroupFlags group);

    /// <summary>Takes away whatever lies over the object; false when it isn't on the stack.</summary>
    bool PopToStackElement(SceneObject sceneObject);

    /// <summary>Something in front of the window to which the object belongs keeps the pointer from it.</summary>
    bool IsUIElementBlocked(SceneObject sceneObject);

    /// <summary>A window in front of the one to which the object belongs, of which something is to be seen where it lies.</summary>
    SceneObject? FindCover(SceneObject sceneObject);

    /// <summary>The frontmost.</summary>
    SceneObject? Peak();
}

/// <summary>How a window stands to those behind it.</summary>
[Flags]
public enum UIPushOption
{
    None = 0,
    /// <summary>Darkens whatever lies behind and keeps the pointer from it.</summary>
    Blocking = 1,
    HideAll = 2,
    /// <summary>Keeps the pointer from whatever lies behind.</summary>
    InvisibleBlocker = 4,
    HideAllExceptStackBottom = 8,
    /// <summary>Together with a blocker: the game hears no keys at all.</summary>
    SuppressInput = 16,
    /// <summary>
    /// One of several that follow each other in one place: it comes and goes without a motion. The player needs the pointer for it.
    /// </summary>
    AtOnce = 32,
}

/// <summary>What a window is, for those who take away several at once.</summary>
[Flags]
public enum UIGroupFlags
{
    None = 0,
    Default = 1,
    /// <summary>Windows of the running game.</summary>
    SceneObjectUI = 2,
    /// <summary>Large ones: shops, inventories, player lists, choice of roles.</summary>
    InventoryUI = 4,
    InventoryUISubMenu = 8,
    SceneObjectUISubMenu = 16,
    Popup = 32,
    Effect = 64,
    /// <summary>The mode's main screen.</summary>
    MainUI = 128,
    /// <summary>What is always there, behind all: chat, notices.</summary>
    StackBottom = 256,
}
