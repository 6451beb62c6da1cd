namespace Pavuro.Client.GameModes;

/// <summary>The number of stars that a thing asks for.</summary>
public sealed class StarDisplayObject : Component
{
    public TextMesh FrontText { get; set; } = null!;

    public TextMesh BackText { get; set; } = null!;

    public StreamedSharedMaterialHandler Shine { get; set; } = null!;

    public void SetAmount(int amount) => FrontText.Value = BackText.Value = $"{amount}";

    protected override void Start() => Shine.StartTextureStreaming();
}
