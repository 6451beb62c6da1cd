using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Model;

/// <summary>
/// One object of a world, as client and server share it: what it is, where it stands, whose it is, how it is linked, and
/// its two data dictionaries, the stored settings and the values that change during play.
/// </summary>
public class QBWorldObject
{
    /// <summary>The runtime value under which a temporary copy names the object that it was made from.</summary>
    public const string OriginalIdKey = "OriginalId";

    static readonly Comparer<Link> byNumber = Comparer<Link>.Create((a, b) => a.Id.CompareTo(b.Id));
    static readonly Comparer<ObjectLink> objectsByNumber = Comparer<ObjectLink>.Create((a, b) => a.Id.CompareTo(b.Id));

    DataDictionary? data;
    DataDictionary? runTimeData;
    List<Link>? inputLinks, outputLinks;

    public QBWorldObject() { }

    /// <summary>A record that shares the logic links and the data of another, with object links of its own.</summary>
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
    /// An object from its parameter table, with the keys of <see cref="WorldObjectDataParameters"/>. Owners and runtime
    /// data may be missing; the data is taken over, not copied.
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

    /// <summary>The group that contains it; -1 right under the world's root.</summary>
    public int GroupId { get; set; }

    /// <summary>The item that it was made from.</summary>
    public int ItemId { get; set; }

    public WorldObjectType WorldObjectType { get; set; }

    /// <summary>What holds for all objects like this one.</summary>
    public ObjectKind Kind => ObjectKinds.Of(WorldObjectType,
        WorldObjectType == WorldObjectType.Blueprint ? Blueprints.KindOf(Data) : BlueprintType.None);

    /// <summary>The team whose players start here: none for everybody's, null where nobody starts.</summary>
    public QBTeam? StartingTeam => Kind.Team is { } usual ? Data?.GetValueOrDefault("team") is int team ? (QBTeam)team : usual : null;

    /// <summary>The player who owns it in this session; 0 for none.</summary>
    public int OwnerActorNr { get; set; }

    /// <summary>The player who tries it out before buying; 0 for none.</summary>
    public int PreviewOwnerProfileId { get; set; }

    /// <summary>The settings that its maker gave it.</summary>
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

    /// <summary>What it does in the logic of a running world; null for what has no part in it.</summary>
    public InputSignalReceiver? InputSignalReceiver { get; internal set; }

    /// <summary>Whether its logic gets a signal.</summary>
    public bool InputState => InputSignalReceiver?.CurrentlyIsHot == true;

    /// <summary>The links that lead to it, by their numbers: all count them alike.</summary>
    public List<Link> InputLinkRefs { get => inputLinks ??= []; private set => inputLinks = value; }

    /// <inheritdoc cref="InputLinkRefs"/>
    public List<Link> OutputLinkRefs { get => outputLinks ??= []; private set => outputLinks = value; }

    /// <summary>The same for whoever only looks. Most objects have no links, and no list of them as long as nobody asks for it.</summary>
    internal ReadOnlySpan<Link> Inputs => CollectionsMarshal.AsSpan(inputLinks);

    /// <inheritdoc cref="Inputs"/>
    internal ReadOnlySpan<Link> Outputs => CollectionsMarshal.AsSpan(outputLinks);

    /// <summary>With the list as it is after a link was added or was to be removed.</summary>
    public event Action<List<Link>>? OnInputLinkChanged;

    /// <inheritdoc cref="OnInputLinkChanged"/>
    public event Action<List<Link>>? OnOutputLinkChanged;

    public List<ObjectLink> ObjectLinkRefs => field ??= [];

    /// <summary>The place inside its group.</summary>
    public virtual Vector3 Position { get => LocalPosition; set => LocalPosition = value; }

    public virtual Quaternion Rotation { get => LocalRotation; set => LocalRotation = value; }

    public virtual Vector3 Scale { get => LocalScale; set => LocalScale = value; }

    /// <summary>The place in the world. The record alone has none: only an object in a scene keeps it.</summary>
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

    // The stored transform, whatever a derived class makes of the properties above.
    protected Vector3 LocalPosition { get; set; }
    protected Quaternion LocalRotation { get; set; }
    protected Vector3 LocalScale { get; set; }

