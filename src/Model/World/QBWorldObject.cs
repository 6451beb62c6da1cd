using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Model;

/// <summary>
/// An object of a world, as shared by client and server: its type, position, owner and links, and two data dictionaries with the stored
/// settings and the runtime values.
/// </summary>
public class QBWorldObject
{
    /// <summary>The runtime value in which a temporary copy stores the original's id.</summary>
    public const string OriginalIdKey = "OriginalId";

    static readonly Comparer<Link> linksById = Comparer<Link>.Create((a, b) => a.Id.CompareTo(b.Id));
    static readonly Comparer<ObjectLink> objectLinksById = Comparer<ObjectLink>.Create((a, b) => a.Id.CompareTo(b.Id));

    DataDictionary? data;
    DataDictionary? runTimeData;
    List<Link>? inputLinks, outputLinks;

    public QBWorldObject() { }

    /// <summary>A copy that shares the logic links and data of another object, but has its own object links.</summary>
    public QBWorldObject(QBWorldObject other)
    {
        Id = other.Id;
        GroupId = other.GroupId;
        OwnerActorNr = other.OwnerActorNr;
        PreviewOwnerProfileId = other.PreviewOwnerProfileId;
        LocalPosition = other.LocalPosition;
        LocalRotation = other.LocalRotation;
        LocalScale = other.LocalScale;
        WorldObjectType = other.WorldObjectType;
        Timestamp = other.Timestamp;
        OutputLinkRefs = other.OutputLinkRefs;
        InputLinkRefs = other.InputLinkRefs;
        Data = other.Data;
        runTimeData = other.RunTimeData;
    }

    /// <summary>
    /// Creates an object from its parameter table, with the keys of <see cref="WorldObjectDataParameters"/>. Owners and runtime data can be
    /// missing. The data isn't copied.
    /// </summary>
    public QBWorldObject(IDictionary<byte, object?> parameters)
    {
        Id = Get<int>(WorldObjectDataParameters.Id);
        GroupId = Get<int>(WorldObjectDataParameters.GroudId);
        ItemId = Get<int>(WorldObjectDataParameters.ItemId);
        WorldObjectType = Get<WorldObjectType>(WorldObjectDataParameters.WorldObjectType);
        LocalPosition = Get<Vector3>(WorldObjectDataParameters.Position);
        LocalRotation = Get<Quaternion>(WorldObjectDataParameters.Rotation);
        LocalScale = Get<Vector3>(WorldObjectDataParameters.Scale);
        Data = Get<DataDictionary>(WorldObjectDataParameters.Data);
        if (parameters.TryGetValue((byte)WorldObjectDataParameters.RuntimeData, out object? values))
            runTimeData = (DataDictionary)values!;
        if (parameters.TryGetValue((byte)WorldObjectDataParameters.OwnerActorNumber, out object? owner))
            OwnerActorNr = (int)owner!;
        if (parameters.TryGetValue((byte)WorldObjectDataParameters.PreviewOwnerProfileId, out object? previewOwner))
            PreviewOwnerProfileId = (int)previewOwner!;

        T Get<T>(WorldObjectDataParameters key) => (T)parameters[(byte)key]!;
    }

    public delegate void CallBackDelegate(QBWorldObject worldObject);

    public int Id { get; set; }

    /// <summary>The group that contains it; -1 directly below the world's root.</summary>
    public int GroupId { get; set; }

    /// <summary>The item from which it was made.</summary>
    public int ItemId { get; set; }

    public WorldObjectType WorldObjectType { get; set; }

    /// <summary>The data that all objects of this kind share.</summary>
    public ObjectKind Kind => ObjectKinds.Of(WorldObjectType,
        WorldObjectType == WorldObjectType.Blueprint ? Blueprints.KindOf(Data) : BlueprintType.None);

    /// <summary>The team that spawns here. None means all players; null means that it isn't a spawn point.</summary>
    public QBTeam? StartingTeam => Kind.Team is { } usual ? Data?.GetValueOrDefault("team") is int team ? (QBTeam)team : usual : null;

    /// <summary>The player who owns it in this session; 0 for nobody.</summary>
    public int OwnerActorNr { get; set; }

    /// <summary>The player who is testing it before buying; 0 for nobody.</summary>
    public int PreviewOwnerProfileId { get; set; }

    /// <summary>The settings.</summary>
    public DataDictionary? Data
    {
        get => data;
        set
        {
            data = value;
            InputSignalReceiver?.OnSettingsChanged();
        }
    }

    public int Timestamp { get; set; }

    /// <summary>Its logic in a running world. Null for objects without logic.</summary>
    public InputSignalReceiver? InputSignalReceiver { get; internal set; }

    /// <summary>Whether its logic receives a signal.</summary>
    public bool InputState => InputSignalReceiver?.CurrentlyIsHot == true;

    /// <summary>The incoming links, sorted by id, so that everybody processes them in the same order.</summary>
    public List<Link> InputLinkRefs { get => inputLinks ??= []; private set => inputLinks = value; }

