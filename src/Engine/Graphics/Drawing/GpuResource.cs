using System.Collections.Concurrent;

namespace Pavuro.Engine;

/// <summary>Memory of the graphics card. What nobody refers to any more is freed at the start of the next frame.</summary>
abstract class GpuResource
{
    static readonly ConcurrentQueue<GpuResource> lost = new();

    bool freed;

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
        if (GraphicsDevice.Current is { } device)
            Delete(device);
    }

    protected abstract void Delete(GraphicsDevice device);

    internal static void FreeLost()
    {
        while (lost.TryDequeue(out var resource))
            resource.Free();
    }
}
