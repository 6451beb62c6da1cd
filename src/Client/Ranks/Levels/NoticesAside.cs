using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>
/// Sits on the place for notices in the upper left corner: they stay beside lobby and menu, and below the button that leads back to
/// building.
/// </summary>
public sealed class NoticesAside : Component
{
    Vector2 usual;

    // The template says these.

    /// <summary>Beside lobby and menu.</summary>
    public Vector2 Aside { get; set; }

    /// <summary>By how much they stand lower where worlds are built.</summary>
    public float Below { get; set; }

    protected override void OnCreate() => usual = Rect.AnchoredPosition;

    protected override void Update() => Rect.AnchoredPosition = QBGameControllerBase.EditModeUI is not null ? usual - new Vector2(0, Below)
        : QBGameControllerBase.PlayModeUI is { InLobbyState: true } ? Aside : usual;
}
