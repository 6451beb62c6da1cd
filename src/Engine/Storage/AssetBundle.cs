using System.IO.Compression;

namespace Pavuro.Engine;

/// <summary>
/// Assets that arrive together: a zip archive of ordinary files (pictures, sounds, data), or one such file as it is. What a file
/// holds is told by its first bytes or, for data, by its name. A bundle never holds code.
/// </summary>
public sealed class AssetBundle
{
    const long LargestContent = 512 << 20;

    static readonly Dictionary<Type, Func<string, byte[], object?>> readers = new()
    {
        [typeof(Texture)] = (name, file) => ReadPicture(file, name),
        [typeof(Sprite)] = (name, file) => ReadPicture(file, name) is { } texture ? new Sprite(texture) { Name = name } : null,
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

    /// <summary>Teaches bundles another kind of asset: a function from a file's name and content, null when it is something else.</summary>
    public static void AddKind<T>(Func<string, byte[], T?> read) where T : class => readers[typeof(T)] = read;

    /// <summary>Null when the bytes are neither an archive nor a known kind of file.</summary>
    public static AssetBundle? Read(byte[] content, string name)
    {
        string fileName = name.Split('?')[0].Split('/')[^1];
        if (!content.AsSpan().StartsWith("PK"u8))
            return IsPicture(content) || IsSound(content) ? new(name, [(fileName, content)]) : null;
        try
        {
            using var archive = new ZipArchive(new MemoryStream(content));
            if (archive.Entries.Any(entry => entry.Length > LargestContent) || archive.Entries.Sum(entry => entry.Length) > LargestContent)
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

    /// <summary>All assets of a type, in the order in which they were packed. Asking again gives the same ones.</summary>
    public IReadOnlyList<T> LoadAll<T>() where T : class
    {
        if (isUnloaded)
            return [];
        if (!readers.TryGetValue(typeof(T), out var read))
            throw new ArgumentException($"Bundles know no assets of the kind {typeof(T).Name}.");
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
                    Log.Error($"{files[i].Name} in {Name} can't be read: {exception.Message}");
                }
                if (asset is null)
                    continue;
                loaded.Add((typeof(T), i), asset);
                // As large as the file, and nobody hears anything else in it.
                if (asset is AudioClip)
                    files[i].Content = null;
            }
            all.Add((T)asset);
        }
        return all;
    }

    /// <summary>Lets go of the files; with <paramref name="withAssets"/> everything taken from them is destroyed, too.</summary>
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

    static Texture? ReadPicture(byte[] file, string name)
    {
        var texture = IsPicture(file) ? Texture.Decode(file, name) : null;
        texture?.IsOnlyShown = true;
        return texture;
    }

    static bool IsSound(ReadOnlySpan<byte> file) => file.StartsWith("RIFF"u8) || file.StartsWith("OggS"u8);

    static bool IsPicture(ReadOnlySpan<byte> file) =>
        file.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G'])
            || file.StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8, 0xff]);
}
