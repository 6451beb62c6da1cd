namespace Pavuro.Client.Editor;

/// <summary>A dialog with one setting that many kinds of objects can be given: a condition of use, a reward, or the respawn time.</summary>
/// <param name="Title">In English.</param>
/// <param name="Setting">The name of one of the <see cref="ObjectSettings.Optional"/> settings.</param>
sealed record SettingsPage(string Title, string Setting)
{
    /// <summary>The slider goes from 0 to this. By default it has the limits of the setting.</summary>
    public Func<float>? Max { get; init; }

    /// <summary>Shown in place of the slider if <see cref="Max"/> is 0. In English.</summary>
    public string? Lack { get; init; }
}
