using Pavuro.Client.Cubes;

namespace Pavuro.Content;

/// <summary>What cube models are shown with.</summary>
public static class CubeModelTemplates
{
    /// <summary>One chunk of a model.</summary>
    public static SceneObject Chunk()
    {
        var (filter, renderer, collider) = (new MeshFilter(), new MeshRenderer(), new BoxCollider());
        return new("CubeModelChunk")
        {
            Components = { filter, renderer, collider, new CubeModelChunkTemplate { MeshFilter = filter, MeshRenderer = renderer, BoxCollider = collider } },
        };
    }
}
