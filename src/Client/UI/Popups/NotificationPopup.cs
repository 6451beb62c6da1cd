namespace Pavuro.Client.UI;

/// <summary>Shows a message that the player has to acknowledge.</summary>
public sealed class NotificationPopup : Component
{
    public required Text Text { get; set; }

    public required Text Header { get; set; }

    /// <param name="header">Can be empty.</param>
    public void Initialize(string text, string header)
    {
        (Text.Value, Header.Value) = (text, header);
        Header.Object.SetActive(header.Length > 0);
    }
}
