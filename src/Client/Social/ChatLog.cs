using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>
/// The latest chat messages and game messages of the session that the player can see. Keeps them while no screen shows them.
/// </summary>
public sealed class ChatLog
{
    public const int MaxLines = 50;

    const int MaxWarningLength = 1536;

    readonly Queue<ChatLine> lines = [];

    public event Action<ChatLine>? OnLineAdded;

    /// <summary>The oldest line is first.</summary>
    public IReadOnlyCollection<ChatLine> Lines => lines;

    /// <summary>The newest line that a screen has shown.</summary>
    public ChatLine? Seen { get; set; }

    /// <summary>Nearby chat isn't added here, because it depends on the distance to the speaker.</summary>
    public void ReceiveMessage(QBGameMsgType type, IDictionary<byte, object?> message)
    {
        if (type is not (QBGameMsgType.AdminMsg or QBGameMsgType.Warning or QBGameMsgType.Chat or QBGameMsgType.TeamChat
            or QBGameMsgType.SayChat))
            return;
        string text = (string)message[GameMessages.Text]!;
        if (type is QBGameMsgType.AdminMsg or QBGameMsgType.Warning)
        {
            Add(new(type, type == QBGameMsgType.Warning ? ChatText.Cut(text, MaxWarningLength) : text));
            return;
        }
        // The player may have left before the message arrived.
        if (!QBGameControllerBase.Game.QBPlayerContainer.TryGetValue((int)message[GameMessages.Actor]!, out var speaker))
            return;
        // The speaker may have changed teams.
        if (type == QBGameMsgType.TeamChat && speaker.Team != QBGameControllerBase.LocalPlayer.Team)
            return;
        var line = new ChatLine(type, text, speaker);
        if (type == QBGameMsgType.SayChat)
            SayChatBubbleVisibilityManager.OnSayChatMessageRecieved.All?.Invoke(line);
        else
            Add(line);
    }

    internal void Add(ChatLine line)
    {
        if (lines.Count == MaxLines)
            lines.Dequeue();
        lines.Enqueue(line);
        OnLineAdded?.Invoke(line);
    }
}

/// <param name="Text">As sent by the server: text written by players may contain markup.</param>
/// <param name="Speaker">Null for messages of the game.</param>
public sealed record ChatLine(QBGameMsgType Type, string Text, QBPlayer? Speaker = null)
{
    /// <summary>The speaker's team when the message was received.</summary>
    public QBTeam Team { get; } = Speaker?.Team ?? QBTeam.None;
}
