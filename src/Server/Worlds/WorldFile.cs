using System.IO.Compression;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A whole world in one file: its package, without anything of a running game, and compressed.</summary>
public static class WorldFile
{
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

    /// <summary>The sample world, which is painted by a program of its own and comes inside the server's.</summary>
    public static World LoadSample()
    {
        using var file = typeof(WorldFile).Assembly.GetManifestResourceStream("sample.world")!;
        return Load(file);
    }

    static World Load(Stream file)
    {
        using var content = new MemoryStream();
        using (var stream = new BrotliStream(file, CompressionMode.Decompress))
            stream.CopyTo(content);
        return World.Read(new BytePacker(content.GetBuffer(), 0, (int)content.Length));
    }
}
