using System.Collections;
using System.Globalization;
using Pavuro.Client.Themes;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Stage;

/// <summary>Skies by script.</summary>
static class SkySteps
{
    static Theme? shown;

    internal static void Register()
    {
        StageSteps.Register("theme", ShowTheme);
        StageSteps.Register("hour", SetHour);
        StageSteps.Values["sky"] = Describe;
    }

    /// <summary>By the moment two clients can be compared, whenever each is asked.</summary>
    static string Describe() => Present.OrNone() is { } theme
        ? FormattableString.Invariant($"{theme.Identifier} at {theme.Cycle.TimeOfDay:0.0} in second {ServerTime.Milliseconds / 1000.0:0.0}, ")
            + FormattableString.Invariant($"sun {theme.Skybox.Sun.Place.Forward:0.0}")
        : "no theme";

    static Theme? Present => shown.OrNone() ?? ThemeRepository.Current?.Theme.OrNone() ?? Scenes.FindFirst<Theme>();

    // theme Candy: on this machine alone, as its preview does; "theme none" ends that
    static IEnumerator ShowTheme(StageScript script, List<string> words)
    {
        if (shown.OrNone() is { } former)
            ThemeRepository.EndPreview(former);
        shown = words.Word(1) == "none" ? null : ThemeRepository.Instance!.Create(words.Word(1), []);
        if (shown.OrNone() is { } theme)
            ThemeRepository.BeginPreview(theme);
        yield return null;
    }

    // hour 50: stops the theme's day at noon
    static IEnumerator SetHour(StageScript script, List<string> words)
    {
        var cycle = (Present.OrNone() ?? throw new StageException("the world has no theme.")).Cycle;
        cycle.IsPaused = true;
        cycle.TimeOfDay = float.Parse(words.Word(1), CultureInfo.InvariantCulture);
        yield return null;
    }
}
