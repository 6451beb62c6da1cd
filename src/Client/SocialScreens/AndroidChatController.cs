using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>
/// The chat for touch screens. It shows a few lines during play. A tap opens it with its input field, another one closes it.
/// </summary>
public sealed class AndroidChatController : ChatConsole
{
    ChatConsoleMode? mode;

    // Set by the template.

    /// <summary>The position and the maximum height of the lines in each mode.</summary>
    public Dictionary<ChatConsoleMode, (Anchor Anchor, Vector2 Position, float MaxHeight)> ChatConsoleModes { get; set; } = [];

    /// <summary>Icons that show whether a tap opens or closes it.</summary>
    public required SceneObject ExpandChat { get; set; }

    public required SceneObject MinimizeChat { get; set; }

    /// <summary>The player's meters, above the chat during play. If they grow, the chat moves down.</summary>
    public Rect? Above { get; set; }

    /// <summary>Behind the open chat.</summary>
    public required Image Background { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tap in Object.GetAllBelow<ConsoleDragAndTapHandler>(includeInactive: true))
            tap.OnClick += OnChatModeTapped;
    }

    protected override void Update()
    {
        bool isInLobby = QBGameControllerBase.PlayModeUI is { InLobbyState: true };
        if (mode is null || isInLobby != (mode == ChatConsoleMode.ChatLobbyMode))
            SetMode(isInLobby ? ChatConsoleMode.ChatLobbyMode : ChatConsoleMode.PlayMode);
        if (!isInLobby && Above.OrNull() is { } above)
            Rect.AnchoredPosition = Rect.AnchoredPosition with
            {
                Y = MathF.Min(ChatConsoleModes[mode!.Value].Position.Y, above.AnchoredPosition.Y - above.Height - Look.Medium),
            };
    }

    protected override void OnSent(bool hasWritten)
    {
        if (hasWritten)
            InputField.Activate();
        else
            InputField.Deactivate();
    }

    void OnChatModeTapped()
    {
        if (mode != ChatConsoleMode.ChatLobbyMode)
            SetMode(mode == ChatConsoleMode.PlayMode ? ChatConsoleMode.ChatPlayMode : ChatConsoleMode.PlayMode);
    }

    void SetMode(ChatConsoleMode wanted)
    {
        mode = wanted;
        InputField.Deactivate();
        ShowInputArea(wanted != ChatConsoleMode.PlayMode);
        ExpandChat.SetActive(wanted == ChatConsoleMode.PlayMode);
        MinimizeChat.SetActive(wanted == ChatConsoleMode.ChatPlayMode);
        Background.Enabled = wanted != ChatConsoleMode.PlayMode;
        Lines.ScrollView.Draggable = Lines.Get<ScrollBarAutoHide>()!.Enabled = wanted != ChatConsoleMode.PlayMode;
        (Rect.Anchor, Rect.AnchoredPosition, Lines.MaxHeight) = ChatConsoleModes[wanted];
        Lines.ShowNewest();
        if (wanted == ChatConsoleMode.ChatPlayMode)
            InviteGuest();
    }
}

public enum ChatConsoleMode
{
    ChatLobbyMode = 0,

    /// <summary>Opened during play.</summary>
    ChatPlayMode = 1,

    PlayMode = 2,
}

/// <summary>Reports taps, including very short drags. Longer drags scroll the content.</summary>
public sealed class ConsoleDragAndTapHandler : Component, IPointerClick, IBeginDrag
{
    const double MinDragDurationForClick = 0.2;

    double dragStart;

    public event Action? OnClick;

    public void OnBeginDrag(PointerEvent e) => dragStart = Time.Real;

    public void OnPointerClick(PointerEvent e)
    {
        if (!e.IsDragging || Time.Real - dragStart < MinDragDurationForClick)
            OnClick?.Invoke();
    }
}
