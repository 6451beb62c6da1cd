using System.Collections;

namespace Pavuro.Model;

/// <summary>The settings of one kind of world object, in order.</summary>
public sealed class ObjectSettings : IReadOnlyCollection<ObjectSetting>
{
    /// <summary>Optional settings that builders can add to an object, such as requirements for players and rewards.</summary>
    public static readonly ObjectSettings Optional = new()
    {
        { "levelAmount", 0, "Level" }, { "gameCoinAmount", 0, 0, 10_000, "Coins" }, { "starAmount", 0, "Stars" },
        { "RequiredRank", 0, 0, 3, "Tier" },
        new("team", (int)QBTeam.None, 0, (int)QBTeam.None) { Label = "Team", Widget = SettingWidget.Team },
        new("gamePointAmount", 0, 0, 1000) { Label = "Crystals", None = 0 },
        new("respawnTime", 30, 30, 1800) { Label = "Seconds", None = 0, ValueLabels = [(0, "Never")] },
        new("Lives", 100, 1, 100) { Label = "Lives", None = 100, ValueLabels = [(100, "∞")] }, { "test", 2f },
        // The names of the teams.
        new(nameof(QBTeam.Blue), "") { Label = "Blue Team", None = "" }, new(nameof(QBTeam.Red), "") { Label = "Red Team", None = "" },
        new(nameof(QBTeam.Green), "") { Label = "Green Team", None = "" },
        new(nameof(QBTeam.Yellow), "") { Label = "Yellow Team", None = "" },
    };

    readonly OrderedDictionary<string, ObjectSetting> settings = [];

    public int Count => settings.Count;

    public void Add(ObjectSetting setting) => settings.Add(setting.Name, setting);

    public void Add(string name, object value, string? label = null) => Add(new(name, value) { Label = label });

    /// <param name="value">The default value, which defines the type: a number, or an array such as a color.</param>
    /// <param name="label">In the settings dialog, in English. Without a label, the dialog doesn't show the setting.</param>
    /// <param name="step">The step of the dialog's slider. 0 for the default.</param>
    public void Add(string name, object value, float min, float max, string? label = null, float step = 0) =>
        Add(new(name, value, min, max) { Label = label, Step = step });

    /// <param name="choices">All allowed numbers.</param>
    public void Add(string name, int value, IEnumerable<int> choices) =>
        Add(new(name, value) { Choices = choices.ToHashSet() });

    public ObjectSetting? Find(string name) => settings.GetValueOrDefault(name);

    /// <summary>Creates a copy of the default values.</summary>
    public DataDictionary ToData()
    {
        var data = new DataDictionary(settings.Count);
        foreach (var setting in settings.Values)
            data.Add(setting.Name, setting.Value);
        return HashtableFunctions.DeepCopyHashTable(data);
    }

    public IEnumerator<ObjectSetting> GetEnumerator() => settings.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>A setting that builders can change.</summary>
/// <param name="Value">The default value. All other values must have exactly the same type, and be vectors if this is one.</param>
/// <param name="Min">The minimum of numbers, and of the length of vectors.</param>
/// <param name="Max">Like <paramref name="Min"/>; for text, the maximum number of characters.</param>
public sealed record ObjectSetting(string Name, object Value, float Min = float.NegativeInfinity, float Max = float.PositiveInfinity)
{
    /// <summary>Default limit for text.</summary>
    public const int MaxLetters = 500;

    /// <summary>Whether the value is a vector, written as text. The dialog's slider sets its length.</summary>
    public bool IsVector { get; } = Value is string usual && VectorText.ReadVector(usual) != null;

    /// <summary>Null if all values within the range are allowed.</summary>
    public IReadOnlySet<int>? Choices { get; init; }

    /// <summary>Label in the settings dialog, in English. Without a label, the dialog doesn't show the setting.</summary>
    public string? Label { get; init; }

    /// <summary>How the dialog shows the setting, if its type doesn't decide that.</summary>
    public SettingWidget Widget { get; init; }

    /// <summary>The slider's values are multiples of this. By default 1 for whole numbers, and 0.1 for others.</summary>
    public float Step { get => field > 0 ? field : Value is int ? 1 : 0.1f; init; }

    /// <summary>Texts in English that the dialog shows in place of some values.</summary>
    public (float Value, string Text)[] ValueLabels { get; init; } = [];

    /// <summary>Choosing this value in the dialog removes the setting from the object.</summary>
    public object? None { get; init; }

    /// <summary>Minimum of red, green and blue in the dialog.</summary>
    public float Darkest { get; init; }

    /// <summary>
    /// Value shown in the dialog for objects made before the setting existed, if not <see cref="Value"/>. Only for switches.
    /// </summary>
    public bool? FormerValue { get; init; }

    /// <summary>Opening the dialog of such an object saves <see cref="FormerValue"/> for all players.</summary>
    public bool SavesFormerValue { get; init; }

    public bool Allows(object? value) => value?.GetType() == Value.GetType() && value switch
    {
        int number => IsWithin(number) && Choices?.Contains(number) != false,
        byte number => IsWithin(number),
        float number => IsWithin(number),
        float[] numbers => numbers.Length == ((float[])Value).Length && numbers.All(IsWithin),
        string text when IsVector => VectorText.ReadVector(text) is { } vector && IsWithin(vector.Length()),
        string text => text.Length <= (float.IsFinite(Max) ? Max : MaxLetters),
        DataDictionary inner => HasOnlyKnown(inner, (DataDictionary)Value),
        _ => true,
    };

    bool IsWithin(float number) => number >= Min && number <= Max;

    // If the default is empty, all entries are allowed.
    static bool HasOnlyKnown(DataDictionary inner, DataDictionary usual) =>
        usual.Count == 0 || inner.All(entry => usual.GetValueOrDefault(entry.Key)?.GetType() == entry.Value?.GetType());
}

public enum SettingWidget
{
    /// <summary>A switch, a slider, a text field or the parts of a color.</summary>
    ByType,

    /// <summary>Seconds, shown as minutes and seconds.</summary>
    Duration,

    /// <summary>A button for each team.</summary>
    Team,
}
