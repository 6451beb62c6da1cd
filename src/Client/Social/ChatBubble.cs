namespace Pavuro.Client.Social;

/// <summary>What somebody has just said, over the head.</summary>
public sealed class ChatBubble : Component
{
    public Text MessageComponent { get; set; } = null!;

    public bool AutoSize { get; set; } = true;

    public Vector2 MessageMinimumSize { get; set; } = new(60, 30);

    public float MessageWrapWidth { get; set; } = 300;

    /// <summary>The tail.</summary>
    public Image ExtenderComponent { get; set; } = null!;

    public AudioClip? PopUpSound { get; set; }
}
