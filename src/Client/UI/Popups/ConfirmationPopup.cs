/*
 * Initialize fills in the texts and connects both buttons, whose clicks reach the callback through
 * Answer as true or false. Answering leaves the popup open, so the callback receives it and can
 * call Pop.
 */
namespace Pavuro.Client.UI;

/// <summary>Asks the player to confirm or cancel.</summary>
public sealed class ConfirmationPopup : Component
{
    Action<bool, ConfirmationPopup>? resultCallback;

    public required Text Text { get; set; }

    public required Text Header { get; set; }

    public required Button OkButton { get; set; }

    public required Button CancelButton { get; set; }

    /// <param name="resultCallback">Called once with the player's choice.</param>
    /// <param name="header">Can be empty.</param>
    public void Initialize(string text, Action<bool, ConfirmationPopup>? resultCallback, string header)
    {
        (Text.Value, Header.Value, this.resultCallback) = (text, header, resultCallback);
        Header.Object.SetActive(header.Length > 0);
        OkButton.Clicked += Ok;
        CancelButton.Clicked += Cancel;
    }

    public void Ok() => Answer(true);

    public void Cancel() => Answer(false);

    /// <summary>Closes the popup.</summary>
    public void Pop() => FindAbove<IUIStack>()?.Close(Object);

    void Answer(bool answer)
    {
        var callback = resultCallback;
        // Cleared before the call, so that a second click, or Ok or Cancel called from within the
        // callback, finds null and does nothing.
        resultCallback = null;
        callback?.Invoke(answer, this);
    }
}
