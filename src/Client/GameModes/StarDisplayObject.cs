/*
 * Writes one number to the front and back texts, so both sides always match, and starts streaming
 * the shine's texture on Start.
 */
namespace Pavuro.Client.GameModes;

/// <summary>The number of stars that an object requires.</summary>
public sealed class StarDisplayObject : Component
{
    public required TextMesh FrontText { get; set; }

    public required TextMesh BackText { get; set; }

    public required StreamedSharedMaterialHandler Shine { get; set; }

    public void SetAmount(int amount) => FrontText.Value = BackText.Value = $"{amount}";

    protected override void Start() => Shine.StartTextureStreaming();
}
