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
        if (OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out nint trim))
            Task.Run(() => ((delegate* unmanaged<nint, int>)trim)(0));
    }
}
