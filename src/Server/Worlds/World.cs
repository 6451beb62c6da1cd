using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The contents of one world: a tree of objects under one root group, the cube models that they show, the links between
/// them, and what has happened to the terrain. Numbers count up and are never given twice.
/// </summary>
public sealed partial class World : IWorldObjectManager
{
    /// <summary>Whose the figures are that show roles.</summary>
    const int Nobody = -1;

    readonly PavuroDataPackage package;
    readonly Dictionary<int, Prototype> prototypes;
    readonly HashSet<int> temporary = [];
    readonly HashSet<Prototype> temporaryPrototypes = [];
    readonly Dictionary<int, int> dataSizes = [];

    /// <summary>What each player holds.</summary>
    readonly Dictionary<int, HashSet<WorldObjectNode>> owned = [];

    int lastObject;
    int lastPrototype;
    int lastLink;
    int lastObjectLink;

    /// <summary>A world with an empty root group.</summary>
    public World()
    {
        (package, prototypes) = (new(), []);
        Root = Create(WorldObjectType.Group, -1, Vector3.Zero);
        package.RootIdWo = Root.Id;
    }

    /// <summary>A world over all its objects and links, and the cube models that they show.</summary>
    public World(PavuroDataPackage contents, Dictionary<int, Prototype> prototypes)
    {
        (package, this.prototypes) = (contents, prototypes);
        Root = (WorldObjectNode)contents.WorldObjects[contents.RootIdWo];
        lastObject = Largest(contents.WorldObjects.Keys);
        lastPrototype = Largest(prototypes.Keys);
        CubeCount = prototypes.Values.Sum(prototype => prototype.CubeCount);
        lastLink = Largest(contents.Links.Keys);
        lastObjectLink = Largest(contents.ObjectLinks.Keys);
        foreach (var worldObject in Objects)
        {
            worldObject.OwnerActorNr = OwnerOf(worldObject, worldObject.OwnerActorNr);
            SetRuntimeDefaults(worldObject);
            CountInstance(worldObject, 1);
            MeasureData(worldObject);
            NoteOwner(worldObject);
        }
        foreach (var link in contents.Links.Values)
            Connect(link);
        foreach (var link in contents.ObjectLinks.Values)
            Connect(link);
    }

    /// <summary>Null as long as the world doesn't run.</summary>
    public LogicObjectManager? Logic { get; private set; }

    /// <summary>Hears of everything that a stored world has to write down.</summary>
    public WorldJournal? Journal { get; set; }

    public WorldObjectNode Root { get; }

    public IEnumerable<WorldObjectNode> Objects => package.WorldObjects.Values.Cast<WorldObjectNode>();

    public IReadOnlyDictionary<int, Prototype> Prototypes => prototypes;

    public IReadOnlyDictionary<int, Link> Links => package.Links;

    public IReadOnlyDictionary<int, ObjectLink> ObjectLinks => package.ObjectLinks;

    public int ObjectCount => package.WorldObjects.Count;

    public int CubeCount { get; private set; }

    /// <summary>How much data all objects hold together, as <see cref="DataRules"/> weighs it.</summary>
    public long DataSize { get; private set; }

    public TerrainLog Terrain { get; } = new();

    public WorldObjectNode? Find(int id) => (WorldObjectNode?)package.WorldObjects.GetValueOrDefault(id);

    /// <summary>What belongs to a player: his figures, what he drives, and what he is working on.</summary>
    public IReadOnlyCollection<WorldObjectNode> OwnedBy(Player player) => owned.GetValueOrDefault(player.Actor) ?? [];

    QBWorldObject IWorldObjectManager.GetWorldObject(int id) => package.WorldObjects[id];

