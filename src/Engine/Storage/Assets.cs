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

    public static AudioClip Sound(string name)
    {
        if (sounds.TryGetValue(name, out var known) && !known.IsGone)
            return known;
        string file = Path.Combine(Folder, "sounds", name + ".wav");
        var sound = sounds[name] = new(() => ReadSound(file)) { Name = name };
        // Nobody may listen to it for a long time.
        if (!File.Exists(file))
            _ = sound.Length;
        return sound;
    }

    /// <summary>Reads aside what nobody has heard yet: then no frame waits for the disk.</summary>
    public static Task ReadSounds()
    {
        AudioClip[] all = [.. sounds.Values];
        return Task.Run(() => Array.ForEach(all, static sound => _ = sound.Length));
    }

    static AudioClip ReadSound(string file)
    {
        try
        {
            return WaveFile.Read(File.ReadAllBytes(file));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"The sound {file} can't be read: {exception.Message}");
            return new(1, 22050, new short[2205]);
        }
    }

    static string FindFolder()
    {
        for (var place = new DirectoryInfo(AppContext.BaseDirectory); place is not null; place = place.Parent)
            if (Directory.Exists(Path.Combine(place.FullName, "assets", "textures")))
                return Path.Combine(place.FullName, "assets");
        return Path.Combine(AppContext.BaseDirectory, "assets");
    }
}
