namespace Pavuro.Client.UI;

/// <summary>Sits on a window beside which the game goes on: while something in it is chosen, the keys steer nobody.</summary>
public sealed class WindowKeys : Component
{
    int framesUntilPlaced;

    /// <summary>Whoever has come to a window with the keys goes on with them in it, as soon as its controls have their places.</summary>
    public static void LeadTo(SceneObject window)
    {
        window.GetOrAdd<WindowKeys>().framesUntilPlaced = 2;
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
