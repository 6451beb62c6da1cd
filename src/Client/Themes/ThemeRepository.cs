using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The themes that worlds can have, and the one that this world has.</summary>
public sealed class ThemeRepository : Component
{
    public static ThemeRepository? Instance => SessionState.Find<ThemeRepository>();

    /// <summary>The first stands in for those that are missing.</summary>
    public Theme[] Templates { get; set; } = [];

    public bool ThemesEnabled { get; set; }

    /// <summary>Null for a world without a theme.</summary>
    public static ThemeWorldObject? Current =>
        QBGameControllerBase.WOCMOrNone?.GetWorldObjectsByType(WorldObjectType.Theme) is [ThemeWorldObject theme, ..] ? theme : null;

    public void Initialize() => SessionState.Set(this);

    public Theme FindTemplate(string identifier)
    {
        var known = Templates.LastOrDefault(template => template.Identifier == identifier);
        if (known != null)
            return known;
        Log.Error($"Theme is missing: {identifier}");
        return Templates[0];
    }

    /// <summary>Shows a theme in place of the world's own, until <see cref="EndPreview"/>.</summary>
    public static void BeginPreview(Theme theme)
    {
        Current?.Theme.IsActive = false;
        theme.IsActive = true;
    }

    public static void EndPreview(Theme theme)
    {
        theme.IsActive = false;
        theme.Object.Destroy();
        Current?.Theme.IsActive = true;
    }

    /// <param name="settings">What is set from now on is written there, too.</param>
    public Theme Create(string identifier, DataDictionary settings)
    {
        var theme = FindTemplate(identifier).Object.Copy().Get<Theme>()!;
        theme.Begin(settings);
        return theme;
    }
}
