namespace Pavuro.Foundation;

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

/// <summary>Shows a streamed picture on everything with one material: that of its own object's renderer unless another is set.</summary>
public sealed class StreamedTextureToSharedMaterial : StreamingAssetT<Texture>
{
    public Material? Material { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    protected override void OnAssetSet() => (Material ?? Get<Renderer>()?.SharedMaterial)
        .OrNone()?.SetTexture(ShaderTextureVariableName, Asset);
}

/// <summary>
/// On things that show a streamed picture on a material they share: whichever comes first has it fetched, once for the session.
/// </summary>
public sealed class StreamedSharedMaterialHandler : Component
{
    /// <summary>An object with a <see cref="StreamedTextureToSharedMaterial"/>.</summary>
    public SceneObject? StreamedTextureToSharedMaterialTemplate { get; set; }

    public void StartTextureStreaming()
    {
        ref bool isStreamed = ref SessionState.Get<Kept>().IsStreamed;
        if (isStreamed || StreamedTextureToSharedMaterialTemplate.OrNone() is not { } template
            || StreamingAssetManager.Current.OrNone() is not { } manager)
            return;
        isStreamed = true;
        manager.Instantiate(template);
    }

    sealed class Kept
    {
        public bool IsStreamed;
    }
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
