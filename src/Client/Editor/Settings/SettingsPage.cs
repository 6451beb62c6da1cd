using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>What a builder can set about a thing, in one dialog.</summary>
/// <param name="Title">In English; without one it is the thing's name.</param>
sealed record SettingsPage(string? Title, params Setting[] Settings)
{
    public SettingsPage(params Setting[] settings) : this(null, settings) { }

    /// <summary>Whose settings they are, if not the thing's own.</summary>
    public Func<QBWorldObjectClient, QBWorldObjectClient>? Of { get; init; }

    /// <summary>
    /// They stand among the data that a group keeps with its parts. There everybody changes them at the same moment, so they are sent at
    /// once and hold when the server says so.
    /// </summary>
    public bool IsBlueprint { get; init; }
}

/// <summary>One setting as builders see it. Its type, its range and what a new thing has stand in the thing's kind.</summary>
/// <param name="Text">In English.</param>
abstract record Setting(string Key, string Text);

/// <param name="Step">What the slider rounds to.</param>
/// <param name="None">A value that stands for none: the thing goes without this setting then.</param>
/// <param name="Names">What is shown in place of some numbers.</param>
sealed record NumberSetting(string Key, string Text, float Step = 1, float? None = null, params (float Value, string Name)[] Names)
    : Setting(Key, Text)
{
    /// <summary>Where it isn't the kind that says it.</summary>
    public (float Least, Func<float> Most)? Range { get; init; }

    /// <summary>In English: why there is nothing to choose, where the range is empty.</summary>
    public string? Lack { get; init; }

    /// <summary>How it follows from what is stored, and what is stored for it.</summary>
    public (Func<object, float> Read, Func<object, float, object> Write)? Form { get; init; }
}

/// <param name="Former">How it stands for things that were made before there was this setting.</param>
/// <param name="IsTold">Who sees such a thing's settings fixes that for everybody.</param>
sealed record SwitchSetting(string Key, string Text, bool? Former = null, bool IsTold = false) : Setting(Key, Text);

/// <param name="Darkest">The least that there is of red, green and blue.</param>
sealed record ColorSetting(string Key, float Darkest = 0) : Setting(Key, TM.N_("Color"));

/// <param name="IsOptional">The thing can go without it.</param>
sealed record TextSetting(string Key, string Text, bool IsOptional = false) : Setting(Key, Text);

/// <summary>In seconds, shown in minutes and seconds.</summary>
sealed record DurationSetting(string Key, string Text) : Setting(Key, Text);

/// <summary>The team that an object belongs to.</summary>
sealed record TeamSetting(string Key, string Text) : Setting(Key, Text);
