namespace Pavuro.Engine;

/// <summary>One call to the driver: the same part of a mesh with the same material, as often as it follows in the order.</summary>
struct Batch
{
    /// <summary>Null: quadrangles made for this camera.</summary>
    internal Mesh? Mesh;
    internal Material Material;
    internal Shader Shader;
    internal int Part;

    /// <summary>Which parts of the shader it needs.</summary>
    internal ProgramKind Needs;

    /// <summary>All that reach it, where it needs <see cref="ProgramKind.FewLamps"/>.</summary>
    internal LampSet Lamps;

    /// <summary>Number of the first object in <see cref="DrawList.Objects"/>.</summary>
    internal int First;

    /// <summary>Objects, or quadrangles from <see cref="FirstQuad"/> on.</summary>
    internal int Count;
    internal int FirstQuad;
    internal bool Mirrored, Skinned;

    /// <summary>Lies exactly on what something else has drawn already.</summary>
    internal bool IsOverlay;

    /// <summary>Who wants to know whether anything of it is seen.</summary>
    internal Renderer? Asks;

    /// <summary>Drawn only if something of its box is to be seen.</summary>
    internal Renderer? Waits;

    /// <summary>Only its depth counts; the colour comes later.</summary>
    internal bool OnlyDepth;

    internal readonly bool IsSameAs(in Batch other) =>
        ReferenceEquals(Mesh, other.Mesh) && ReferenceEquals(Material, other.Material) && ReferenceEquals(Shader, other.Shader)
            && (Part, First, Count, Mirrored) == (other.Part, other.First, other.Count, other.Mirrored);
}
