using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Sits on a place for notices that lobby and menu cover: beside these they are to be seen all the same.</summary>
public sealed class NoticesAside : Component
{
    Vector2 usual;

    /// <summary>The template says it.</summary>
    public Vector2 Aside { get; set; }

    protected override void OnCreate() => usual = Rect.AnchoredPosition;

    protected override void Update() => Rect.AnchoredPosition = QBGameControllerBase.PlayModeUI is { InLobbyState: true } ? Aside : usual;
}
