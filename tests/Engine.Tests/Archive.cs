/*
 * Builds a zip in memory from names and contents, so tests need no bundle files on disk.
 */
using System.IO.Compression;

namespace Pavuro.Engine.Tests;

/// <summary>Creates bundles like those on the web.</summary>
static class Archive
{
    public static byte[] Zip(params (string Name, byte[] Content)[] files)
    {
        using var whole = new MemoryStream();
        // Disposed before the stream is read, because that writes the zip's directory.
        using (var archive = new ZipArchive(whole, ZipArchiveMode.Create))
            foreach (var (name, content) in files)
                using (var entry = archive.CreateEntry(name).Open())
                    entry.Write(content);
        return whole.ToArray();
    }
}
