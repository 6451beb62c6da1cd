namespace Pavuro.Client.GameModes;

/// <summary>Places an element next to the game's meters, or below them if there isn't enough space.</summary>
public sealed class BesideMeters : Component
{
    /// <summary>The vertical distance between the two positions.</summary>
    const float Distance = 72;

    float beside;

    /// <summary>The game's meters.</summary>
    public required Rect Meters { get; set; }

    protected override void Start() => beside = Rect.AnchoredPosition.Y;

    protected override void LateUpdate()
    {
        bool isCrowded = Meters.ToScreen(Meters.Min).X < Rect.ToScreen(Rect.Max).X;
        Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = isCrowded ? beside - Distance : beside };
    }
}
