namespace Pavuro.Engine;

/// <summary>A picture that cameras draw into, with alpha kept.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 24, int samples = 1) : Texture(width, height, true)
{
    static readonly List<RenderTexture> resting = [];

    internal GpuTarget? GpuTarget;

    public int DepthBits { get; } = depthBits;

    /// <summary>More than 1 smooths edges.</summary>
    public int Samples { get; } = samples;

    /// <summary>
    /// One that served before, if there is one of this kind; give it back with <see cref="Return"/>. It may still show its last picture.
    /// </summary>
    public static RenderTexture Take(int width, int height, int depthBits = 24, int samples = 1)
    {
        int index = resting.FindLastIndex(other =>
            other.Width == width && other.Height == height && other.DepthBits == depthBits && other.Samples == samples);
        if (index < 0)
            return new(width, height, depthBits, samples);
        var taken = resting[index];
        resting.RemoveAt(index);
        return taken;
    }

    public void Return()
    {
        if (IsGone || resting.Contains(this))
            return;
        resting.Add(this);
        if (resting.Count > 24)
        {
            resting[0].Destroy();
            resting.RemoveAt(0);
        }
    }

    /// <summary>An ordinary texture with what is on this one now; transparent without a screen.</summary>
    public Texture Read() =>
        new(Width, Height, GraphicsDevice.Current is { } device ? Engine.GpuTarget.Of(this, device).Read(device) : null);

    private protected override void Released()
    {
        GpuTarget?.Free();
        GpuTarget = null;
    }
}
