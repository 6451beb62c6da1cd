using static Pavuro.Model.InteractionFlags;

namespace Pavuro.Model;

/// <summary>
/// Shared data about one kind of world object, for client, server and tools. The entries are in <see cref="ObjectKinds"/>.
/// </summary>
public sealed class ObjectKind(WorldObjectType type, BlueprintType blueprint = BlueprintType.None)
{
    /// <summary>The default flags for objects and for groups.</summary>
    internal const InteractionFlags Placed = Selectable | CanRotateY | CanClone, Grouped = Placed | CantAddChildren;

    public WorldObjectType Type { get; } = type;

    /// <summary>Distinguishes kinds with the type <see cref="WorldObjectType.Blueprint"/>.</summary>
    public BlueprintType Blueprint { get; } = blueprint;

    /// <summary>The allowed operations for new objects.</summary>
    public InteractionFlags Interaction { get; init; } = Placed;

    /// <summary>Its name and help text, unless they depend on its settings.</summary>
    public QBWorldObjectDocumentationType Documentation { get; init; }

    public EditAuthority EditableBy { get; init; }

    /// <summary>Only exists in old worlds. Clients don't show it.</summary>
    public bool IsFormer { get; init; }

    /// <summary>A world can only contain one.</summary>
    public bool IsUnique { get; init; }

    /// <summary>Only the world's owner can change it, because it affects payments or was bought itself.</summary>
    public bool IsForOwner { get; init; }

    /// <summary>How players move while sitting in it. None if it has no seat.</summary>
    public Travel Travel { get; init; }

    /// <summary>Maximum speed of its motor in meters per second. The server enforces it.</summary>
    public float Speed { get; init; }

    /// <summary>Makes players faster than they can run, by blowing, pushing or carrying them. Vehicles don't need it.</summary>
    public bool LaunchesPlayers { get; init; }

    /// <summary>From its base to its center, in meters.</summary>
    public float Height { get; init; } = 0.6f;

    public Connectors Connectors { get; init; }

    /// <summary>The input of its logic without links. Null for kinds without logic.</summary>
    public bool? DefaultInput { get; init; }

    /// <summary>Creates its logic. By default, it only receives signals.</summary>
    internal Func<InputSignalReceiver> Logic { get; init; } = () => new();

    /// <summary>New settings don't affect its logic, so it doesn't restart.</summary>
    public bool GoesOnWithNewSettings { get; init; }

    /// <summary>
    /// The team that spawns there, unless its settings change that. None means all players; null means that it isn't a spawn point.
    /// </summary>
    public QBTeam? Team { get; init; }

    /// <summary>In ms; 0 if it doesn't respawn automatically.</summary>
    public int RespawnInterval { get; init; }

    /// <summary>The settings that all objects of this kind have, with their default values.</summary>
    public ObjectSettings Settings { get; init; } = [];

    /// <summary>The settings that are stored together with its parts.</summary>
    public ObjectSettings BlueprintSettings { get; init; } = [];

    /// <summary>Names of the settings from <see cref="ObjectSettings.Optional"/> that its settings dialog shows, too.</summary>
    public string[] OptionalSettings { get; init; } = [];

    /// <summary>Title of the settings dialog, in English. By default the object's name.</summary>
    public string? SettingsTitle { get; init; }

    /// <summary>Name of the part whose settings the dialog shows in place of the group's own.</summary>
    public string? SettingsPart { get; init; }

    /// <summary>All settings in the dialog, from top to bottom.</summary>
    public IEnumerable<ObjectSetting> DialogSettings => Settings.Concat(BlueprintSettings)
        .Concat(OptionalSettings.Select(name => ObjectSettings.Optional.Find(name)!)).Where(setting => setting.Label != null);

    /// <summary>The members of the group that it finds by name.</summary>
    public ObjectPart[] Parts { get; init; } = [];

    /// <summary>Runtime values at the start of a round. Changes to a value must have the same type, or they are rejected.</summary>
    internal DataDictionary RuntimeData { get; } = [];

    /// <summary>Limits for some runtime values, which the server enforces for all owners.</summary>
    internal Dictionary<string, (float Min, float Max)> RuntimeLimits { get; } = [];

    /// <summary>Whether a runtime value is within its limits.</summary>
    public bool AllowsLive(string name, object? value) =>
        !RuntimeLimits.TryGetValue(name, out var limit) || value is float number && number >= limit.Min && number <= limit.Max;

