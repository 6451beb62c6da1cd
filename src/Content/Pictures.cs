namespace Pavuro.Content;

/// <summary>The pictures that come with the game, by family and name: "atlas/materials-128".</summary>
public static class Pictures
{
    static readonly Dictionary<string, Texture> loaded = [];

    public static Texture Get(string name)
    {
        if (loaded.TryGetValue(name, out var texture) && !texture.IsGone)
            return texture;
        string file = Path.Combine(AppContext.BaseDirectory, "assets", "textures", name + ".png");
        return loaded[name] = Texture.Decode(File.ReadAllBytes(file), name) ?? new(1, 1);
    }
}
