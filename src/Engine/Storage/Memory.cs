using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>What the program takes of the machine's memory.</summary>
public static unsafe class Memory
{
    /// <summary>
    /// Gives back what is left over, beside the game. In play hardly anything is collected, so what was needed to get there would stay for
    /// the whole evening.
    /// </summary>
    public static void GiveBack()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        // Drivers take a lot for compiling shaders, and the system's allocator keeps what they free.
        if (FindInAllocator("malloc_trim") is var trim and not 0)
            Task.Run(() => ((delegate* unmanaged<nint, int>)trim)(0));
    }

    /// <summary>So much of what native code frees stays with the program for its next wish.</summary>
    internal static void KeepFreed(int bytes)
    {
        const int KeptAtTheEnd = -1;
        if (FindInAllocator("mallopt") is var set and not 0)
            ((delegate* unmanaged<int, int, int>)set)(KeptAtTheEnd, bytes);
    }

    /// <summary>0 where the system has another one.</summary>
    static nint FindInAllocator(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out nint found) ? found : 0;
}
