using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The contents of one world: a tree of objects below one root group, their cube models, the links between them, and the damage to the
/// terrain. Ids count up and are never reused.
/// </summary>
public sealed partial class World : IWorldObjectManager
{
    /// <summary>Owner of the avatars that show classes.</summary>
    const int RoleOwner = -1;

    readonly PavuroDataPackage package;
    readonly Dictionary<int, Prototype> prototypes;
    readonly HashSet<int> temporary = [];
    readonly HashSet<Prototype> temporaryPrototypes = [];
    readonly Dictionary<int, int> dataSizes = [];

    /// <summary>The objects that each player owns.</summary>
    readonly Dictionary<int, HashSet<WorldObjectNode>> owned = [];

    int lastObject;
    int lastPrototype;
    int lastLink;
    int lastObjectLink;

    /// <summary>Creates a world with an empty root group.</summary>
    public World()
    {
        (package, prototypes) = (new(), []);
        Root = Create(WorldObjectType.Group, -1, Vector3.Zero);
        package.RootIdWo = Root.Id;
    }

    /// <summary>Creates a world from all its objects and links and their cube models.</summary>
    public World(PavuroDataPackage contents, Dictionary<int, Prototype> prototypes)
    {
        (package, this.prototypes) = (contents, prototypes);
        Root = (WorldObjectNode)contents.WorldObjects[contents.RootIdWo];
        lastObject = MaxId(contents.WorldObjects.Keys);
        lastPrototype = MaxId(prototypes.Keys);
        CubeCount = prototypes.Values.Sum(prototype => prototype.CubeCount);
        lastLink = MaxId(contents.Links.Keys);
        lastObjectLink = MaxId(contents.ObjectLinks.Keys);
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

    /// <summary>Null while the world isn't running.</summary>
    public LogicObjectManager? Logic { get; private set; }

    /// <summary>Saves all changes; null for worlds that aren't saved.</summary>
    public WorldChangeTracker? Journal { get; set; }

    public WorldObjectNode Root { get; }

    public IEnumerable<WorldObjectNode> Objects => package.WorldObjects.Values.Cast<WorldObjectNode>();

    public IReadOnlyDictionary<int, Prototype> Prototypes => prototypes;

    public IReadOnlyDictionary<int, Link> Links => package.Links;

    public IReadOnlyDictionary<int, ObjectLink> ObjectLinks => package.ObjectLinks;

    public int ObjectCount => package.WorldObjects.Count;

    public int CubeCount { get; private set; }

    /// <summary>The size of all objects' data, as measured by <see cref="DataRules"/>.</summary>
    public long DataSize { get; private set; }

    public TerrainLog Terrain { get; } = new();

    public WorldObjectNode? Find(int id) => (WorldObjectNode?)package.WorldObjects.GetValueOrDefault(id);

    /// <summary>The objects that a player owns: avatars, a vehicle, and objects that they are editing.</summary>
    public IReadOnlyCollection<WorldObjectNode> OwnedBy(Player player) => owned.GetValueOrDefault(player.Actor) ?? [];

    QBWorldObject IWorldObjectManager.GetWorldObject(int id) => package.WorldObjects[id];

    bool IWorldObjectManager.TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject) =>
        package.WorldObjects.TryGetValue(id, out worldObject);

    /// <summary>Starts the logic of all objects.</summary>
    public void StartLogic(LogicObjectManager logic)
    {
        Logic = logic;
        foreach (var worldObject in Objects)
            logic.Add(worldObject);
        foreach (var link in logic.FindLoops())
            Remove(link);
    }

    /// <summary>Adds an object to a group (-1 for the root only). Without data, it gets the default settings.</summary>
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

    /// <summary>Finds the only object of a type, or creates it, because old worlds may lack it.</summary>
    public WorldObjectNode FindOrCreate(WorldObjectType type) =>
        Objects.FirstOrDefault(found => found.WorldObjectType == type) ?? Create(type, Root.Id, Vector3.Zero);

    /// <summary>Adds an object that shows a cube model.</summary>
    public WorldObjectNode CreateModel(WorldObjectType type, int group, Vector3 position, Prototype prototype,
        Quaternion? rotation = null) =>
        Create(type, group, position, rotation, prototype.Scale, new DataDictionary { { QBPrototype.IdKey, prototype.Id } });

    /// <summary>Adds an object with all the parts that its kind has.</summary>
    /// <param name="model">The cube models of its parts.</param>
    public WorldObjectNode CreateWithParts(ObjectKind kind, int group, Vector3 position, Func<ObjectPart, Prototype> model,
        Quaternion? rotation = null)
    {
        var whole = Create(kind.Type, group, position, rotation, data: kind.NewData());
        foreach (var part in kind.Parts)
            Blueprints.Children(whole.Data)!.Add(part.Name, (part.Type == WorldObjectType.CubeModel
                ? CreateModel(part.Type, whole.Id, Vector3.Zero, model(part))
                : CreateWithParts(ObjectKinds.Of(part.Type, part.Blueprint), whole.Id, Vector3.Zero, model)).Id);
        if (kind.Type == WorldObjectType.AvatarSpawnRoleCreator)
        {
            var avatar = Create(WorldObjectType.PlayModeAvatar, whole.Id, new(0, RoleBodies.PlateHeight, 0),
                data: BodyData(whole.Data!), owner: RoleOwner);
            PutCopy(PartOf(whole, AvatarAttributeSettingType.BodyIdKey), avatar);
        }
        return whole;
    }

