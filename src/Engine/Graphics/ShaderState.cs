namespace Pavuro.Engine;

/// <summary>How a shader's pixels meet what is there already.</summary>
public sealed record ShaderState
{
    public static readonly ShaderState Solid = new();

    /// <summary>See-through: drawn after the solid things, farthest first, and hides nothing behind it.</summary>
    public static readonly ShaderState Fade = new() { Blend = BlendMode.Alpha, DepthWrite = false };

    /// <summary>Adds its light.</summary>
    public static readonly ShaderState Glow = new() { Blend = BlendMode.Add, DepthWrite = false };

    /// <summary>A solid thing that fades: through its front one sees what is behind it, but nothing of its own inside or back.</summary>
    public static readonly ShaderState Faded = Solid with { Blend = BlendMode.Alpha, HidesItself = true };

    internal static readonly ShaderState OnlyDepth = Solid with { ColorWrite = false };

    /// <summary>Leaves no trace; only counts what would come through.</summary>
    internal static readonly ShaderState OnlyAsks = OnlyDepth with { DepthWrite = false };

    public BlendMode Blend { get; init; }

    /// <summary>Off: visible through walls.</summary>
    public bool DepthTest { get; init; } = true;

    /// <summary>Shows nothing but what lies behind other things.</summary>
    public bool OnlyBehind { get; init; }

    public bool DepthWrite { get; init; } = true;

    internal bool ColorWrite { get; private init; } = true;

    /// <summary>
    /// Its depth is drawn first, a hair too far away, and then one colour in front of that. It throws as much shade as if it were solid.
    /// </summary>
    internal bool HidesItself { get; private init; }

    /// <summary>Only the clockwise side shows.</summary>
    public bool OneSided { get; init; } = true;

    /// <summary>The fragment stage discards pixels, so shadows need it too.</summary>
    public bool Cutout { get; init; }
}

public enum BlendMode
{
    None,
    Alpha,
    Add,
    Multiply,

    /// <summary>Alpha, for colours that are multiplied with it already.</summary>
    Premultiplied,
}
