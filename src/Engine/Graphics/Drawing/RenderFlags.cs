namespace Pavuro.Engine;

/// <summary>What the drawing side must know of a renderer at a glance.</summary>
[Flags]
enum RenderFlags : byte
{
    None = 0,
    CastsShadow = 1,
    Seen = 2,

    /// <summary>Scaled by a negative number: its triangles turn the other way.</summary>
    Mirrored = 4,
    Skinned = 8,

    /// <summary>Makes its quadrangles anew for each camera.</summary>
    Dynamic = 16,
}
