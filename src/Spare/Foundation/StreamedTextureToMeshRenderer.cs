namespace Pavuro.Spare;

/// <summary>Shows a streamed picture on one thing in the world, and on no other that shares its material.</summary>
public sealed class StreamedTextureToMeshRenderer : StreamingAssetT<Texture>
{
    public Renderer? MeshRenderer { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    /// <summary>After the address was changed.</summary>
    public void ReDownload() => Download_Cached(Url);

    protected override void OnAssetSet() => (MeshRenderer ?? Get<Renderer>())
        .OrNone()?.Material.SetTexture(ShaderTextureVariableName, Asset);
}

/// <summary>Gives a light its streamed glints: that of its own object or the nearest above unless another is set.</summary>
public sealed class StreamedFlareToLensFlare : StreamingAssetT<Flare>
{
    // Streamed as a picture, which is the glint at the light itself.
    static StreamedFlareToLensFlare() =>
        AssetBundle.AddKind<Flare>((name, file) =>
            Texture.Decode(file, name) is { } glint ? new(glint, new FlareSpot(0, 0.5f, Color.White)) : null);

    public LensFlare? LensFlare { get; set; }

    protected override void OnAssetSet()
    {
        if ((LensFlare ?? Object.GetAbove<LensFlare>()).OrNone() is { } flare)
            flare.Flare = Asset;
    }
}
