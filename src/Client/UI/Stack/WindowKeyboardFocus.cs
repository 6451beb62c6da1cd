namespace Pavuro.Client.UI;

/// <summary>
/// Attached to windows that don't pause the game: while one of their controls is selected, keys don't control the player's avatar.
/// </summary>
public sealed class WindowKeyboardFocus : Component
{
    int framesUntilPlaced;

    /// <summary>
    /// Moves the keyboard selection into a window that was opened with the keyboard, as soon as its controls are laid out.
    /// </summary>
    public static void LeadTo(SceneObject window)
    {
        window.GetOrAdd<WindowKeyboardFocus>().framesUntilPlaced = 2;
        QBInputWrapper.SuppressInGameInput();
    }

    protected override void Update()
    {
        if (framesUntilPlaced > 0 && --framesUntilPlaced == 0)
            Interface.ChooseFirst(Object);
        if (framesUntilPlaced > 0 || Interface.IsChosenWithin(Object))
            QBInputWrapper.SuppressInGameInput();
    }
}
