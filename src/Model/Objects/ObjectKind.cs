using static Pavuro.Model.InteractionFlags;

namespace Pavuro.Model;

/// <summary>
/// What everybody has to know alike of one kind of world object: client, server, and the tools that make worlds. The entries stand in
/// <see cref="ObjectKinds"/>.
/// </summary>
public sealed class ObjectKind(WorldObjectType type, BlueprintType blueprint = BlueprintType.None)
{
    /// <summary>What most things in a world allow, and what groups do.</summary>
    internal const InteractionFlags Placed = Selectable | CanRotateY | CanClone, Grouped = Placed | CantAddChildren;

    public WorldObjectType Type { get; } = type;

    /// <summary>Tells the kinds apart whose type is <see cref="WorldObjectType.Blueprint"/>.</summary>
    public BlueprintType Blueprint { get; } = blueprint;

    /// <summary>What editing may do with a new one.</summary>
    public InteractionFlags Interaction { get; init; } = Placed;

    /// <summary>Its name and help text, unless its settings decide them.</summary>
    public QBWorldObjectDocumentationType Documentation { get; init; }

    public Keeper KeptBy { get; init; }

    /// <summary>Only old worlds may still name it, and no client shows it.</summary>
    public bool IsFormer { get; init; }

    /// <summary>A world has no more than one.</summary>
    public bool IsUnique { get; init; }

    /// <summary>Only the owner of the world changes it: it says what players pay and earn, or was paid for itself.</summary>
    public bool IsForOwner { get; init; }

    /// <summary>How players get on who sit in it. What has no seat has none.</summary>
    public Travel Travel { get; init; }

    /// <summary>Metres a second that it makes by itself, at most: its motor goes by that, and the server believes no more.</summary>
    public float Speed { get; init; }

    /// <summary>Makes players faster than their legs: it blows, pushes or carries them.</summary>
    public bool Throws { get => field || Travel != Travel.None; init; }

    /// <summary>From its foot to its middle, in metres.</summary>
    public float Height { get; init; } = 0.6f;

    public Connectors Connectors { get; init; }

    /// <summary>What its logic gets as long as no link leads to it. Null for what takes no part in the logic.</summary>
    public bool? DefaultInput { get; init; }

    /// <summary>What it does there. Most only take signals.</summary>
    internal Func<InputSignalReceiver> Logic { get; init; } = () => new();

    /// <summary>New settings change nothing about what its logic does: it goes on.</summary>
    public bool GoesOnWithNewSettings { get; init; }

    /// <summary>Whose players start there, unless its settings say otherwise: none for everybody's, null where nobody starts.</summary>
    public QBTeam? Team { get; init; }

    /// <summary>In ms; 0 for what doesn't come back by itself.</summary>
    public int RespawnInterval { get; init; }

    /// <summary>The settings that every one has, with those of a new one.</summary>
    public ObjectSettings Settings { get; init; } = [];

    /// <summary>Those that it keeps with its parts.</summary>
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

    /// <summary>The members that it knows by name.</summary>
    public ObjectPart[] Parts { get; init; } = [];

    /// <summary>
    /// The values that change during play, as they are at the start of a round. Their types count as much: a change of another type is
    /// refused.
    /// </summary>
    internal DataDictionary RuntimeData { get; } = [];

    /// <summary>Within these some of them stay, whoever owns the object.</summary>
    internal Dictionary<string, (float Least, float Most)> RuntimeLimits { get; } = [];

    /// <summary>Whether a value may be that during play.</summary>
    public bool AllowsLive(string name, object? value) =>
        !RuntimeLimits.TryGetValue(name, out var limit) || value is float number && number >= limit.Least && number <= limit.Most;

    /// <summary>The setting of that name, also one that an object of the kind may lack; null for what nobody knows.</summary>
    public ObjectSetting? FindSetting(string name) => Settings.Find(name) ?? BlueprintSettings.Find(name) ?? FindOptional(name);

    /// <summary>
    /// A setting that one of the kind can be given. A place to start from is its team's for good, unless its kind has a setting for that.
    /// </summary>
    public ObjectSetting? FindOptional(string name) => Team == null || name != "team" ? ObjectSettings.Optional.Find(name) : null;

    /// <summary>The same with some settings changed.</summary>
    public DataDictionary NewData(params ReadOnlySpan<(string Name, object Value)> settings)
    {
        var data = NewData();
        foreach (var (name, value) in settings)
            data[name] = value;
        return data;
    }

    /// <summary>The data of a new one. Its parts are still to be named.</summary>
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

    /// <summary>The caller's own copy of the values that change during play, as an object begins with them.</summary>
    /// <param name="of">Whose settings and number decide some of them.</param>
    public DataDictionary GetRuntimeVariables(QBWorldObject? of = null)
    {
        var values = new DataDictionary();
        if (DefaultInput is { } isHot)
            values.Add(InputSignalReceiver.HotKey, isHot);
        foreach (var (name, value) in RuntimeData)
            values.Add(name, value is StartValue rule ? rule(this, of, name) : value);
        return HashtableFunctions.DeepCopyHashTable(values);
    }

    /// <summary>A live value that starts as the builder has set it.</summary>
    internal static StartValue As(string setting) => (kind, of, _) =>
    {
        object usual = kind.Settings.Find(setting)!.Value;
        return of?.Data?.GetValueOrDefault(setting) is { } set && set.GetType() == usual.GetType() ? set : usual;
    };

    /// <summary>The state of a random generator: another one for each object, and it goes on over all rounds.</summary>
    internal static readonly StartValue Chance = (_, of, name) =>
        of?.RunTimeData.GetValueOrDefault(name) as int[] ?? new RandomGenerator((uint)(of?.Id ?? 0) * 2 + 1).ToIntArray();

    internal delegate object StartValue(ObjectKind kind, QBWorldObject? of, string name);
}

/// <summary>
/// Who makes the objects of a kind, takes hold of them, copies and removes them. Their settings are for all builders to change.
/// </summary>
public enum Keeper
{
    /// <summary>Whoever builds in the world, one at a time.</summary>
    Builders,

    /// <summary>Every world has one from its beginning, and keeps it where it is.</summary>
    World,

    /// <summary>The player for whom the server has made it, and who takes it along.</summary>
    Player,
}

public enum Travel
{
    None,
    Drives,
    Flies,
}

/// <summary>Where links can begin and end.</summary>
[Flags]
public enum Connectors
{
    None = 0,
    Input = 1,
    Output = 2,

    /// <summary>From here links lead to the objects that it acts on.</summary>
    Objects = 4,
}

/// <summary>A member that plays a part in its group, known by name.</summary>
/// <param name="Cubes">What may be built there, for a cube model.</param>
public sealed record ObjectPart(string Name, WorldObjectType Type, CubeSpace? Cubes = null)
{
    public ObjectPart(string name, BlueprintType blueprint) : this(name, WorldObjectType.Blueprint) => Blueprint = blueprint;

    public BlueprintType Blueprint { get; }
}

/// <summary>The cells that a cube model may fill, the last corner included, and how many cubes it keeps at least.</summary>
public sealed record CubeSpace(IntVector Min, IntVector Max, int Fewest)
{
    public bool Holds(IntVector cell) =>
        cell.X >= Min.X && cell.Y >= Min.Y && cell.Z >= Min.Z && cell.X <= Max.X && cell.Y <= Max.Y && cell.Z <= Max.Z;
}
