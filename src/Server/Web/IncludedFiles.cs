using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Pavuro.Server;

/// <summary>
/// The files that clients load while playing, as they come with this version. Clients have them too, so they only receive those that differ
/// from their own.
/// </summary>
public static class IncludedFiles
{
    internal const string Folder = "/files";

    static readonly ConcurrentDictionary<string, string> tags = [];

    /// <summary>For clients: the included version of a file on a server, with its ETag. Null if there is none.</summary>
    public static (byte[] Content, string Tag)? Find(Uri address)
    {
        string path = address.AbsolutePath;
        if (!path.StartsWith(Folder + "/") || Open(path[Folder.Length..]) is not { } file)
            return null;
        using (file)
        {
            var content = new byte[file.Length];
            file.ReadExactly(content);
            return (content, TagOf(path[Folder.Length..])!);
        }
    }

    /// <summary>Null if there is no such file.</summary>
    /// <param name="path">Starts with a slash.</param>
    internal static string? TagOf(string path)
    {
        if (tags.TryGetValue(NameOf(path), out string? known))
            return known;
        using var file = Open(path);
        return file is null ? null : tags[NameOf(path)] = $"\"{Convert.ToHexStringLower(SHA256.HashData(file))}\"";
    }

    static Stream? Open(string path) => typeof(IncludedFiles).Assembly.GetManifestResourceStream(NameOf(path));

    static string NameOf(string path) => "Streamed" + path.Replace('/', '.');
}
