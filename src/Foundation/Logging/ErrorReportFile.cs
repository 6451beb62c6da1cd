/*
 * Appends each error report as a block of text to errors.txt in the settings folder: time in UTC,
 * kind and message, then the stack trace, tags and extras, and an empty line.
 */
using System.Globalization;
using System.Text;

namespace Pavuro.Foundation;

/// <summary>Saves error reports to a file on this machine.</summary>
public sealed class ErrorReportFile : IErrorReportClient
{
    /// <summary>
    /// In bytes: 1,048,576. The size is checked before appending, so the last report can take the
    /// file beyond it.
    /// </summary>
    const long MaxFileSize = 1 << 20;

    public static string Path => System.IO.Path.Combine(Folders.Settings, "errors.txt");

    public void Send(ErrorReport report)
    {
        var text = new StringBuilder();
        text.AppendLine(CultureInfo.InvariantCulture, $"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss} {report.LogType}: {report.Message}")
            .AppendLine(report.StackTrace);
        foreach (var (name, value) in report.Tags.Concat(report.Extra))
            text.AppendLine(CultureInfo.InvariantCulture, $"{name}: {value}");
        try
        {
            Directory.CreateDirectory(Folders.Settings);
            // Replaces the previous .old file, so at most two files remain.
            if (File.Exists(Path) && new FileInfo(Path).Length > MaxFileSize)
                File.Move(Path, Path + ".old", overwrite: true);
            File.AppendAllText(Path, text.AppendLine().ToString());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // File errors end here, but other exceptions reach the caller.
            Log.Warning($"Couldn't save the error report: {exception.Message}");
        }
    }

    /// <summary>
    /// Send closes the file each time, so nothing is left to flush.
    /// </summary>
    public void Dispose()
    {
    }
}