    /// <summary>Its logic gets a signal now, or no longer does; also told when it starts afresh.</summary>
    public virtual void OnInputStateChanged() { }

    /// <summary>A round begins, or what is linked with the object starts afresh. Its logic has done so.</summary>
    public virtual void Reset() { }

    public virtual void OnObjectLinkChanged() { }

    public bool IsSingletonObject() => Kind.IsUnique;

    /// <summary>
    /// Visits this object and, in kinds that contain others, what it contains, each group before its members.
    /// </summary>
    public virtual void TraverseRecursiveTail(CallBackDelegate callback, IReadOnlyDictionary<int, QBWorldObject> worldObjects) =>
        callback(this);

    /// <summary>A copy that shares links and data.</summary>
    public virtual QBWorldObject ShallowCopy()
    {
        var values = RunTimeData;
        // Links that come later are shared, too.
        _ = (InputLinkRefs, OutputLinkRefs, ObjectLinkRefs);
        var copy = (QBWorldObject)MemberwiseClone();
        (copy.InputSignalReceiver, copy.runTimeData) = (null, values);
        return copy;
    }

    /// <summary>A copy with logic links and data of its own; the object links stay shared.</summary>
    public virtual QBWorldObject DeepCopy()
    {
        var copy = ShallowCopy();
        copy.OutputLinkRefs = CopyLinks(OutputLinkRefs);
        copy.InputLinkRefs = CopyLinks(InputLinkRefs);
        copy.Data = CopyData(Data);
        copy.runTimeData = HashtableFunctions.DeepCopyHashTable(RunTimeData);
        return copy;
    }

    /// <summary>Sets the runtime values back to those with which an object of this kind starts.</summary>
    public void ResetRunTimeData() => CommonUtils.PartialUpdateHashtable(RunTimeData, Kind.GetRuntimeVariables(this));

    /// <summary>What its builder has set, or what new objects have.</summary>
    public T GetSetting<T>(string name) => Data?.GetValueOrDefault(name) is T value ? value : (T)Kind.FindSetting(name)!.Value;

    /// <summary>Merges a change into the settings.</summary>
    public virtual void PartialUpdateWOData(DataDictionary partial)
    {
        CommonUtils.PartialUpdateHashtable(Data!, partial);
        InputSignalReceiver?.OnSettingsChanged();
    }

    /// <summary>Removes from the settings what the partial dictionary names.</summary>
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

    /// <summary>Removes the link between the same two objects, be it this record or another.</summary>
    public bool RemoveObjectLink(ObjectLink link)
    {
        int index = GetIndexOfObjectLink(link);
        if (index < 0)
            return false;
        ObjectLinkRefs.RemoveAt(index);
        OnObjectLinkChanged();
        return true;
    }

    /// <summary>Where the link between the same two objects stands; -1 for nowhere.</summary>
    public int GetIndexOfObjectLink(ObjectLink link)
    {
        // They mostly stand in the order of their numbers, and there may be thousands.
        int at = ObjectLinkRefs.BinarySearch(link, objectsByNumber);
        return at >= 0 && IsSame(ObjectLinkRefs[at]) ? at : ObjectLinkRefs.FindIndex(IsSame);

        bool IsSame(ObjectLink other) => other.ObjectConnectorWOID == link.ObjectConnectorWOID && other.ObjectWOID == link.ObjectWOID;
    }

    public bool ContainObjectLink(ObjectLink link) => GetIndexOfObjectLink(link) >= 0;

    /// <summary>The links that may go with a copy of it: the input links first.</summary>
    public IEnumerable<int> LinksForClone => InputLinkRefs.Concat(OutputLinkRefs).Select(link => link.Id);

    /// <inheritdoc cref="LinksForClone"/>
    public IEnumerable<int> ObjectLinksForClone => ObjectLinkRefs.Select(link => link.Id);

    /// <summary>The parameter table from which a copy of this object can be built.</summary>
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
        int at = links.BinarySearch(link, byNumber);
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

/// <summary>Finds world objects by their id.</summary>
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