    /// <summary>The avatar that shows a class. Players who take the class get a copy. Null for objects that aren't classes.</summary>
    public static WorldObjectNode? BodyOf(WorldObjectNode creator) => creator.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator
        ? creator.Members.Find(member => member.WorldObjectType == WorldObjectType.PlayModeAvatar) : null;

    /// <summary>Puts a copy of an object into the center of a group. Both share their cube models.</summary>
    public WorldObjectNode PutCopy(WorldObjectNode source, WorldObjectNode group)
    {
        var copy = Find(Clone(source, owner: 0, previewOwner: 0, toRootGroup: false).FirstObject)!;
        Move(copy, group);
        (copy.Position, copy.Rotation) = (Vector3.Zero, Quaternion.Identity);
        return copy;
    }

    /// <summary>Finds a part of a group by its name.</summary>
    public WorldObjectNode PartOf(WorldObjectNode whole, string part) => Find((int)Blueprints.Children(whole.Data)![part]!)!;

    /// <summary>Whether the object's group refers to it by name and can't exist without it.</summary>
    public bool IsPart(WorldObjectNode worldObject) =>
        Find(worldObject.GroupId) is { } group
            && Blueprints.Children(group.Data)?.Values.Any(id => id is int part && part == worldObject.Id) == true;

    /// <summary>Makes an object and everything inside it part of the running game, so that it is never saved.</summary>
    public void MakeTemporary(WorldObjectNode root) => temporary.Add(root.Id);

    /// <summary>Makes a temporary object part of the world, so that it is saved.</summary>
    public void MakePermanent(WorldObjectNode root)
    {
        if (!temporary.Remove(root.Id))
            return;
        foreach (var worldObject in Tree(root))
            Journal?.Changed(worldObject);
    }

    /// <summary>Whether an object is never saved. Previews of items that haven't been bought aren't saved either.</summary>
    public bool IsTemporary(WorldObjectNode worldObject) =>
        SelfAndAncestors(worldObject).Any(part => part.PreviewOwnerProfileId != 0 || temporary.Contains(part.Id));

    /// <summary>Makes the preview of an item part of the world after it was bought.</summary>
    public void MakeBought(WorldObjectNode root)
    {
        root.PreviewOwnerProfileId = 0;
        foreach (var worldObject in Tree(root))
            Journal?.Changed(worldObject);
    }

    /// <summary>Adds a cube model that objects can show. Temporary models belong to the running game and are never saved.</summary>
    public Prototype CreatePrototype(IEnumerable<KeyValuePair<IntVector, CubeCell>> cells, float scale, int author = 0,
        bool isTemporary = false) =>
        Insert(new Prototype(lastPrototype + 1, scale, author, cells), isTemporary);

    /// <summary>Adds a copy of a cube model from elsewhere.</summary>
    /// <param name="isShared">Whether to reuse a model with the same cubes; only for temporary ones.</param>
    public Prototype AddPrototype(Prototype model, bool isTemporary = false, bool isShared = false) =>
        (isShared ? temporaryPrototypes.FirstOrDefault(other => other.Scale == model.Scale && other.Rows.AsSpan().SequenceEqual(model.Rows))
            : null)
            ?? Insert(model.Copy(lastPrototype + 1), isTemporary);

    public bool IsTemporary(Prototype prototype) => temporaryPrototypes.Contains(prototype);

    public Prototype? PrototypeOf(QBWorldObject worldObject) =>
        worldObject.Data != null && worldObject.Data.TryGetValue(QBPrototype.IdKey, out object? id) && id is int number
            ? prototypes.GetValueOrDefault(number) : null;

    /// <summary>Gives an object its own copy of its cube model.</summary>
    public Prototype MakeUnique(WorldObjectNode worldObject, Prototype shared)
    {
        var own = Insert(shared.Copy(lastPrototype + 1));
        shared.InstanceCount--;
        own.InstanceCount++;
        worldObject.Data![QBPrototype.IdKey] = own.Id;
        Journal?.Changed(worldObject);
        return own;
    }

    /// <summary>Removes cube models that no object shows anymore, and returns them.</summary>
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
    /// Removes an object with everything inside it and all their links. Returns the cube models that no other object shows.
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

    /// <param name="owner">A player's id, or 0 for no owner.</param>
    public void SetOwner(WorldObjectNode worldObject, int owner)
    {
        ForgetOwner(worldObject);
        worldObject.OwnerActorNr = owner;
        NoteOwner(worldObject);
    }

