namespace Pavuro.Foundation;

/// <summary>Shows a streamed picture on everything with one material.</summary>
public sealed class StreamedTextureToSharedMaterial : StreamingAssetT<Texture>
{
    public required Material Material { get; set; }

    public string ShaderTextureVariableName { get; set; } = "_MainTex";

    protected override void OnAssetSet() => Material.SetTexture(ShaderTextureVariableName, Asset);
}

/// <summary>
/// On things that show a streamed picture on a material they share: whichever comes first has it fetched, once for the session.
/// </summary>
public sealed class StreamedSharedMaterialHandler : Component
{
    /// <summary>An object with a <see cref="StreamedTextureToSharedMaterial"/>.</summary>
    public required SceneObject StreamedTextureToSharedMaterialTemplate { get; set; }

    public void StartTextureStreaming()
    {
        ref bool isStreamed = ref SessionState.Get<Kept>().IsStreamed;
        if (isStreamed || StreamingAssetManager.Current.OrNone() is not { } manager)
            return;
        isStreamed = true;
        manager.Instantiate(StreamedTextureToSharedMaterialTemplate);
    }

    sealed class Kept
    {
        public bool IsStreamed;
    }
}