    /// <summary>The setting with this name, including optional settings that an object may lack. Null for unknown names.</summary>
    public ObjectSetting? FindSetting(string name) => Settings.Find(name) ?? BlueprintSettings.Find(name) ?? FindOptional(name);

    /// <summary>
    /// An optional setting for objects of this kind. The team of a spawn point is fixed, unless its kind has a setting for it.
    /// </summary>
    public ObjectSetting? FindOptional(string name) => Team == null || name != "team" ? ObjectSettings.Optional.Find(name) : null;

    /// <summary>The data of a new object with some changed settings.</summary>
    public DataDictionary NewData(params ReadOnlySpan<(string Name, object Value)> settings)
    {
        var data = NewData();
        foreach (var (name, value) in settings)
            data[name] = value;
        return data;
    }

    /// <summary>The data of a new object. The ids of its parts must be added.</summary>
    public DataDictionary NewData()
    {
        var data = Settings.ToData();
        if (Blueprint == BlueprintType.None && Parts.Length == 0 && BlueprintSettings.Count == 0)
            return data;
        var inner = new DataDictionary();
        if (Blueprint != BlueprintType.None)
            inner.Add(nameof(BlueprintData.ClientSideType), (byte)Blueprint);
        inner.Add(nameof(BlueprintData.ChildrenMap), new DataDictionary());
        data.Add(nameof(BlueprintData), HashtableFunctions.DeepCopyHashTable(BlueprintSettings.ToData(), inner));
        return data;
    }

    /// <summary>Creates a copy of the runtime values at the start of a round.</summary>
    /// <param name="of">The object whose settings and id determine some of them.</param>
    public DataDictionary GetRuntimeVariables(QBWorldObject? of = null)
    {
        var values = new DataDictionary();
        if (DefaultInput is { } isHot)
            values.Add(InputSignalReceiver.HotKey, isHot);
        foreach (var (name, value) in RuntimeData)
            values.Add(name, value is StartValue rule ? rule(this, of, name) : value);
        return HashtableFunctions.DeepCopyHashTable(values);
    }

    /// <summary>A runtime value that starts with the value of a setting.</summary>
    internal static StartValue As(string setting) => (kind, of, _) =>
    {
        object usual = kind.Settings.Find(setting)!.Value;
        return of?.Data?.GetValueOrDefault(setting) is { } set && set.GetType() == usual.GetType() ? set : usual;
    };

    /// <summary>The state of a random generator, which differs for each object and continues in later rounds.</summary>
    internal static readonly StartValue Chance = (_, of, name) =>
        of?.RunTimeData.GetValueOrDefault(name) as int[] ?? RandomGenerator.Begin(of?.Id ?? 0);

    internal delegate object StartValue(ObjectKind kind, QBWorldObject? of, string name);
}

/// <summary>Determines who can create, select, copy and remove the objects of a kind. All builders can change their settings.</summary>
public enum EditAuthority
{
    /// <summary>All builders, one at a time.</summary>
    Builders,

    /// <summary>Each world contains one from the start, at a fixed position.</summary>
    World,

    /// <summary>The player for whom the server has created it. It is removed when that player leaves.</summary>
    Player,
}

public enum Travel
{
    None,
    Drives,
    Flies,
}

/// <summary>The possible start and end points of links.</summary>
[Flags]
public enum Connectors
{
    None = 0,
    Input = 1,
    Output = 2,

    /// <summary>Links from here lead to the objects that it affects.</summary>
    Objects = 4,
}

/// <summary>A member with a function in its group, found by name.</summary>
/// <param name="Cubes">For a cube model: the allowed cells.</param>
public sealed record ObjectPart(string Name, WorldObjectType Type, CubeSpace? Cubes = null)
{
    public ObjectPart(string name, BlueprintType blueprint) : this(name, WorldObjectType.Blueprint) => Blueprint = blueprint;

    public BlueprintType Blueprint { get; }
}

/// <summary>The cells that a cube model can use, including both corners, and the minimum number of cubes.</summary>
public sealed record CubeSpace(IntVector Min, IntVector Max, int Fewest)
{
    public bool Holds(IntVector cell) =>
        cell.X >= Min.X && cell.Y >= Min.Y && cell.Z >= Min.Z && cell.X <= Max.X && cell.Y <= Max.Y && cell.Z <= Max.Z;
}
