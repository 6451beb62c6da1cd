namespace Pavuro.Client.GameModes;

/// <summary>Places the player's meters next to those of the game, or below them if there isn't enough space.</summary>
public sealed class MetersBelow : Component
{
    float beside;

    /// <summary>The game's meters.</summary>
    public required Rect Others { get; set; }

    /// <summary>The vertical distance between the two positions.</summary>
    public float Distance { get; set; }

    protected override void Start() => beside = Rect.AnchoredPosition.Y;

    protected override void LateUpdate()
    {
        bool isCrowded = Others.ToScreen(Others.Min).X < Rect.ToScreen(Rect.Max).X;
        Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = isCrowded ? beside - Distance : beside };
    }
}
