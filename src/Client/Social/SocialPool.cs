using Pavuro.Client.World;

namespace Pavuro.Client.Social;

/// <summary>What the pool holds for chat.</summary>
public static class SocialPool
{
    extension(TemplatePool pool)
    {
        public ChatBubble ChatBubble { get => pool.Get<ChatBubble>(); set => pool.Set(value); }
    }
}
