using System.Collections.Concurrent;

namespace Pavuro.Engine;

/// <summary>Memory of the GPU. Resources without references are freed at the start of the next frame.</summary>
abstract class GpuResource(GraphicsDevice device)
{
    static readonly ConcurrentQueue<GpuResource> lost = new();

    bool freed;

    /// <summary>False for resources of an earlier window, which were destroyed with its context.</summary>
    internal bool BelongsTo(GraphicsDevice current) => ReferenceEquals(device, current);

    ~GpuResource()
    {
        if (!freed)
            lost.Enqueue(this);
    }

    /// <summary>Must run on the main thread, because only that may use the GPU.</summary>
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