    /// <inheritdoc cref="InputLinkRefs"/>
    public List<Link> OutputLinkRefs { get => outputLinks ??= []; private set => outputLinks = value; }

    /// <summary>Read-only access that doesn't create a list. Most objects have no links.</summary>
    internal ReadOnlySpan<Link> Inputs => CollectionsMarshal.AsSpan(inputLinks);

    /// <inheritdoc cref="Inputs"/>
    internal ReadOnlySpan<Link> Outputs => CollectionsMarshal.AsSpan(outputLinks);

    /// <summary>Raised after a link was added or removed (even if it didn't exist), with the current list.</summary>
    public event Action<List<Link>>? OnInputLinkChanged;

    /// <inheritdoc cref="OnInputLinkChanged"/>
    public event Action<List<Link>>? OnOutputLinkChanged;

    public List<ObjectLink> ObjectLinkRefs => field ??= [];

    /// <summary>The position inside its group.</summary>
    public virtual Vector3 Position { get => LocalPosition; set => LocalPosition = value; }

    public virtual Quaternion Rotation { get => LocalRotation; set => LocalRotation = value; }

    public virtual Vector3 Scale { get => LocalScale; set => LocalScale = value; }

    /// <summary>The position in the world. Only stored by objects in a scene, not by the record alone.</summary>
    public virtual Vector3 WorldPosition { get => Vector3.Zero; set { } }

    /// <inheritdoc cref="WorldPosition"/>
    public virtual Quaternion WorldRotation { get => Quaternion.Identity; set { } }

    /// <summary>The values that change during play.</summary>
    public DataDictionary RunTimeData
    {
        get
        {
            runTimeData ??= new();
            InputSignalReceiver?.Update(runTimeData);
            return runTimeData;
        }
        set => runTimeData = value;
    }

    public bool HasOutputConnector => Kind.Connectors.HasFlag(Connectors.Output);

    public bool HasInputConnector => Kind.Connectors.HasFlag(Connectors.Input);

    public bool HasObjectConnector => Kind.Connectors.HasFlag(Connectors.Objects);

    // The stored transform, even if a derived class overrides the properties above.
    protected Vector3 LocalPosition { get; set; }
    protected Quaternion LocalRotation { get; set; }
    protected Vector3 LocalScale { get; set; }

    /// <summary>Called when the input of its logic has changed, and after a restart.</summary>
    public virtual void OnInputStateChanged() { }

    /// <summary>Called at the start of a round, and when the linked objects restart. Its logic has already been reset.</summary>
    public virtual void Reset() { }

    public virtual void OnObjectLinkChanged() { }

    public bool IsSingletonObject() => Kind.IsUnique;

    /// <summary>Visits this object and, for groups, its content. Each group comes before its members.</summary>
    public virtual void TraverseRecursiveTail(CallBackDelegate callback, IReadOnlyDictionary<int, QBWorldObject> worldObjects) =>
        callback(this);

    /// <summary>A copy that shares links and data.</summary>
    public virtual QBWorldObject ShallowCopy()
    {
        var values = RunTimeData;
        // Creates the lists, so that links which are added later are shared too.
        _ = (InputLinkRefs, OutputLinkRefs, ObjectLinkRefs);
        var copy = (QBWorldObject)MemberwiseClone();
        (copy.InputSignalReceiver, copy.runTimeData) = (null, values);
        return copy;
    }

    /// <summary>A copy with separate logic links and data. The object links are shared.</summary>
    public virtual QBWorldObject DeepCopy()
    {
        var copy = ShallowCopy();
        copy.OutputLinkRefs = CopyLinks(OutputLinkRefs);
        copy.InputLinkRefs = CopyLinks(InputLinkRefs);
        copy.Data = CopyData(Data);
        copy.runTimeData = HashtableFunctions.DeepCopyHashTable(RunTimeData);
        return copy;
    }

    /// <summary>Resets the runtime values to those at the start of a round.</summary>
    public void ResetRunTimeData() => CommonUtils.PartialUpdateHashtable(RunTimeData, Kind.GetRuntimeVariables(this));

    /// <summary>The setting's value, or the default.</summary>
    public T GetSetting<T>(string name) => Data?.GetValueOrDefault(name) is T value ? value : (T)Kind.FindSetting(name)!.Value;

    /// <summary>Merges a change into the settings.</summary>
    public virtual void PartialUpdateWOData(DataDictionary partial)
    {
        CommonUtils.PartialUpdateHashtable(Data!, partial);
        InputSignalReceiver?.OnSettingsChanged();
    }

    /// <summary>Removes all settings that the partial dictionary contains.</summary>
    public virtual void PartialRemoveFromWOData(DataDictionary partial)
    {
        CommonUtils.PartialRemoveFromHashtable(Data!, partial);
        InputSignalReceiver?.OnSettingsChanged();
    }

    public void AddOutputLink(Link link)
    {
        Insert(OutputLinkRefs, link);
        link.OutputWOID = Id;
        InputSignalReceiver?.OnLinksChanged();
        OnOutputLinkChanged?.Invoke(OutputLinkRefs);
    }

