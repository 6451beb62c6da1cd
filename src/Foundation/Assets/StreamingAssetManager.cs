namespace Pavuro.Foundation;

/// <summary>The place for streaming components that belong to no single thing in the world.</summary>
public sealed class StreamingAssetManager : Component
{
    public static StreamingAssetManager? Current { get; set; }

    public SceneObject Instantiate(SceneObject template) => template.Copy(Object);
}
