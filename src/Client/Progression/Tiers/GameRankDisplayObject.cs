namespace Pavuro.Client.Progression;

/// <summary>The tier that a thing asks for.</summary>
public sealed class GameRankDisplayObject : Component
{
    public TextMesh FrontText { get; set; } = null!;

    public TextMesh BackText { get; set; } = null!;

    public void SetAmount(int amount) => FrontText.Value = BackText.Value = $"{amount}";
}
