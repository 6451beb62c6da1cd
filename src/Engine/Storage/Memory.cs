using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>Controls how much memory the program uses.</summary>
public static unsafe class Memory
{
    /// <summary>
    /// Returns unused memory to the system, in the background. Little garbage is collected during the game, so the memory used for loading
    /// would otherwise stay allocated for the whole session.
    /// </summary>
    public static void GiveBack()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        // Drivers need a lot of memory for compiling shaders, and the system's allocator retains it after they free it.
        if (FindInAllocator("malloc_trim") is var trim and not 0)
            Task.Run(() => ((delegate* unmanaged<nint, int>)trim)(0));
    }

    /// <summary>Sets how many bytes freed by native code the program retains for later allocations.</summary>
    internal static void KeepFreed(int bytes)
    {
        const int KeptAtTheEnd = -1;
        if (FindInAllocator("mallopt") is var set and not 0)
            ((delegate* unmanaged<int, int, int>)set)(KeptAtTheEnd, bytes);
    }

    /// <summary>Returns 0 if the system has a different allocator.</summary>
    static nint FindInAllocator(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out nint found) ? found : 0;
}
