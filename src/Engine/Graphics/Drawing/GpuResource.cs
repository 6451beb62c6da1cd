using System.Collections.Concurrent;

namespace Pavuro.Engine;

/// <summary>Memory of the graphics card. What nobody refers to any more is freed at the start of the next frame.</summary>
abstract class GpuResource(GraphicsDevice device)
{
    static readonly ConcurrentQueue<GpuResource> lost = new();

    bool freed;

    /// <summary>False for what an earlier window left behind: it is gone with its context.</summary>
    internal bool BelongsTo(GraphicsDevice current) => ReferenceEquals(device, current);

    ~GpuResource()
    {
        if (!freed)
            lost.Enqueue(this);
    }

    /// <summary>For the main thread: it alone may talk to the card.</summary>
    internal void Free()
    {
        if (freed)
            return;
        freed = true;
        GC.SuppressFinalize(this);
        if (ReferenceEquals(GraphicsDevice.Current, device))
            Delete(device);
    }

    protected abstract void Delete(GraphicsDevice device);

    internal static void FreeLost()
    {
        while (lost.TryDequeue(out var resource))
            resource.Free();
    }
}
