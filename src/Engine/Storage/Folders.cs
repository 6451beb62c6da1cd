namespace Pavuro.Engine;

/// <summary>The folders in which the program stores files on this machine.</summary>
public static class Folders
{
    static string root = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData,
        Environment.SpecialFolderOption.DoNotVerify), "Pavuro");

    /// <summary>Settings that players would miss.</summary>
    public static string Settings => root;

    /// <summary>Files that can be downloaded again.</summary>
    public static string Cache => Path.Combine(root, "cache");

    /// <summary>Sets another folder, for tests and for several players on one machine.</summary>
    public static void Use(string folder)
    {
        root = folder;
        Preferences.Forget();
    }

    /// <summary>Writes a file atomically: after a crash there is either the old or the new file, never a partial one.</summary>
    public static void WriteWhole(string path, ReadOnlySpan<byte> content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string draft = $"{path}.{Guid.NewGuid():N}.new";
        try
        {
            using (var file = File.Create(draft))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            File.Move(draft, path, overwrite: true);
        }
        catch
        {
            File.Delete(draft);
            throw;
        }
    }
}
