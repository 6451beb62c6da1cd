using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>An image for the interface: a texture or a part of one.</summary>
public sealed class Sprite(Texture texture) : Asset
{
    readonly (Vector2 Min, Vector2 Size)? region;

    public Texture Texture { get; } = texture;

    /// <summary>The lower left corner and the size of the part, in pixels. By default, the whole texture.</summary>
    public (Vector2 Min, Vector2 Size) Region
    {
        // Evaluated late, because the size of a texture from a file is only known after it was read.
        get => region ?? (default, new(Texture.Width, Texture.Height));
        init => region = value;
    }

    /// <summary>Pixels at the edges that keep their size when the image is stretched.</summary>
    public Edges Border { get; init; }

    /// <summary>The pivot, as fractions of the size.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    [return: NotNullIfNotNull(nameof(texture))]
    public static implicit operator Sprite?(Texture? texture) => texture is null ? null : new(texture);
}
