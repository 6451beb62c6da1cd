namespace Pavuro.Engine;

/// <summary>A picture that cameras draw into.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 24, int samples = 1) : Texture(width, height, true)
{
    public int DepthBits { get; } = depthBits;

    public int Samples { get; } = samples;
}
