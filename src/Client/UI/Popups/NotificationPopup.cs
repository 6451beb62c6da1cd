namespace Pavuro.Client.UI;

/// <summary>Tells the player something that he has to take note of.</summary>
public sealed class NotificationPopup : Component
{
    // The template names these.

    public Text? Text { get; set; }

    public Text? Header { get; set; }

    /// <param name="header">Some need none.</param>
    public void Initialize(string text, string header)
    {
        (Text!.Value, Header!.Value) = (text, header);
        Header.Object.SetActive(header.Length > 0);
    }
}
