/*
 * Formats counts and values as culture-independent text, which one shared writer appends to a file
 * that it rotates by size.
 */
using System.Globalization;

namespace Pavuro.Foundation;

/// <summary>Keeps statistics on this machine, one line each: time, name, number.</summary>
public sealed class StatisticsFile : IStatisticsClient
{
    const long LargestFile = 1 << 20;

    public static string Path => System.IO.Path.Combine(Folders.Settings, "statistics.txt");

    /// <summary>
    /// The plus sign marks counts: 3 becomes +3, a value of 3 stays 3.
    /// </summary>
    public void PostCount(string name, int count) => Write(name, "+" + count.ToString(CultureInfo.InvariantCulture));

    public void PostValue(string name, float value) => Write(name, value.ToString(CultureInfo.InvariantCulture));

    static void Write(string name, string number)
    {
        Directory.CreateDirectory(Folders.Settings);
        // Checked before appending, so the file can slightly exceed 1,048,576 bytes; moving it
        // discards the previous .old file.
        if (File.Exists(Path) && new FileInfo(Path).Length > LargestFile)
            File.Move(Path, Path + ".old", overwrite: true);
        File.AppendAllText(Path, $"{DateTime.UtcNow.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)} {name} {number}\n");
    }
}
