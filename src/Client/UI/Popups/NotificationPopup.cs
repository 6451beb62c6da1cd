namespace Pavuro.Client.UI;

/// <summary>Tells the player something that he has to take note of.</summary>
public sealed class NotificationPopup : Component
{
    public required Text Text { get; set; }

    public required Text Header { get; set; }

    /// <param name="header">Some need none.</param>
    public void Initialize(string text, string header)
    {
        (Text.Value, Header.Value) = (text, header);
        Header.Object.SetActive(header.Length > 0);
    }
}
