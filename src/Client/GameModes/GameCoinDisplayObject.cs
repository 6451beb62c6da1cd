namespace Pavuro.Client.GameModes;

/// <summary>The price above an object that costs coins.</summary>
public sealed class GameCoinDisplayObject : Component
{
    public required TextMesh TextMesh1 { get; set; }

    /// <summary>The same text for the back.</summary>
    public required TextMesh TextMesh2 { get; set; }

    public required SceneObject CoinMesh { get; set; }

    public void SetAmount(int amount) => TextMesh1.Value = TextMesh2.Value = $"{amount}";
}
