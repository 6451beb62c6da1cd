namespace Pavuro.Foundation;

/// <summary>Hands the asset to whoever made the component.</summary>
public abstract class StreamedAssetToCallback<T> : StreamingAssetT<T> where T : class
{
    public Action<T>? onAssetSet;

    protected override void OnAssetSet() => onAssetSet?.Invoke(Asset!);
}