    public void AddInputLink(Link link)
    {
        Insert(InputLinkRefs, link);
        link.InputWOID = Id;
        InputSignalReceiver?.OnLinksChanged();
        OnInputLinkChanged?.Invoke(InputLinkRefs);
    }

    public bool AddObjectLink(ObjectLink link)
    {
        ObjectLinkRefs.Add(link);
        OnObjectLinkChanged();
        return true;
    }

    public bool RemoveOutputLink(Link link)
    {
        bool removed = Remove(OutputLinkRefs, link);
        OnOutputLinkChanged?.Invoke(OutputLinkRefs);
        return removed;
    }

    public bool RemoveInputLink(Link link)
    {
        bool removed = Remove(InputLinkRefs, link);
        OnInputLinkChanged?.Invoke(InputLinkRefs);
        return removed;
    }

    /// <summary>Removes the link between the same two objects, even if it is another instance.</summary>
    public bool RemoveObjectLink(ObjectLink link)
    {
        int index = GetIndexOfObjectLink(link);
        if (index < 0)
            return false;
        ObjectLinkRefs.RemoveAt(index);
        OnObjectLinkChanged();
        return true;
    }

    /// <summary>The index of the link between the same two objects; -1 if there is none.</summary>
    public int GetIndexOfObjectLink(ObjectLink link)
    {
        // Usually sorted by id, and there can be thousands of links.
        int at = ObjectLinkRefs.BinarySearch(link, objectLinksById);
        return at >= 0 && IsSame(ObjectLinkRefs[at]) ? at : ObjectLinkRefs.FindIndex(IsSame);

        bool IsSame(ObjectLink other) => other.ObjectConnectorWOID == link.ObjectConnectorWOID && other.ObjectWOID == link.ObjectWOID;
    }

    public bool ContainObjectLink(ObjectLink link) => GetIndexOfObjectLink(link) >= 0;

    /// <summary>The ids of links that can be copied with the object, input links first.</summary>
    public IEnumerable<int> LinksForClone => InputLinkRefs.Concat(OutputLinkRefs).Select(link => link.Id);

    /// <inheritdoc cref="LinksForClone"/>
    public IEnumerable<int> ObjectLinksForClone => ObjectLinkRefs.Select(link => link.Id);

    /// <summary>The parameter table for creating a copy of this object.</summary>
    public Dictionary<byte, object?> DeepCopyWorldObjectDataParameters() => new()
    {
        [(byte)WorldObjectDataParameters.WorldObjectType] = WorldObjectType,
        [(byte)WorldObjectDataParameters.Id] = Id,
        [(byte)WorldObjectDataParameters.GroudId] = GroupId,
        [(byte)WorldObjectDataParameters.ItemId] = ItemId,
        [(byte)WorldObjectDataParameters.OwnerActorNumber] = OwnerActorNr,
        [(byte)WorldObjectDataParameters.PreviewOwnerProfileId] = PreviewOwnerProfileId,
        [(byte)WorldObjectDataParameters.Position] = Position,
        [(byte)WorldObjectDataParameters.Rotation] = Rotation,
        [(byte)WorldObjectDataParameters.Scale] = Scale,
        [(byte)WorldObjectDataParameters.Data] = CopyData(Data),
        [(byte)WorldObjectDataParameters.RuntimeData] = HashtableFunctions.DeepCopyHashTable(RunTimeData),
    };

    public override string ToString() => $"{WorldObjectType} id: {Id} groupId: {GroupId} itemId: {ItemId}";

    static void Insert(List<Link> links, Link link)
    {
        int at = links.Count;
        while (at > 0 && links[at - 1].Id > link.Id)
            at--;
        links.Insert(at, link);
    }

    bool Remove(List<Link> links, Link link)
    {
        int at = links.BinarySearch(link, linksById);
        if (at < 0)
            return false;
        links.RemoveAt(at);
        InputSignalReceiver?.OnLinksChanged();
        return true;
    }

    static DataDictionary? CopyData(DataDictionary? data) => data == null ? null : HashtableFunctions.DeepCopyHashTable(data);

    static List<Link> CopyLinks(List<Link> links) =>
        links.ConvertAll(link => new Link(link.Id, link.OutputWOID, link.InputWOID, link.IsSet));
}

/// <summary>Finds world objects by id.</summary>
public interface IWorldObjectManager
{
    QBWorldObject GetWorldObject(int id);

    bool TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject);
}

/// <summary>The keys of a world object in a parameter table.</summary>
public enum WorldObjectDataParameters : byte
{
    Id = 0,
    /// <summary>The id of its group.</summary>
    GroudId = 1,
    ItemId = 2,
    WorldObjectType = 3,
    Position = 4,
    Rotation = 5,
    Scale = 6,
    Data = 7,
    RuntimeData = 8,
    OwnerActorNumber = 9,
    PreviewOwnerProfileId = 10,
}
