namespace Pavuro.Engine;

/// <summary>
/// Images and sounds that are shipped with the program, by their names below <c>assets/textures</c> and <c>assets/sounds</c>:
/// <c>Assets.Texture("effects/smoke")</c>. Each is read once, on first use, and shared. If a file is missing or broken, this is logged
/// once, and a pink checkered texture or a silent sound is used instead.
/// </summary>
public static class Assets
{
    static readonly Dictionary<string, Texture> textures = [];
    static readonly Dictionary<string, AudioClip> sounds = [];

    /// <summary>The folder next to the program, or in the source tree if the program runs from there.</summary>
    public static string Folder { get; set; } = FindFolder();

    public static Texture Texture(string name)
    {
        if (textures.TryGetValue(name, out var known) && !known.IsDestroyed)
            return known;
        return textures[name] = Engine.Texture.Open(Path.Combine(Folder, "textures", name + ".png"));
    }

    public static AudioClip Sound(string name)
    {
        if (sounds.TryGetValue(name, out var known) && !known.IsDestroyed)
            return known;
        string file = Path.Combine(Folder, "sounds", name + ".wav");
        var sound = sounds[name] = new(() => ReadSound(file)) { Name = name };
        // Log a missing file now, because the sound may not be played for a long time.
        if (!File.Exists(file))
            _ = sound.Length;
        return sound;
    }

    /// <summary>Loads all sounds in the background that haven't been played yet, so that no frame has to wait for the disk.</summary>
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
            Log.Error($"Can't read the sound {file}: {exception.Message}");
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
