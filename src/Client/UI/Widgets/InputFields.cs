namespace Pavuro.Client.UI;

/// <summary>Suppresses the game's input while the player is typing. Without its own input field, it applies to all of them.</summary>
public sealed class TextFieldInputSuppress : Component
{
    public InputField? InputField { get; set; }

    protected override void Update()
    {
        if (InputField.OrNull()?.IsFocused ?? InputField.Active is not null)
            QBInputWrapper.SuppressAllInput();
    }
}
