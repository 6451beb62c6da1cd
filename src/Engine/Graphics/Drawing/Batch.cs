namespace Pavuro.Engine;

/// <summary>A draw call: the same part of a mesh with the same material, for as many objects as follow each other in the order.</summary>
struct Batch
{
    /// <summary>Null for quads that are created for this camera.</summary>
    internal Mesh? Mesh;
    internal Material Material;
    internal Shader Shader;
    internal int Part;

    /// <summary>The parts of the shader that it needs.</summary>
    internal ShaderVariant Needs;

    /// <summary>All lights that reach it, if it needs <see cref="ShaderVariant.FewLights"/>.</summary>
    internal LightSet Lamps;

    /// <summary>The index of the first object in <see cref="DrawList.Objects"/>.</summary>
    internal int First;

    /// <summary>The number of objects, or of quads from <see cref="FirstQuad"/> on.</summary>
    internal int Count;
    internal int FirstQuad;
    internal bool Mirrored, Skinned;

    /// <summary>Whether it is exactly on the surface of something that was drawn before.</summary>
    internal bool IsOverlay;

    /// <summary>The renderer that needs to know whether any of it is visible.</summary>
    internal Renderer? Asks;

    /// <summary>If set, it is only drawn if any part of this renderer's box is visible.</summary>
    internal Renderer? Waits;

    /// <summary>Only writes the depth. The color is drawn later.</summary>
    internal bool OnlyDepth;

    internal readonly bool IsSameAs(in Batch other) =>
        ReferenceEquals(Mesh, other.Mesh) && ReferenceEquals(Material, other.Material) && ReferenceEquals(Shader, other.Shader)
            && (Part, First, Count, Mirrored) == (other.Part, other.First, other.Count, other.Mirrored);
}
