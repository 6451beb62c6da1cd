/*
 * Gives the template pool its chat bubble, a white panel with wrapping text and a small tail at
 * the bottom.
 */
using Pavuro.Client.Social;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>What is said in the world.</summary>
static class ChatTemplates
{
    internal static void Fill(TemplatePool pool) => pool.ChatBubble = Bubble();

    static ChatBubble Bubble()
    {
        var (text, tail) = (new Label("Message") { Look = TextLook.Body, Color = "#1B2430", Plain = true, Wraps = true },
            new Picture("Tail") { Anchor = Anchor.Bottom, Size = new(16, 16), Color = Color.White, Radius = 4 });
        var bubble = new Panel("ChatBubble") { Color = Color.White, Children = { text, tail } };
        // Add returns the component, so the pool holds the ChatBubble and not the panel around it.
        return bubble.Add(new ChatBubble { MessageComponent = text, ExtenderComponent = tail, PopUpSound = Assets.Sound("interface/message") });
    }
}
