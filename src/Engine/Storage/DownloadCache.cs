using System.Security.Cryptography;
using System.Text;

namespace Pavuro.Engine;

/// <summary>Stores downloads on disk by URL and version. Only the latest version of each URL is retained.</summary>
static class DownloadCache
{
    /// <summary>In days. When the address of a server changes, the files from the old one are never requested again.</summary>
    const int MaxAge = 30;

    internal static byte[]? Find(string address, int version)
    {
        try
        {
            string file = FileOf(address, version);
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    internal static void Keep(string address, int version, byte[] content)
    {
        try
        {
            string file = FileOf(address, version), versions = FileOf(address, null);
            Folders.WriteWhole(file, content);
            foreach (string other in Directory.GetFiles(Path.GetDirectoryName(file)!))
                if (other != file && (other.StartsWith(versions) && !other.EndsWith(".new")
                    || File.GetLastWriteTimeUtc(other) < DateTime.UtcNow.AddDays(-MaxAge)))
                    File.Delete(other);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Can't cache a download: {exception.Message}");
        }
    }

    /// <param name="version">Null for what the names of all versions start with.</param>
    static string FileOf(string address, int? version) => Path.Combine(Folders.Cache, "bundles",
        $"{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address)))[..32]}-{version}");
}
