namespace Pavuro.Client.GameModes;

/// <summary>The player's meters stand beside those of the game, and below them when those need the room.</summary>
public sealed class MetersBelow : Component
{
    float beside;

    /// <summary>The game's.</summary>
    public required Rect Others { get; set; }

    /// <summary>From there to below them.</summary>
    public float Distance { get; set; }

    protected override void Start() => beside = Rect.AnchoredPosition.Y;

    protected override void LateUpdate()
    {
        bool isCrowded = Others.ToScreen(Others.Min).X < Rect.ToScreen(Rect.Max).X;
        Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = isCrowded ? beside - Distance : beside };
    }
}
