namespace Pavuro.Foundation;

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
