namespace Pavuro.Foundation;

/// <summary>While it is active, the game hears nothing of the player.</summary>
public sealed class DisableInput : Component
{
    protected override void Update()
    {
        QBInputWrapper.SuppressAllInput();
        QBInputWrapper.SuppressShortcutKeys();
        QBInputWrapper.SuppressInGameInput();
    }
}
