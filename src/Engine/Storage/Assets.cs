namespace Pavuro.Engine;

/// <summary>
/// Pictures and sounds that came with the program, by their names below <c>assets/textures</c> and <c>assets/sounds</c>:
/// <c>Assets.Texture("effects/smoke")</c>. Each is read once, when it is first looked at, and shared. For a missing or broken one the log
/// says so once, and a pink chequered picture or a silent sound stands in.
/// </summary>
public static class Assets
{
    static readonly Dictionary<string, Texture> textures = [];
    static readonly Dictionary<string, AudioClip> sounds = [];

    /// <summary>Beside the program; when it runs from its source tree, the folder there.</summary>
    public static string Folder { get; set; } = FindFolder();

    public static Texture Texture(string name)
    {
        if (textures.TryGetValue(name, out var known) && !known.IsGone)
            return known;
        return textures[name] = Engine.Texture.Open(Path.Combine(Folder, "textures", name + ".png"));
    }

    public static AudioClip Sound(string name) =>
        Load(sounds, name, $"sounds/{name}.wav", static (_, file) => WaveFile.Read(file), static () => new(1, 22050, new short[2205]));

    static T Load<T>(Dictionary<string, T> known, string name, string path, Func<string, byte[], T?> read, Func<T> standIn) where T : Asset
    {
        if (known.TryGetValue(name, out var asset) && !asset.IsGone)
            return asset;
        asset = null;
        try
        {
            asset = read(name, File.ReadAllBytes(Path.Combine(Folder, path)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"The asset {path} can't be read: {exception.Message}");
        }
        asset ??= standIn();
        asset.Name = name;
        known[name] = asset;
        return asset;
    }

    static string FindFolder()
    {
        for (var place = new DirectoryInfo(AppContext.BaseDirectory); place is not null; place = place.Parent)
            if (Directory.Exists(Path.Combine(place.FullName, "assets", "textures")))
                return Path.Combine(place.FullName, "assets");
        return Path.Combine(AppContext.BaseDirectory, "assets");
    }
}
