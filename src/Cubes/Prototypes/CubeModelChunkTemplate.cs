namespace Pavuro.Cubes;

/// <summary>The parts of a chunk's scene object.</summary>
public sealed class CubeModelChunkTemplate : Component
{
    public MeshFilter MeshFilter { get; set; } = null!;

    public MeshRenderer MeshRenderer { get; set; } = null!;

    public BoxCollider BoxCollider { get; set; } = null!;
}
