namespace Pavuro.Spare;

/// <summary>Sets a streamed texture on one renderer, without changing others that share its material.</summary>
public sealed class StreamedTextureToMeshRenderer : StreamingAssetT<Texture>
{
    public Renderer? MeshRenderer { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    /// <summary>Call after changing the URL.</summary>
    public void ReDownload() => Download_Cached(Url);

    protected override void OnAssetSet() => (MeshRenderer ?? Get<Renderer>())
        .OrNull()?.Material.SetTexture(ShaderTextureVariableName, Asset);
}

/// <summary>Sets the streamed flare of a light: by default that of its own object, or the nearest above.</summary>
public sealed class StreamedFlareToLensFlare : StreamingAssetT<Flare>
{
    // Streamed as an image, which is shown at the position of the light.
    static StreamedFlareToLensFlare() =>
        AssetBundle.AddKind<Flare>((name, file) =>
            Texture.Decode(file, name) is { } glint ? new(glint, new FlareSpot(0, 0.5f, Color.White)) : null);

    public LensFlare? LensFlare { get; set; }

    protected override void OnAssetSet()
    {
        if ((LensFlare ?? Object.GetAbove<LensFlare>()).OrNull() is { } flare)
            flare.Flare = Asset;
    }
}
