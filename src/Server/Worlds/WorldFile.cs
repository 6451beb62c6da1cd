using System.IO.Compression;
using System.Security.Cryptography;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A whole world in one file: its package, without anything of a running game, and compressed.</summary>
public static class WorldFile
{
    const string Extension = ".world";

    /// <summary>The names of the worlds that come inside the server, made by a program of their own.</summary>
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

    /// <summary>One of those; null when there is none of that name.</summary>
    public static World? LoadIncluded(string name)
    {
        using var file = typeof(WorldFile).Assembly.GetManifestResourceStream(name.ToLowerInvariant() + Extension);
        return file == null ? null : Load(file);
    }

    /// <summary>What builders begin with.</summary>
    public static World LoadNew()
    {
        using var file = typeof(WorldFile).Assembly.GetManifestResourceStream("NewWorld")!;
        return Load(file);
    }

    /// <summary>A few letters that change with the file.</summary>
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
