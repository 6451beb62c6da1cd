using System.Reflection;
using Pavuro.MethodRecorder;

/// <summary>
/// Writes the methods that the runtime had to compile during the game to the file in PAVURO_METHODS, so that the next build compiles them
/// ahead of time.
/// </summary>
static class StartupHook
{
    /// <summary>The runtime calls this before the program starts, and before the SDK's own hook.</summary>
    internal static void Initialize()
    {
        if (Environment.GetEnvironmentVariable("PAVURO_METHODS") is not { } file
            || Assembly.GetEntryAssembly()?.GetName().Name is not ("pavuro" or "Pavuro.Stage"))
            return;
        var late = new LateMethods();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => MethodList.Add(file, late.Take());
    }
}
