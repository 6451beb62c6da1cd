namespace Pavuro.Client.GameModes;

/// <summary>The price over a thing that costs coins.</summary>
public sealed class GameCoinDisplayObject : Component
{
    public TextMesh TextMesh1 { get; set; } = null!;

    /// <summary>The same, seen from behind.</summary>
    public TextMesh TextMesh2 { get; set; } = null!;

    public SceneObject CoinMesh { get; set; } = null!;

    public void SetAmount(int amount) => TextMesh1.Value = TextMesh2.Value = $"{amount}";
}
