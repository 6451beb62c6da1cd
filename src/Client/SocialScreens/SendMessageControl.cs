using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>
/// The input field for messages to all players, the team, or nearby players. Text that starts with a slash is a command, which isn't sent
/// to others. Messages only appear in the chat when the server sends them back.
/// </summary>
public sealed class SendMessageControl : Component
{
    static readonly Dictionary<string, QBGameMsgType> channels = new(StringComparer.OrdinalIgnoreCase)
    {
        ["/all"] = QBGameMsgType.Chat, ["/team"] = QBGameMsgType.TeamChat, ["/say"] = QBGameMsgType.SayChat,
    };

    /// <summary>When each of the latest messages was sent.</summary>
    readonly Queue<double> sentAt = [];

    QBGameMsgType selectedChat = QBGameMsgType.Chat;
    bool isSayChatIconVisible, hasSaid;
    QBNetworkGame? game;

    /// <summary>A line was handled. False if it was empty.</summary>
    public event Action<bool>? DoSend;

    /// <summary>The player exceeds the rate limit. The text stays in the field.</summary>
    public event Action? SpamWarning;

    /// <summary>Shows the selected channel.</summary>
    public required Text CurrentChat { get; set; }

    public required InputField InputField { get; set; }

    /// <summary>In this number of seconds, players can send one message more than <see cref="MaxMessagesPerInterval"/>.</summary>
    public float IntervalForMessages { get; set; } = 5;

    public int MaxMessagesPerInterval { get; set; } = 5;

    public Color SayChatColor { get; set; } = Color.White;

    static int TeamCount => QBGameControllerBase.Game.TeamManager.TeamCount;

    public void Send()
    {
        string text = ChatText.Clean(InputField.Value);
        bool isEmpty = string.IsNullOrWhiteSpace(text);
        if (!isEmpty && !IsInTime())
        {
            SpamWarning?.Invoke();
            return;
        }
        InputField.SetQuietly("");
        if (channels.TryGetValue(text, out var channel))
        {
            SwapChat(channel);
            return;
        }
        if (text.StartsWith('/'))
            ChatCommands.Run(text, this);
        else if (!isEmpty)
            Post(text);
        DoSend?.Invoke(!isEmpty);
    }

    /// <summary>Selects the next channel, and lets the player continue writing.</summary>
    public void SetToNextChat()
    {
        SwapChat(selectedChat switch
        {
            QBGameMsgType.Chat when TeamCount > 1 => QBGameMsgType.TeamChat,
            QBGameMsgType.SayChat => QBGameMsgType.Chat,
            _ => QBGameMsgType.SayChat,
        });
        InputField.Activate();
    }

    /// <summary>Ignores types that aren't channels, and the team channel if there are no teams.</summary>
    public void SwapChat(QBGameMsgType channel)
    {
        if (!channels.ContainsValue(channel) || channel == QBGameMsgType.TeamChat && TeamCount < 2)
            return;
        selectedChat = channel;
        ShowChannel();
    }

    protected override void OnCreate()
    {
        InputField.Changed += OnInputFieldChange;
        InputField.Submitted += _ => Send();
    }

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.TeamManager.OnTeamsUpdated += ShowChannel;
        game.QBPlayerContainer.OnPlayerListChanged += ShowChannel;
        ShowChannel();
    }

    /// <summary>Shows other players that this one is typing in the nearby chat, until the message is sent.</summary>
    protected override void Update()
    {
        hasSaid &= InputField.IsFocused && InputField.Value.Length == 0;
        ShowSayChatIcon(selectedChat == QBGameMsgType.SayChat && InputField.IsFocused && !hasSaid);
    }

    protected override void OnDisable()
    {
        ShowSayChatIcon(false);
        game!.TeamManager.OnTeamsUpdated -= ShowChannel;
        game!.QBPlayerContainer.OnPlayerListChanged -= ShowChannel;
    }

    /// <summary>The name of a channel followed by a space selects it.</summary>
    void OnInputFieldChange(string text)
    {
        if (text.EndsWith(' ') && channels.TryGetValue(text[..^1], out var channel))
        {
            InputField.SetQuietly("");
            SwapChat(channel);
        }
    }

    void Post(string text)
    {
        hasSaid = true;
        ShowSayChatIcon(false);
        QBGameControllerBase.OperationRequests.PostChatMsg(text, selectedChat);
    }

    bool IsInTime()
    {
        while (sentAt.TryPeek(out double first) && Time.Real - first > IntervalForMessages)
            sentAt.Dequeue();
        if (sentAt.Count > MaxMessagesPerInterval)
            return false;
        sentAt.Enqueue(Time.Real);
        return true;
    }

    void ShowSayChatIcon(bool isVisible)
    {
        // When the session ends, the chat is still open.
        if (isSayChatIconVisible == isVisible || QBGameControllerBase.GameOrNull is not { ConnState: QBConnState.Joined })
            return;
        isSayChatIconVisible = isVisible;
        QBGameControllerBase.OperationRequests.SetSayChatBubbleVisible(isVisible);
    }

    void ShowChannel()
    {
        // Only one team is left.
        if (selectedChat == QBGameMsgType.TeamChat && TeamCount < 2)
            selectedChat = QBGameMsgType.Chat;
        (CurrentChat.Value, CurrentChat.Color) = selectedChat switch
        {
            QBGameMsgType.TeamChat => (TM._("[ Team ]"), Styles.GetTeamTextColor(QBGameControllerBase.LocalPlayer.Team)),
            QBGameMsgType.SayChat => (TM._("[ Say ]"), SayChatColor),
            _ => (TM._("[ All ]"), Color.White),
        };
    }
}
