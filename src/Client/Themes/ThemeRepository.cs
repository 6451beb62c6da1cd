using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The available themes, and access to the current world's theme.</summary>
public sealed class ThemeRepository : Component
{
    public static ThemeRepository? Instance => SessionState.Find<ThemeRepository>();

    /// <summary>The first one is used for unknown themes.</summary>
    public Theme[] Templates { get; set; } = [];

    public bool ThemesEnabled { get; set; }

    /// <summary>Null if the world has no theme.</summary>
    public static ThemeWorldObject? Current =>
        QBGameControllerBase.WOCMOrNull?.GetWorldObjectsByType(WorldObjectType.Theme) is [ThemeWorldObject theme, ..] ? theme : null;

    public void Initialize() => SessionState.Set(this);

    public Theme FindTemplate(string identifier)
    {
        var known = Templates.LastOrDefault(template => template.Identifier == identifier);
        if (known != null)
            return known;
        Log.Error($"Theme is missing: {identifier}");
        return Templates[0];
    }

    /// <summary>Shows a theme instead of the world's own, until <see cref="EndPreview"/>.</summary>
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

    /// <param name="settings">Later changes are also written to them.</param>
    public Theme Create(string identifier, DataDictionary settings)
    {
        var theme = FindTemplate(identifier).Object.Copy().Get<Theme>()!;
        theme.Begin(settings);
        return theme;
    }
}
