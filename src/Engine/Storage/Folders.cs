namespace Pavuro.Engine;

/// <summary>Where the program keeps what it writes on this machine.</summary>
public static class Folders
{
    static string root = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData,
        Environment.SpecialFolderOption.DoNotVerify), "Pavuro");

    /// <summary>Settings that a player would miss.</summary>
    public static string Settings => root;

    /// <summary>What can be fetched again.</summary>
    public static string Cache => Path.Combine(root, "cache");

    /// <summary>Another place: for tests, and for several players on one machine.</summary>
    public static void Use(string folder)
    {
        root = folder;
        Preferences.Forget();
    }

    /// <summary>Writes a file so that a crash leaves the old one or the new one, never half of it.</summary>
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
