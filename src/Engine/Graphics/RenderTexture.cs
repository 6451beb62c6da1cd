namespace Pavuro.Engine;

/// <summary>A texture with alpha that cameras draw into.</summary>
public sealed class RenderTexture(int width, int height, int samples = 1) : Texture(width, height, true)
{
    static readonly List<RenderTexture> resting = [];

    internal GpuTarget? GpuTarget;

    /// <summary>More than 1 enables antialiasing.</summary>
    public int Samples { get; } = samples;

    /// <summary>
    /// Returns a used texture with these properties, or a new one. Give it back with <see cref="Return"/>. It may still contain its last
    /// image.
    /// </summary>
    public static RenderTexture Take(int width, int height, int samples = 1)
    {
        int index = resting.FindLastIndex(other => other.Width == width && other.Height == height && other.Samples == samples);
        if (index < 0)
            return new(width, height, samples);
        var taken = resting[index];
        resting.RemoveAt(index);
        return taken;
    }

    public void Return()
    {
        if (IsDestroyed || resting.Contains(this))
            return;
        resting.Add(this);
        if (resting.Count > 24)
        {
            resting[0].Destroy();
            resting.RemoveAt(0);
        }
    }

    /// <summary>A copy of the current image as an ordinary texture. Transparent without a screen.</summary>
    public Texture Read() =>
        new(Width, Height, GraphicsDevice.Current is { } device ? Engine.GpuTarget.Of(this, device).Read(device) : null);

    private protected override void Released()
    {
        GpuTarget?.Free();
        GpuTarget = null;
    }
}
