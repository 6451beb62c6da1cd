namespace Pavuro.Foundation;

/// <summary>Suppresses all input of the game while it is active.</summary>
public sealed class DisableInput : Component
{
    protected override void Update()
    {
        QBInputWrapper.SuppressAllInput();
        QBInputWrapper.SuppressShortcutKeys();
        QBInputWrapper.SuppressInGameInput();
    }
}
