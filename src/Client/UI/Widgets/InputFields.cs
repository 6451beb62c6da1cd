namespace Pavuro.Client.UI;

/// <summary>While the player writes, his keys steer nothing. Without a field of its own it watches over all.</summary>
public sealed class TextFieldInputSuppress : Component
{
    public InputField? InputField { get; set; }

    protected override void Update()
    {
        if (InputField.OrNone()?.IsFocused ?? InputField.Active is not null)
            QBInputWrapper.SuppressAllInput();
    }
}