    /// <summary>Puts objects into another group. They keep their positions in the world.</summary>
    public void Move(IReadOnlyCollection<WorldObjectNode> moved, WorldObjectNode group)
    {
        var leaving = moved.ToHashSet();
        // Once for each group, because thousands of objects may leave the same one.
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

    /// <summary>
    /// Resets the runtime values of all objects without an owner. Players report the values of the objects that they own.
    /// </summary>
    public void ResetRuntimeData()
    {
        foreach (var worldObject in Objects)
            if (worldObject.OwnerActorNr == 0)
                SetRuntimeDefaults(worldObject);
    }

    /// <summary>Sets an object's data. The avatar of a class gets the same settings.</summary>
    public void SetData(WorldObjectNode worldObject, DataDictionary data)
    {
        worldObject.Data = data;
        MeasureData(worldObject);
        Journal?.Changed(worldObject);
        if (BodyOf(worldObject) is { } avatar)
            SetData(avatar, BodyData(data));
    }

    /// <summary>The size of the data of an object and everything inside it.</summary>
    public long DataSizeOf(WorldObjectNode root) => Tree(root).Sum(worldObject => (long)dataSizes[worldObject.Id]);

    /// <summary>Marks an object as changed, so that it is saved.</summary>
    public void Touch(WorldObjectNode worldObject) => Journal?.Changed(worldObject);

    /// <param name="bytes">The same changes in serialized form.</param>
    public void ChangeCubes(Prototype prototype, List<CubeDelta> deltas, byte[] bytes)
    {
        int before = prototype.CubeCount;
        prototype.Change(deltas);
        CubeCount += prototype.CubeCount - before;
        Journal?.Changed(prototype, bytes);
    }

    /// <summary>
    /// Whether the object is the root group, a terrain or another one that every world has exactly once, at a fixed position.
    /// </summary>
    public bool IsFixture(WorldObjectNode worldObject) => worldObject == Root || worldObject.Kind.EditableBy == EditAuthority.World;

    /// <summary>An object and the groups around it, the innermost first.</summary>
    public IEnumerable<WorldObjectNode> SelfAndAncestors(WorldObjectNode worldObject)
    {
        for (var at = worldObject; at != null; at = Find(at.GroupId))
            yield return at;
    }

    /// <summary>An object and everything inside it, each group before its members.</summary>
    public List<WorldObjectNode> Tree(WorldObjectNode root)
    {
        var tree = new List<WorldObjectNode>();
        root.TraverseRecursiveTail(worldObject => tree.Add((WorldObjectNode)worldObject), package.WorldObjects);
        return tree;
    }

    /// <summary>The number of nested levels of an object and everything inside it.</summary>
    public int HeightOf(WorldObjectNode root) =>
        Tree(root).Max(part => SelfAndAncestors(part).TakeWhile(group => group != root).Count()) + 1;

    /// <summary>Copies a tree into the group of its root, or into the world's root group. Clients do the same by themselves.</summary>
    public CloneResult Clone(WorldObjectNode source, int owner, int previewOwner, bool toRootGroup)
    {
        var copies = new CloneBookkeeping(lastObject + 1, lastLink + 1, lastObjectLink + 1);
        var result = new CloneResult(lastObject + 1, lastLink + 1, lastObjectLink + 1, copies.WorldObjectIdsMaps);
        var root = Copy(source, source.GroupId);
        foreach (var copy in Tree(root))
            Blueprints.Renumber(copy.Data, copies.WorldObjectIdsMaps);
        if (previewOwner != 0)
            root.PreviewOwnerProfileId = previewOwner;
        if (toRootGroup && root.GroupId != Root.Id)
            Move(root, Root);
        copies.CopyLinks(package.Links).ForEach(link => Insert(link));
        copies.CopyObjectLinks(package.ObjectLinks).ForEach(link => Insert(link));
        return result;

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

    /// <summary>Adds the contents of another world under new ids, and returns their former root.</summary>
    /// <param name="author">The new author of the cube models; null to keep their authors.</param>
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

    /// <summary>An avatar that is stored in a world shows a class. It belongs to no player, even while somebody edits the class.</summary>
    static int OwnerOf(QBWorldObject worldObject, int owner) =>
        worldObject.WorldObjectType == WorldObjectType.PlayModeAvatar ? RoleOwner : owner;

    static DataDictionary BodyData(DataDictionary role)
    {
        var data = HashtableFunctions.DeepCopyHashTable(role);
        data.Remove(nameof(BlueprintData));
        return data;
    }

    static void SetRuntimeDefaults(QBWorldObject worldObject) =>
        worldObject.RunTimeData = worldObject.Kind.GetRuntimeVariables(worldObject);

    static int MaxId(IEnumerable<int> numbers) => numbers.DefaultIfEmpty().Max();
}
