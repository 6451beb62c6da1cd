namespace Pavuro.Foundation;

/// <summary>Shows a streamed texture on all objects that share a material.</summary>
public sealed class StreamedTextureToSharedMaterial : StreamingAssetT<Texture>
{
    public required Material Material { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    protected override void OnAssetSet() => Material.SetTexture(ShaderTextureVariableName, Asset);
}

/// <summary>
/// Attached to objects that show a streamed texture on a shared material. The first one starts the download, once per session.
/// </summary>
public sealed class StreamedSharedMaterialHandler : Component
{
    /// <summary>An object with a <see cref="StreamedTextureToSharedMaterial"/>.</summary>
    public required SceneObject StreamedTextureToSharedMaterialTemplate { get; set; }

    public void StartTextureStreaming()
    {
        ref bool isStreamed = ref SessionState.Get<PerSession>().IsStreamed;
        if (isStreamed || StreamingAssetManager.Current.OrNull() is not { } manager)
            return;
        isStreamed = true;
        manager.Instantiate(StreamedTextureToSharedMaterialTemplate);
    }

    sealed class PerSession
    {
        public bool IsStreamed;
    }
}
