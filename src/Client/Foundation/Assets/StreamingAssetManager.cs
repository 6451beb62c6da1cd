namespace Pavuro.Client.Foundation;

/// <summary>The place for streaming components that belong to no single thing in the world.</summary>
public sealed class StreamingAssetManager : Component
{
    public SceneObject Instantiate(SceneObject template) => template.Copy(Object);
}
