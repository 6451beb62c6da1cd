using System.IO.Compression;

namespace Pavuro.Engine;

/// <summary>
/// Assets that are downloaded together: a zip archive of ordinary files (images, sounds, data), or a single file. The type of a file is
/// detected from its first bytes or, for data, from its name. A bundle never contains code.
/// </summary>
public sealed class AssetBundle
{
    const long MaxContentSize = 512 << 20;

    static readonly Dictionary<Type, Func<string, byte[], object?>> readers = new()
    {
        [typeof(Texture)] = (name, file) => ReadTexture(file, name),
        [typeof(Sprite)] = (name, file) => ReadTexture(file, name) is { } texture ? new Sprite(texture) { Name = name } : null,
        [typeof(AudioClip)] = (name, file) =>
        {
            var clip = AudioClip.Read(file);
            clip?.Name = name;
            return clip;
        },
        [typeof(byte[])] = (_, file) => file,
    };

    readonly (string Name, byte[]? Content)[] files;
    readonly Dictionary<(Type, int), object> loaded = [];
    bool isUnloaded;

    AssetBundle(string name, (string, byte[]?)[] files) => (Name, this.files) = (name, files);

    public string Name { get; }

    /// <summary>
    /// Registers another type of asset. The function receives a file's name and content, and returns null for files of other types.
    /// </summary>
    public static void AddKind<T>(Func<string, byte[], T?> read) where T : class => readers[typeof(T)] = read;

    /// <summary>Returns null if the bytes are neither an archive nor a known type of file.</summary>
    public static AssetBundle? Read(byte[] content, string name)
    {
        string fileName = name.Split('?')[0].Split('/')[^1];
        if (!content.AsSpan().StartsWith("PK"u8))
            return IsImage(content) || IsSound(content) ? new(name, [(fileName, content)]) : null;
        try
        {
            using var archive = new ZipArchive(new MemoryStream(content));
            if (archive.Entries.Any(entry => entry.Length > MaxContentSize) || archive.Entries.Sum(entry => entry.Length) > MaxContentSize)
                return null;
            return new(name, [.. archive.Entries.Where(entry => !entry.FullName.EndsWith('/')).Select(Unpack)]);
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or NotSupportedException)
        {
            return null;
        }

        static (string, byte[]?) Unpack(ZipArchiveEntry entry)
        {
            var bytes = new byte[entry.Length];
            using var stream = entry.Open();
            stream.ReadExactly(bytes);
            return (entry.FullName, bytes);
        }
    }

    /// <summary>All assets of a type, in the order of the archive. Later calls return the same instances.</summary>
    public IReadOnlyList<T> LoadAll<T>() where T : class
    {
        if (isUnloaded)
            return [];
        if (!readers.TryGetValue(typeof(T), out var read))
            throw new ArgumentException($"Unknown asset type: {typeof(T).Name}");
        var all = new List<T>();
        for (int i = 0; i < files.Length; i++)
        {
            if (!loaded.TryGetValue((typeof(T), i), out var asset))
            {
                if (files[i].Content is not { } content)
                    continue;
                try
                {
                    asset = read(files[i].Name, content);
                }
                catch (Exception exception)
                {
                    Log.Error($"Can't read {files[i].Name} in the bundle {Name}: {exception.Message}");
                }
                if (asset is null)
                    continue;
                loaded.Add((typeof(T), i), asset);
                // The sound is as large as the file, and no other type can be read from it.
                if (asset is AudioClip)
                    files[i].Content = null;
            }
            all.Add((T)asset);
        }
        return all;
    }

    /// <summary>Releases the files. <paramref name="withAssets"/> also destroys all assets that were loaded from them.</summary>
    public void Unload(bool withAssets)
    {
        isUnloaded = true;
        Array.Clear(files);
        if (withAssets)
            foreach (var asset in loaded.Values)
            {
                (asset as Asset)?.Destroy();
                (asset as Sprite)?.Texture.Destroy();
            }
        loaded.Clear();
    }

    static Texture? ReadTexture(byte[] file, string name)
    {
        var texture = IsImage(file) ? Texture.Decode(file, name) : null;
        texture?.IsGpuOnly = true;
        return texture;
    }

    static bool IsSound(ReadOnlySpan<byte> file) => file.StartsWith("RIFF"u8) || file.StartsWith("OggS"u8);

    static bool IsImage(ReadOnlySpan<byte> file) =>
        file.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G'])
            || file.StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8, 0xff]);
}
