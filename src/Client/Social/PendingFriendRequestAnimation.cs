namespace Pavuro.Client.Social;

/// <summary>Uncovers one dot after the other as long as an answer is awaited.</summary>
public sealed class PendingFriendRequestAnimation : Component
{
    double lastStep;
    int currentDot;

    /// <summary>Through which the dots are seen. At first it stands beside them.</summary>
    public required Rect Mask { get; set; }

    /// <summary>All dots. Lies in the mask, and stands still.</summary>
    public required Rect Image { get; set; }

    /// <summary>From one dot to the next.</summary>
    public float MoveAmount { get; set; }

    /// <summary>Seconds.</summary>
    public float DotAnimationCooldown { get; set; } = 0.4f;

    public int DotAmount { get; set; } = 3;

    protected override void Update()
    {
        if (Time.Real <= lastStep + DotAnimationCooldown)
            return;
        lastStep = Time.Real;
        bool isFull = currentDot == DotAmount;
        Move(isFull ? -MoveAmount * DotAmount : MoveAmount);
        currentDot = isFull ? 0 : currentDot + 1;
    }

    void Move(float way)
    {
        Mask.AnchoredPosition += new Vector2(way, 0);
        Image.AnchoredPosition -= new Vector2(way, 0);
    }
}
