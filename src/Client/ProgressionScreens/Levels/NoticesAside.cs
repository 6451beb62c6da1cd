using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Attached to the notifications in the upper left corner. Moves them beside the lobby or menu, and below the button that returns to
/// building.
/// </summary>
public sealed class NoticesAside : Component
{
    Vector2 usual;

    // Set by the template.

    /// <summary>The position beside the lobby or menu.</summary>
    public Vector2 Aside { get; set; }

    /// <summary>The distance by which they are lower in edit mode.</summary>
    public float Below { get; set; }

    protected override void OnCreate() => usual = Rect.AnchoredPosition;

    protected override void Update() => Rect.AnchoredPosition = QBGameControllerBase.EditModeUI is not null ? usual - new Vector2(0, Below)
        : QBGameControllerBase.PlayModeUI is { InLobbyState: true } ? Aside : usual;
}
