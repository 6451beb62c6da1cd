using System.Collections;

namespace Pavuro.Model;

/// <summary>The settings of one kind of world object, in order.</summary>
public sealed class ObjectSettings : IReadOnlyCollection<ObjectSetting>
{
    /// <summary>Optional settings that builders can add to an object, such as requirements for players and rewards.</summary>
    public static readonly ObjectSettings Optional = new()
    {
        { "levelAmount", 0 }, { "gameCoinAmount", 0, 0, 10_000 }, { "starAmount", 0 }, { "RequiredRank", 0, 0, 3 },
        { "team", (int)QBTeam.None, 0, (int)QBTeam.None },
        { "gamePointAmount", 0, 0, 1000 }, { "respawnTime", 30, 30, 1800 }, { "Lives", 100, 1, 100 }, { "test", 2f },
        // The names of the teams.
        { nameof(QBTeam.Blue), "" }, { nameof(QBTeam.Red), "" }, { nameof(QBTeam.Green), "" }, { nameof(QBTeam.Yellow), "" },
    };

    readonly OrderedDictionary<string, ObjectSetting> settings = [];

    public int Count => settings.Count;

    public void Add(string name, object value) => settings.Add(name, new(name, value));

    /// <param name="value">The default value, which defines the type: a number, or an array such as a color.</param>
    public void Add(string name, object value, float min, float max) => settings.Add(name, new(name, value, min, max));

    /// <param name="choices">All allowed numbers.</param>
    public void Add(string name, int value, IEnumerable<int> choices) =>
        settings.Add(name, new(name, value) { Choices = choices.ToHashSet() });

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
    public const int MostLetters = 500;

    readonly bool isVector = Value is string usual && VectorText.ReadVector(usual) != null;

    /// <summary>Null if all values within the range are allowed.</summary>
    public IReadOnlySet<int>? Choices { get; init; }

    public bool Allows(object? value) => value?.GetType() == Value.GetType() && value switch
    {
        int number => IsWithin(number) && Choices?.Contains(number) != false,
        byte number => IsWithin(number),
        float number => IsWithin(number),
        float[] numbers => numbers.Length == ((float[])Value).Length && numbers.All(IsWithin),
        string text when isVector => VectorText.ReadVector(text) is { } vector && IsWithin(vector.Length()),
        string text => text.Length <= (float.IsFinite(Max) ? Max : MostLetters),
        DataDictionary inner => HasOnlyKnown(inner, (DataDictionary)Value),
        _ => true,
    };

    bool IsWithin(float number) => number >= Min && number <= Max;

    // If the default is empty, all entries are allowed.
    static bool HasOnlyKnown(DataDictionary inner, DataDictionary usual) =>
        usual.Count == 0 || inner.All(entry => usual.GetValueOrDefault(entry.Key)?.GetType() == entry.Value?.GetType());
}
