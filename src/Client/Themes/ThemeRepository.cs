namespace Pavuro.Client.Themes;

/// <summary>The skies and weathers that a game can have. Being built here.</summary>
public sealed class ThemeRepository : Component
{
    public static ThemeRepository? Instance => SessionState.Find<ThemeRepository>();

    public bool ThemesEnabled { get; set; }

    public void Initialize() => SessionState.Set(this);
}
