namespace Pavuro.Client.Social;

/// <summary>Shows one dot after another while waiting for a response.</summary>
public sealed class PendingFriendRequestAnimation : Component
{
    double lastStep;
    int currentDot;

    /// <summary>Clips the dots. Initially it is beside them.</summary>
    public required Rect Mask { get; set; }

    /// <summary>All dots. A child of the mask that keeps its position.</summary>
    public required Rect Image { get; set; }

    /// <summary>The distance between two dots.</summary>
    public float MoveAmount { get; set; }

    /// <summary>In seconds.</summary>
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