    bool IWorldObjectManager.TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject) =>
        package.WorldObjects.TryGetValue(id, out worldObject);

    /// <summary>From now on its objects do what they are there for.</summary>
    public void StartLogic(LogicObjectManager logic)
    {
        Logic = logic;
        foreach (var worldObject in Objects)
            logic.Add(worldObject);
        foreach (var link in logic.FindLoops())
            Remove(link);
    }

    /// <summary>Adds an object to a group (-1 for the root only). Without data it has the settings of a new one.</summary>
    public WorldObjectNode Create(WorldObjectType type, int group, Vector3 position, Quaternion? rotation = null, float scale = 1,
        DataDictionary? data = null, int owner = 0)
    {
        var worldObject = new WorldObjectNode
        {
            Id = ++lastObject,
            GroupId = group,
            WorldObjectType = type,
            Position = position,
            Rotation = rotation ?? Quaternion.Identity,
            Scale = new Vector3(scale),
            Data = data,
            OwnerActorNr = owner,
        };
        worldObject.Data ??= worldObject.Kind.NewData();
        SetRuntimeDefaults(worldObject);
        Insert(worldObject);
        return worldObject;
    }

    /// <summary>The only object of a type, which worlds from before there were such may lack.</summary>
    public WorldObjectNode FindOrCreate(WorldObjectType type) =>
        Objects.FirstOrDefault(found => found.WorldObjectType == type) ?? Create(type, Root.Id, Vector3.Zero);

    /// <summary>Adds an object that shows a cube model.</summary>
    public WorldObjectNode CreateModel(WorldObjectType type, int group, Vector3 position, Prototype prototype,
        Quaternion? rotation = null) =>
        Create(type, group, position, rotation, prototype.Scale, new DataDictionary { { QBPrototype.IdKey, prototype.Id } });

    /// <summary>Adds an object with all the parts that its kind has.</summary>
    /// <param name="model">What is shown by those that are cube models.</param>
    public WorldObjectNode CreateWhole(ObjectKind kind, int group, Vector3 position, Func<ObjectPart, Prototype> model,
        Quaternion? rotation = null)
    {
        var whole = Create(kind.Type, group, position, rotation, data: kind.NewData());
        foreach (var part in kind.Parts)
            Blueprints.Children(whole.Data)!.Add(part.Name, (part.Type == WorldObjectType.CubeModel
                ? CreateModel(part.Type, whole.Id, Vector3.Zero, model(part))
                : CreateWhole(ObjectKinds.Of(part.Type, part.Blueprint), whole.Id, Vector3.Zero, model)).Id);
        if (kind.Type == WorldObjectType.AvatarSpawnRoleCreator)
        {
            var figure = Create(WorldObjectType.PlayModeAvatar, whole.Id, new(0, RoleBodies.PlateHeight, 0),
                data: FigureData(whole.Data!), owner: Nobody);
            PutCopy(PartOf(whole, AvatarAttributeSettingType.BodyIdKey), figure);
        }
        return whole;
    }

    /// <summary>The figure that shows a role, and of which players get copies. Null for what describes none.</summary>
    public static WorldObjectNode? FigureOf(WorldObjectNode creator) => creator.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator
        ? creator.Members.Find(member => member.WorldObjectType == WorldObjectType.PlayModeAvatar) : null;

    /// <summary>Puts a copy of an object, which shows the same cubes, into the middle of a group.</summary>
    public WorldObjectNode PutCopy(WorldObjectNode source, WorldObjectNode group)
    {
        var copy = Find(Clone(source, owner: 0, previewOwner: 0, toRootGroup: false).FirstObject)!;
        Move(copy, group);
        (copy.Position, copy.Rotation) = (Vector3.Zero, Quaternion.Identity);
        return copy;
    }

    /// <summary>The member that plays a part.</summary>
    public WorldObjectNode PartOf(WorldObjectNode whole, string part) => Find((int)Blueprints.Children(whole.Data)![part]!)!;

    /// <summary>Whether its group knows it by name and is none without it.</summary>
    public bool IsPart(WorldObjectNode worldObject) =>
        Find(worldObject.GroupId) is { } group
            && Blueprints.Children(group.Data)?.Values.Any(id => id is int part && part == worldObject.Id) == true;

    /// <summary>An object that belongs to the running game, with everything in it: it is never stored.</summary>
    public void MakeTemporary(WorldObjectNode root) => temporary.Add(root.Id);

    /// <summary>From now on it belongs to the world.</summary>
    public void MakePermanent(WorldObjectNode root)
    {
        if (!temporary.Remove(root.Id))
            return;
        foreach (var worldObject in Tree(root))
            Journal?.Changed(worldObject);
    }

    /// <summary>Whether it will never be stored, as what is only tried out before it is bought.</summary>
    public bool IsTemporary(WorldObjectNode worldObject) =>
        WithGroups(worldObject).Any(part => part.PreviewOwnerProfileId != 0 || temporary.Contains(part.Id));

    /// <summary>What was only tried out belongs to the world from now on.</summary>
    public void MakeBought(WorldObjectNode root)
    {
        root.PreviewOwnerProfileId = 0;
        foreach (var worldObject in Tree(root))
            Journal?.Changed(worldObject);
    }

    /// <summary>Adds a cube model that objects can show. A temporary one belongs to the running game and is never stored.</summary>
    public Prototype CreatePrototype(IEnumerable<KeyValuePair<IntVector, CubeCell>> cells, float scale, int author = 0,
        bool isTemporary = false) =>
        Insert(new Prototype(lastPrototype + 1, scale, author, cells), isTemporary);

    /// <summary>Adds a copy of a cube model from elsewhere.</summary>
    /// <param name="isShared">One with the same cubes that is there already will do; only for temporary ones.</param>
    public Prototype AddPrototype(Prototype model, bool isTemporary = false, bool isShared = false) =>
        (isShared ? temporaryPrototypes.FirstOrDefault(other => other.Scale == model.Scale && other.Rows.AsSpan().SequenceEqual(model.Rows))
            : null)
            ?? Insert(model.Copy(lastPrototype + 1), isTemporary);

    public bool IsTemporary(Prototype prototype) => temporaryPrototypes.Contains(prototype);

    public Prototype? PrototypeOf(QBWorldObject worldObject) =>
        worldObject.Data != null && worldObject.Data.TryGetValue(QBPrototype.IdKey, out object? id) && id is int number
            ? prototypes.GetValueOrDefault(number) : null;

    /// <summary>Gives an object a cube model of its own, equal to the one that it shows.</summary>
    public Prototype MakeUnique(WorldObjectNode worldObject, Prototype shared)
    {
        var own = Insert(shared.Copy(lastPrototype + 1));
        shared.InstanceCount--;
        own.InstanceCount++;
        worldObject.Data![QBPrototype.IdKey] = own.Id;
        Journal?.Changed(worldObject);
        return own;
    }

    /// <summary>Removes the cube models that nobody shows any more and hands them back.</summary>
    public List<Prototype> RemoveUnused(IEnumerable<Prototype> candidates)
    {
        var unused = candidates.Where(prototype => prototype.InstanceCount == 0).Distinct().ToList();
        foreach (var prototype in unused)
        {
            prototypes.Remove(prototype.Id);
            CubeCount -= prototype.CubeCount;
            temporaryPrototypes.Remove(prototype);
            Journal?.Removed(prototype);
        }
        return unused;
    }

    /// <summary>
    /// Removes an object with everything in it and every link that touches it; hands back the models that nobody shows now.
    /// </summary>
    public List<Prototype> Remove(WorldObjectNode root)
    {
        var shown = new List<Prototype>();
        foreach (var worldObject in Tree(root))
        {
            foreach (var link in LinksOf(worldObject))
                Remove(link);
            foreach (var link in worldObject.ObjectLinkRefs.ToArray())
                Remove(link);
            if (PrototypeOf(worldObject) is { } prototype)
            {
                prototype.InstanceCount--;
                shown.Add(prototype);
            }
            package.WorldObjects.Remove(worldObject.Id);
            Logic?.Remove(worldObject.Id);
            temporary.Remove(worldObject.Id);
            ForgetOwner(worldObject);
            dataSizes.Remove(worldObject.Id, out int size);
            DataSize -= size;
            Journal?.Removed(worldObject);
        }
        Find(root.GroupId)?.Members.Remove(root);
        return RemoveUnused(shown);
    }

    /// <param name="owner">A player's number; 0 leaves it to everybody.</param>
    public void SetOwner(WorldObjectNode worldObject, int owner)
    {
        ForgetOwner(worldObject);
        worldObject.OwnerActorNr = owner;
        NoteOwner(worldObject);
    }

    /// <summary>Puts objects into another group; they keep their places in the world.</summary>
    public void Move(IReadOnlyCollection<WorldObjectNode> moved, WorldObjectNode group)
    {
        var leaving = moved.ToHashSet();
        // Each group once, for thousands may leave one together.
        foreach (var former in moved.Select(worldObject => Find(worldObject.GroupId)).Distinct().ToArray())
            former?.Members.RemoveAll(leaving.Contains);
        var around = Pose.Of(group, this);
        foreach (var worldObject in moved)
        {
            var local = Pose.Of(worldObject, this).Inside(around);
            worldObject.GroupId = group.Id;
            group.Members.Add(worldObject);
            (worldObject.Position, worldObject.Rotation, worldObject.Scale) = (local.Position, local.Rotation, local.Scale);
            Journal?.Changed(worldObject);
        }
    }

    /// <inheritdoc cref="Move(IReadOnlyCollection{WorldObjectNode}, WorldObjectNode)"/>
    public void Move(WorldObjectNode worldObject, WorldObjectNode group) => Move([worldObject], group);

    /// <summary>Sets back what has happened to the objects during play. What belongs to a player is that player's to report.</summary>
    public void ResetRuntimeData()
    {
        foreach (var worldObject in Objects)
            if (worldObject.OwnerActorNr == 0)
                SetRuntimeDefaults(worldObject);
    }

    /// <summary>What a role is set to, its figure is set to as well.</summary>
    public void SetData(WorldObjectNode worldObject, DataDictionary data)
    {
        worldObject.Data = data;
        MeasureData(worldObject);
        Journal?.Changed(worldObject);
        if (FigureOf(worldObject) is { } figure)
            SetData(figure, FigureData(data));
    }

    /// <summary>How much data an object holds with all that is in it.</summary>
    public long DataSizeOf(WorldObjectNode root) => Tree(root).Sum(worldObject => (long)dataSizes[worldObject.Id]);

    /// <summary>Says that something about the object itself was changed from outside.</summary>
    public void Touch(WorldObjectNode worldObject) => Journal?.Changed(worldObject);

    /// <param name="bytes">The same changes as they travel.</param>
    public void ChangeCubes(Prototype prototype, List<CubeDelta> deltas, byte[] bytes)
    {
        int before = prototype.CubeCount;
        prototype.Change(deltas);
        CubeCount += prototype.CubeCount - before;
        Journal?.Changed(prototype, bytes);
    }

    /// <summary>The root group, the terrains and their like: every world has exactly one of each, and keeps it where it is.</summary>
    public bool IsFixture(WorldObjectNode worldObject) => worldObject == Root || worldObject.Kind.KeptBy == Keeper.World;

    /// <summary>An object and the groups around it, the nearest first.</summary>
    public IEnumerable<WorldObjectNode> WithGroups(WorldObjectNode worldObject)
    {
        for (var at = worldObject; at != null; at = Find(at.GroupId))
            yield return at;
    }

    /// <summary>An object and everything in it, each group before its members.</summary>
    public List<WorldObjectNode> Tree(WorldObjectNode root)
    {
        var tree = new List<WorldObjectNode>();
        root.TraverseRecursiveTail(worldObject => tree.Add((WorldObjectNode)worldObject), package.WorldObjects);
        return tree;
    }

    /// <summary>How many levels of groups an object and what is in it are.</summary>
    public int HeightOf(WorldObjectNode root) => Tree(root).Max(part => WithGroups(part).TakeWhile(group => group != root).Count()) + 1;

    /// <summary>Copies a tree into the group of its root, or into the world's root group. The clients do the same by themselves.</summary>
    public CloneResult Clone(WorldObjectNode source, int owner, int previewOwner, bool toRootGroup)
    {
        var first = new CloneResult(lastObject + 1, lastLink + 1, lastObjectLink + 1);
        var copies = new CloneBookkeeping(first.FirstObject, first.FirstLink, first.FirstObjectLink);
        var root = Copy(source, source.GroupId);
        foreach (var copy in Tree(root))
            Blueprints.Renumber(copy.Data, copies.WorldObjectIdsMaps);
        if (previewOwner != 0)
            root.PreviewOwnerProfileId = previewOwner;
        if (toRootGroup && root.GroupId != Root.Id)
            Move(root, Root);
        copies.CopyLinks(package.Links).ForEach(link => Insert(link));
        copies.CopyObjectLinks(package.ObjectLinks).ForEach(link => Insert(link));
        return first;

        WorldObjectNode Copy(WorldObjectNode original, int group)
        {
            var copy = new WorldObjectNode(copies.Copy(original, owner, group));
            lastObject = copy.Id;
            Insert(copy);
            foreach (var member in CloneBookkeeping.InCloneOrder(original.Members))
                Copy(member, copy.Id);
            return copy;
        }
    }

    /// <summary>Adds the contents of another world under new numbers and hands back what was their root.</summary>
    /// <param name="author">Whose models they are from now on; null to leave them to their makers.</param>
    public WorldObjectNode Add(World part, WorldObjectNode group, int owner = 0, int? author = null)
    {
        var contents = part.package;
        var models = part.prototypes.ToDictionary(entry => entry.Key, entry => Insert(entry.Value.Copy(lastPrototype + 1, author)).Id);
        var numbers = new Dictionary<int, int>();
        var added = new List<WorldObjectNode>();
        contents.WorldObjects[contents.RootIdWo].TraverseRecursiveTail(original =>
        {
            var copy = new WorldObjectNode(original.DeepCopyWorldObjectDataParameters()) { Id = ++lastObject };
            copy.GroupId = added.Count == 0 ? group.Id : numbers[original.GroupId];
            copy.OwnerActorNr = OwnerOf(copy, owner);
            if (copy.Data!.TryGetValue(QBPrototype.IdKey, out object? id) && id is int number)
                copy.Data[QBPrototype.IdKey] = models[number];
            numbers.Add(original.Id, copy.Id);
            SetRuntimeDefaults(copy);
            Insert(copy);
            added.Add(copy);
        }, contents.WorldObjects);
        foreach (var copy in added)
            Blueprints.Renumber(copy.Data, numbers);
        foreach (var link in contents.Links.Values)
            AddLink(numbers[link.OutputWOID], numbers[link.InputWOID]);
        foreach (var link in contents.ObjectLinks.Values)
            AddObjectLink(numbers[link.ObjectConnectorWOID], numbers[link.ObjectWOID]);
        return added[0];
    }

    Prototype Insert(Prototype prototype, bool isTemporary = false)
    {
        lastPrototype = prototype.Id;
        prototypes.Add(prototype.Id, prototype);
        CubeCount += prototype.CubeCount;
        if (isTemporary)
            temporaryPrototypes.Add(prototype);
        else
            Journal?.Changed(prototype);
        return prototype;
    }

    void Insert(WorldObjectNode worldObject)
    {
        package.WorldObjects.Add(worldObject.Id, worldObject);
        Find(worldObject.GroupId)?.Members.Add(worldObject);
        CountInstance(worldObject, 1);
        MeasureData(worldObject);
        NoteOwner(worldObject);
        Logic?.Add(worldObject);
        Journal?.Changed(worldObject);
    }

    void MeasureData(WorldObjectNode worldObject)
    {
        int size = DataRules.SizeOf(worldObject.Data);
        DataSize += size - dataSizes.GetValueOrDefault(worldObject.Id);
        dataSizes[worldObject.Id] = size;
    }

    void NoteOwner(WorldObjectNode worldObject)
    {
        int owner = worldObject.OwnerActorNr;
        if (owner <= 0)
            return;
        if (!owned.TryGetValue(owner, out var all))
            owned.Add(owner, all = []);
        all.Add(worldObject);
    }

    void ForgetOwner(WorldObjectNode worldObject)
    {
        int owner = worldObject.OwnerActorNr;
        if (owned.TryGetValue(owner, out var all) && all.Remove(worldObject) && all.Count == 0)
            owned.Remove(owner);
    }

    void CountInstance(QBWorldObject worldObject, int change)
    {
        if (PrototypeOf(worldObject) is { } prototype)
            prototype.InstanceCount += change;
    }

    /// <summary>A figure that stands in a world shows a role: it belongs to no player, whoever works on the role.</summary>
    static int OwnerOf(QBWorldObject worldObject, int owner) =>
        worldObject.WorldObjectType == WorldObjectType.PlayModeAvatar ? Nobody : owner;

    static DataDictionary FigureData(DataDictionary role)
    {
        var data = HashtableFunctions.DeepCopyHashTable(role);
        data.Remove(nameof(BlueprintData));
        return data;
    }

    static void SetRuntimeDefaults(QBWorldObject worldObject) =>
        worldObject.RunTimeData = worldObject.Kind.GetRuntimeVariables(worldObject);

    static int Largest(IEnumerable<int> numbers) => numbers.DefaultIfEmpty().Max();
}
