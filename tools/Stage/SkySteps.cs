using System.Collections;
using System.Globalization;
using Pavuro.Client.Themes;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Stage;

/// <summary>Script steps for skies and themes.</summary>
static class SkySteps
{
    static Theme? shown;

    internal static void Register()
    {
        StageSteps.Register("theme", ShowTheme);
        StageSteps.Register("hour", SetHour);
        StageSteps.Values["sky"] = Describe;
    }

    /// <summary>Includes the time, so that clients can be compared even if they are queried at different times.</summary>
    static string Describe() => Present.OrNull() is { } theme
        ? FormattableString.Invariant($"{theme.Identifier} at {theme.Cycle.TimeOfDay:0.0} in second {ServerTime.Milliseconds / 1000.0:0.0}, ")
            + FormattableString.Invariant($"sun {theme.Skybox.Sun.Place.Forward:0.0}")
        : "no theme";

    static Theme? Present => shown.OrNull() ?? ThemeRepository.Current?.Theme.OrNull() ?? Scenes.FindFirst<Theme>();

    // theme Candy: only on this client, like its preview; "theme none" ends that
    static IEnumerator ShowTheme(StageScript script, List<string> words)
    {
        if (shown.OrNull() is { } former)
            ThemeRepository.EndPreview(former);
        shown = words.Word(1) == "none" ? null : ThemeRepository.Instance!.Create(words.Word(1), []);
        if (shown.OrNull() is { } theme)
            ThemeRepository.BeginPreview(theme);
        yield return null;
    }

    // hour 50: stops the day cycle at noon
    static IEnumerator SetHour(StageScript script, List<string> words)
    {
        var cycle = (Present.OrNull() ?? throw new StageException("the world has no theme.")).Cycle;
        cycle.IsPaused = true;
        cycle.TimeOfDay = float.Parse(words.Word(1), CultureInfo.InvariantCulture);
        yield return null;
    }
}
