using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>
/// What was said where the player could hear it, and what the game has to tell him: the newest lines of the session. The screens that show
/// them come and go.
/// </summary>
public sealed class ChatLog
{
    public const int MostLines = 50;

    const int LongestWarning = 1536;

    readonly Queue<ChatLine> lines = [];

    public event Action<ChatLine>? OnLineAdded;

    /// <summary>The oldest first.</summary>
    public IReadOnlyCollection<ChatLine> Lines => lines;

    /// <summary>The newest that a screen has shown.</summary>
    public ChatLine? Seen { get; set; }

    /// <summary>What is said near the speaker waits for whoever knows where he stands.</summary>
    public void ReceiveMessage(QBGameMsgType type, IDictionary<byte, object?> message)
    {
        if (type is not (QBGameMsgType.AdminMsg or QBGameMsgType.Warning or QBGameMsgType.Chat or QBGameMsgType.TeamChat
            or QBGameMsgType.SayChat))
            return;
        string text = (string)message[GameMessages.Text]!;
        if (type is QBGameMsgType.AdminMsg or QBGameMsgType.Warning)
        {
            Add(new(type, type == QBGameMsgType.Warning ? ChatText.Cut(text, LongestWarning) : text));
            return;
        }
        // He may have left while his words were on their way.
        if (!QBGameControllerBase.Game.QBPlayerContainer.TryGetValue((int)message[GameMessages.Actor]!, out var speaker))
            return;
        // Or changed sides.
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
        if (lines.Count == MostLines)
            lines.Dequeue();
        lines.Enqueue(line);
        OnLineAdded?.Invoke(line);
    }
}

/// <param name="Text">As it was sent: what players write may be marked up.</param>
/// <param name="Speaker">Null when the game itself speaks.</param>
public sealed record ChatLine(QBGameMsgType Type, string Text, QBPlayer? Speaker = null)
{
    /// <summary>At that time.</summary>
    public QBTeam Team { get; } = Speaker?.Team ?? QBTeam.None;
}
