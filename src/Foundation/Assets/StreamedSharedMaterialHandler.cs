namespace Pavuro.Foundation;

/// <summary>
/// On things that show a streamed picture on a material they share: whichever comes first has it fetched, once for the session.
/// </summary>
public sealed class StreamedSharedMaterialHandler : Component
{
    static bool streamComponentSet;

    /// <summary>An object with a <see cref="StreamedTextureToSharedMaterial"/>.</summary>
    public SceneObject? StreamedTextureToSharedMaterialTemplate { get; set; }

    public static void Reset() => streamComponentSet = false;

    public void StartTextureStreaming()
    {
        if (streamComponentSet || StreamedTextureToSharedMaterialTemplate.OrNone() is not { } template || StreamingAssetManager.Current.OrNone() is not { } manager)
            return;
        streamComponentSet = true;
        manager.Instantiate(template);
    }
}
