namespace Pavuro.Client.Themes;

/// <summary>The skies and weathers that a game can have. Being built here.</summary>
public sealed class ThemeRepository : Component
{
    public static ThemeRepository? Instance { get; private set; }

    public bool ThemesEnabled { get; set; }

    public void Initialize() => Instance = this;

    /// <summary>Forgets the instance.</summary>
    public static void Clear() => Instance = null;
}
