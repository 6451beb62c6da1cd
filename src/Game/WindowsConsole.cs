using System.Runtime.InteropServices;
using System.Text;
using Pavuro.Engine;

namespace Pavuro.Game;

/// <summary>
/// Closes the console that Windows opens for a program started with a double click. If the player closed it, the game would end.
/// </summary>
static class WindowsConsole
{
    static bool isClosed;

    /// <summary>Keeps a console that also belongs to another program, such as a shell, and writes UTF-8 to it.</summary>
    internal static void CloseOwn()
    {
        if (!OperatingSystem.IsWindows())
            return;
        isClosed = !Console.IsErrorRedirected && GetConsoleProcessList(new uint[2], 2) == 1 && FreeConsole();
        if (isClosed)
            AppDomain.CurrentDomain.UnhandledException += static (_, crash) => ReportError(((Exception)crash.ExceptionObject).Message);
        else
            Console.OutputEncoding = Encoding.UTF8;
    }

    /// <summary>Writes to the error output, or opens a message box if the console was closed.</summary>
    internal static void ReportError(string message)
    {
        if (isClosed)
            Window.ShowError("Pavuro", message);
        else
            Console.Error.WriteLine(message);
    }

    [DllImport("kernel32")]
    static extern uint GetConsoleProcessList(uint[] processes, uint capacity);

    [DllImport("kernel32")]
    static extern bool FreeConsole();
}
