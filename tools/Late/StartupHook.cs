using System.Reflection;
using Pavuro.Late;

/// <summary>
/// Notes in the file that PAVURO_LATE names what the runtime had to compile while the game ran, so that the next build does it ahead.
/// </summary>
static class StartupHook
{
    /// <summary>The runtime calls it before the program begins: also before the SDK's own.</summary>
    internal static void Initialize()
    {
        if (Environment.GetEnvironmentVariable("PAVURO_LATE") is not { } file
            || Assembly.GetEntryAssembly()?.GetName().Name is not ("pavuro" or "Pavuro.Stage"))
            return;
        var late = new LateMethods();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => MethodList.Add(file, late.Take());
    }
}
