/*
 * Keeps one bubble per speaking player. ShowChatBubble creates or reuses it when the chat log gets
 * a line, and Place moves all bubbles each frame and destroys those that have finished. Disabling
 * the component unsubscribes it and destroys the rest.
 */
using Pavuro.Client.Session;
using Pavuro.Client.Social;

namespace Pavuro.Client.SocialScreens;

/// <summary>Shows the messages of nearby players above their heads.</summary>
public sealed class ChatBubbleController : Component
{
    readonly Dictionary<QBPlayer, ChatBubble> bubbles = [];
    /// <summary>
    /// Filled and emptied within each call of Place; kept as a field so that the list is reused
    /// between frames.
    /// </summary>
    readonly List<QBPlayer> silent = [];

    public required ChatBubble BubbleTemplate { get; set; }

    /// <summary>Called every frame, after all avatars have moved.</summary>
    internal void Place()
    {
        foreach (var (speaker, bubble) in bubbles)
            if (!bubble.Place(speaker))
                silent.Add(speaker);
        foreach (var speaker in silent)
        {
            bubbles.Remove(speaker, out var bubble);
            bubble!.Object.Destroy();
        }
        silent.Clear();
    }

    protected override void OnEnable()
    {
        SessionState.Set(this);
        QBGameControllerBase.ChatLog.OnLineAdded += ShowChatBubble;
    }

    protected override void OnDisable()
    {
        QBGameControllerBase.ChatLog.OnLineAdded -= ShowChatBubble;
        foreach (var bubble in bubbles.Values)
            bubble.Object.Destroy();
        // Without this, enabling the component again would start with destroyed bubbles.
        bubbles.Clear();
    }

    void ShowChatBubble(ChatLine line)
    {
        if (line is not { Type: QBGameMsgType.SayChat, Speaker: { } speaker })
            return;
        // A player who is still speaking keeps the same bubble, and Say replaces its text.
        if (!bubbles.TryGetValue(speaker, out var bubble))
            bubbles.Add(speaker, bubble = BubbleTemplate.Object.Copy(Object).Get<ChatBubble>()!);
        // The newest bubble is in front.
        bubble.Object.SiblingIndex = int.MaxValue;
        bubble.Say(line.Text);
    }
}
