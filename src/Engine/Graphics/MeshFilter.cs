namespace Pavuro.Engine;

/// <summary>Which mesh the renderer on the same object draws.</summary>
public sealed class MeshFilter : Component
{
    public Mesh? Mesh { get; set; }
}
