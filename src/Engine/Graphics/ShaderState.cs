namespace Pavuro.Engine;

/// <summary>How a shader's pixels are combined with the existing image.</summary>
public sealed record ShaderState
{
    public static readonly ShaderState Solid = new();

    /// <summary>Transparent: drawn after the opaque objects, farthest first, and hides nothing behind it.</summary>
    public static readonly ShaderState Fade = new() { Blend = BlendMode.Alpha, DepthWrite = false };

    /// <summary>Adds its color to the image.</summary>
    public static readonly ShaderState Glow = new() { Blend = BlendMode.Add, DepthWrite = false };

    /// <summary>For opaque objects that fade out: what is behind them becomes visible, but not their own inside or back.</summary>
    public static readonly ShaderState Faded = Solid with { Blend = BlendMode.Alpha, HidesItself = true };

    internal static readonly ShaderState OnlyDepth = Solid with { ColorWrite = false };

    /// <summary>Draws nothing visible. Only used for occlusion queries.</summary>
    internal static readonly ShaderState OnlyAsks = OnlyDepth with { DepthWrite = false };

    public BlendMode Blend { get; init; }

    /// <summary>If false, it is visible through walls.</summary>
    public bool DepthTest { get; init; } = true;

    /// <summary>Only draws what is behind other objects.</summary>
    public bool OnlyBehind { get; init; }

    public bool DepthWrite { get; init; } = true;

    internal bool ColorWrite { get; private init; } = true;

    /// <summary>
    /// Draws the depth first, slightly too far away, and then a single layer of color in front of it. Casts the same shadow as an opaque
    /// object.
    /// </summary>
    internal bool HidesItself { get; private init; }

    /// <summary>Whether triangles are only visible from the side where they are clockwise.</summary>
    public bool OneSided { get; init; } = true;

    /// <summary>Whether the fragment stage discards pixels. If so, shadows need it, too.</summary>
    public bool Cutout { get; init; }
}

public enum BlendMode
{
    None,
    Alpha,
    Add,
    Multiply,

    /// <summary>Like <see cref="Alpha"/>, for colors that are already multiplied with their alpha.</summary>
    Premultiplied,
}
