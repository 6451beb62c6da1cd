using System.IO.Compression;
using System.Security.Cryptography;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A whole world in one compressed file, without the data of a running game.</summary>
public static class WorldFile
{
    const string Extension = ".world";

    /// <summary>The names of the worlds that come with the server. A separate program creates them.</summary>
    public static readonly string[] Included =
        [.. typeof(WorldFile).Assembly.GetManifestResourceNames().Where(name => name.EndsWith(Extension))
            .Select(name => name[..^Extension.Length])];

    public static void Save(World world, string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var file = new BrotliStream(File.Create(path), CompressionLevel.SmallestSize);
        file.Write(world.WritePart(world.Root, false));
    }

    public static World Load(string path)
    {
        using var file = File.OpenRead(path);
        return Load(file);
    }

    /// <summary>Loads a world that comes with the server; null if there is none with this name.</summary>
    public static World? LoadIncluded(string name)
    {
        using var file = typeof(WorldFile).Assembly.GetManifestResourceStream(name.ToLowerInvariant() + Extension);
        return file == null ? null : Load(file);
    }

    /// <summary>Loads the initial contents of new worlds.</summary>
    public static World LoadNew()
    {
        using var file = typeof(WorldFile).Assembly.GetManifestResourceStream("NewWorld")!;
        return Load(file);
    }

    /// <summary>A short hash of the file.</summary>
    public static string DigestOfIncluded(string name)
    {
        using var file = typeof(WorldFile).Assembly.GetManifestResourceStream(name.ToLowerInvariant() + Extension)!;
        return Convert.ToHexStringLower(SHA256.HashData(file))[..16];
    }

    static World Load(Stream file)
    {
        using var content = new MemoryStream();
        using (var stream = new BrotliStream(file, CompressionMode.Decompress))
            stream.CopyTo(content);
        return World.Read(new BytePacker(content.GetBuffer(), 0, (int)content.Length));
    }
}
