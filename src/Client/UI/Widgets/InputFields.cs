namespace Pavuro.Client.UI;

/// <summary>Suppresses the game's input while the player is typing. Without its own input field, it applies to all of them.</summary>
public sealed class TextFieldInputSuppress : Component
{
    /// <summary>Maximum seconds between two letters, and until the player notices that the field is gone.</summary>
    const double TypingPause = 1;

    double interruptedAt = double.NegativeInfinity;
    bool wasFocused;

    public InputField? InputField { get; set; }

    protected override void Update()
    {
        bool isFocused = InputField.OrNull()?.IsFocused ?? InputField.Active is not null;
        // Players leave a field with a key or a click. Otherwise its window has closed in the middle of a word, for example because another
        // builder has deleted the object.
        if (wasFocused && !isFocused && !Input.AnyKeyWentDown && Input.SinceKeyPress < TypingPause)
            interruptedAt = Time.Real;
        // The player walks again.
        if (QBInputWrapper.IsDirectionHeld)
            interruptedAt = double.NegativeInfinity;
        wasFocused = isFocused;
        if (isFocused || Time.Real - interruptedAt < TypingPause)
            QBInputWrapper.SuppressAllInput();
    }
}
