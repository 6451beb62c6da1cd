namespace Pavuro.Foundation;

/// <summary>Shows a streamed picture on one thing in the world, and on no other that shares its material.</summary>
public sealed class StreamedTextureToMeshRenderer : StreamingAssetT<Texture>
{
    public Renderer? MeshRenderer { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    /// <summary>After the address was changed.</summary>
    public void ReDownload() => Download_Cached(Url);

    protected override void OnAssetSet() => (MeshRenderer ?? Get<Renderer>()).OrNone()?.Material.SetTexture(ShaderTextureVariableName, Asset);
}
