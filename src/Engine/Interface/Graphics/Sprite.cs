using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A picture for the interface: a texture or a part of one.</summary>
public sealed class Sprite(Texture texture) : Asset
{
    readonly (Vector2 Min, Vector2 Size)? region;

    public Texture Texture { get; } = texture;

    /// <summary>Lower left corner and size of the part, in pixels; the whole texture unless set.</summary>
    public (Vector2 Min, Vector2 Size) Region
    {
        // Asked late: the size of a texture from a file is known only when it is read.
        get => region ?? (default, new(Texture.Width, Texture.Height));
        init => region = value;
    }

    /// <summary>Pixels at the sides that keep their size when the picture is stretched.</summary>
    public Edges Border { get; init; }

    /// <summary>Its middle point, as fractions of the size.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    [return: NotNullIfNotNull(nameof(texture))]
    public static implicit operator Sprite?(Texture? texture) => texture is null ? null : new(texture);
}
