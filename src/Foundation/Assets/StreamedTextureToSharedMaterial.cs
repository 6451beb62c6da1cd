namespace Pavuro.Foundation;

/// <summary>Shows a streamed picture on everything with one material: that of its own object's renderer unless another is set.</summary>
public sealed class StreamedTextureToSharedMaterial : StreamingAssetT<Texture>
{
    public Material? Material { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    protected override void OnAssetSet() => (Material ?? Get<Renderer>()?.SharedMaterial).OrNone()?.SetTexture(ShaderTextureVariableName, Asset);
}
