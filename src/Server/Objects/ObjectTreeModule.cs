/*
 * Puts new objects into the room's world, as a built-in cube model or group, an inventory item or
 * a copy of an existing tree, and moves objects between groups. Each handler runs its checks
 * before it changes World, because a RejectedException thrown later would leave a half-finished
 * change behind. New built-in objects and items are then announced through Introduce, whereas both
 * Clone handlers go through Copy and SendWithPosition. The only state kept here is the set of
 * temporary copies that are due to disappear when the next round starts.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Creates, copies and groups objects.</summary>
sealed class ObjectTreeModule(Room room) : RoomModule(room)
{
    /// <summary>
    /// Counts the objects of the whole world, and exactly this many are still allowed.
    /// </summary>
    const int MaxObjects = 50_000;

    // Clients process nested groups recursively.
    internal const int MaxGroupsWithin = 50;

    /// <summary>
    /// Ids of copies from the Clone overload with a position, added when the request is temporary.
    /// OnRemoving drops the id of an object that goes earlier.
    /// </summary>
    readonly HashSet<int> untilNextRound = [];

    public override void Register(OperationTable operations)
    {
        // Senders may lack Permission.Build here, so CreateBuiltIn tests for it itself and narrows
        // what they can create.
        operations.Answer<RequestBuiltInItem>(Permission.Shape, CreateBuiltIn);
        operations.Answer<AddItemToWorld>(Permission.Build, AddItem);
        operations.Answer<CloneWorldObjectTree, WorldObjectAnswer>(Permission.Build, Clone);
        operations.Answer<CloneWorldObjectTreeWithPosition, WorldObjectAnswer>(Permission.Build, Clone);
        operations.Answer<TransferWorldObjectsToGroup>(Permission.Build, MoveToGroup);
    }

    public override void OnRoundStarting()
    {
        // Loops over a snapshot, because removing a copy can lead to OnRemoving, which changes the
        // set.
        foreach (int id in untilNextRound.ToArray())
            // The owner may have released the copy, which makes it permanent.
            if (World.Find(id) is { } copy && World.IsTemporary(copy))
                Room.Remove(copy);
        // Also forgets the copies that have become permanent, so that later rounds leave them
        // alone.
        untilNextRound.Clear();
    }

    public override void OnRemoving(WorldObjectNode worldObject) => untilNextRound.Remove(worldObject.Id);

    void CreateBuiltIn(Player sender, RequestBuiltInItem request)
    {
        var group = FindGroup(request.Group);
        var (position, rotation) = CheckPlace(request.Position, request.Rotation);
        // Senders can only name themselves as owner. If actor 3 asks for owner 5, the object gets
        // owner 0 and belongs to nobody.
        int owner = request.Owner == sender.Actor ? sender.Actor : 0;
        // Players who are editing their avatars can practice on one model, which is removed when they leave.
        if (!sender.Has(Permission.Build) && (request.Kind != BuiltInItem.CubeModel || owner == 0 || request.StaysOnLeave
            || group != World.Root || group.Members.Exists(IsPracticeModel)))
            throw new RejectedException("Only avatars can be built here", RejectedException.NotAuthorised);
        CheckRoom(1);
        // The count includes the group itself, and the new object adds one level. A chain of 49
        // still accepts it as the 50th, a chain of 50 doesn't.
        if (World.SelfAndAncestors(group).Count() >= MaxGroupsWithin)
            throw new RejectedException(WorldLimit.Depth);
        WorldObjectNode created;
        if (request.Kind == BuiltInItem.CubeModel)
        {
            // A missing look, scale or material fails the pattern, while scales of exactly 0.05
            // and 16 pass. Groups skip this branch, so their look is ignored.
            if (request.Look is not { Scale: >= 0.05f and <= 16 and var scale, Material: { } material } || material >= Materials.Count)
                throw new RejectedException("Invalid cube size or material");
            Room.Get<CatalogModule>().CheckMaterial(sender, material);
            // The model starts with a single cell, at the default IntVector, in the chosen
            // material.
            var prototype = World.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new(material) } }, scale,
                sender.Profile.Id);
            created = World.CreateModel(WorldObjectType.CubeModel, group.Id, position, prototype, rotation);
        }
        else
        {
            created = World.Create(WorldObjectType.Group, group.Id, position, rotation);
        }
        // IsPracticeModel recognises the model by this id, which is how a player without the build
        // permission is refused a second one.
        created.ItemId = (int)request.Kind;
        Introduce(created, sender, owner, request.StaysOnLeave);
    }

    /// <summary>Whether this is the practice model of a player who is editing avatars. Other cube models can't be created there.</summary>
    public static bool IsPracticeModel(WorldObjectNode worldObject) => worldObject.ItemId == (int)BuiltInItem.CubeModel;

    void AddItem(Player sender, AddItemToWorld request)
    {
        var group = FindGroup(request.Group);
        var (position, rotation) = CheckPlace(request.Position, request.Rotation);
        // The item is read on its own first, so that its objects, cubes, links and data can be
        // measured against the limits before World.Add changes anything.
        var item = World.Read(new BytePacker(Room.Get<BuilderInventoryModule>().FindPlaceable(sender, request.Item, request.IsPreview)));
        CheckRoom(item.ObjectCount);
        Room.Get<CubeModule>().CheckRoom(item.CubeCount);
        Room.Get<LinkModule>().CheckRoom(item.Links.Count + item.ObjectLinks.Count);
        DataRules.CheckRoom(World, item.DataSize);
        // Adds the levels above to those within the item. Under a chain of 47, an item of height 3
        // just fits, and one of height 4 is rejected.
        if (World.SelfAndAncestors(group).Count() + item.HeightOf(item.Root) > MaxGroupsWithin)
            throw new RejectedException(WorldLimit.Depth);
        if (item.Objects.FirstOrDefault(part => part.Kind.IsUnique && World.Objects.Any(other => other.Kind == part.Kind)) is { } second)
            throw new RejectedException($"There can be only one {second.WorldObjectType}");
        int owner = request.Owner == sender.Actor ? sender.Actor : 0;
        var created = World.Add(item, group, owner, sender.Profile.Id);
        (created.Position, created.Rotation) = (position, rotation);
        // When a player leaves, ObjectModule.OnLeaving finds previews by this profile id, unless
        // the account has another player in the room.
        if (request.IsPreview)
            created.PreviewOwnerProfileId = sender.Profile.Id;
        Introduce(created, sender, owner, request.StaysOnLeave);
        Room.Get<RoundModule>().FindClock();
    }

    /// <summary>
    /// Sets the owner and lifetime of a new object, then sends it to the players. Callers have to
    /// set its position and other properties before, since nothing here sends later changes. An
    /// object without an owner isn't made temporary, as nobody's leaving would remove it.
    /// </summary>
    void Introduce(WorldObjectNode created, Player maker, int owner, bool staysOnLeave)
    {
        World.SetOwner(created, owner);
        // Unless it should stay, the object is removed when its owner leaves.
        if (owner != 0 && !staysOnLeave)
            World.MakeTemporary(created);
        Room.SendPart(Room.Players, created, maker.Actor);
    }

    WorldObjectAnswer Clone(Player sender, CloneWorldObjectTree request)
    {
        // Before the response, because the client looks for the copy as soon as it receives that.
        var cloned = Copy(sender, request);
        // While the original is being moved, clients show it in different positions.
        SendWithPosition(cloned);
        return new(cloned.Objects[1]);
    }

    /// <summary>
    /// Copies like the other overload, but moves the copy before anything is broadcast, so clients
    /// receive only the requested position.
    /// </summary>
    WorldObjectAnswer Clone(Player sender, CloneWorldObjectTreeWithPosition request)
    {
        var (position, rotation) = CheckPlace(request.Position, request.Rotation);
        var cloned = Copy(sender, new(request.Object, request.Owner, request.ToRootGroup, request.AsPreview));
        var copy = Find(cloned.Objects[1]);
        (copy.Position, copy.Rotation) = (position, rotation);
        if (request.IsTemporary)
        {
            World.MakeTemporary(copy);
            // The temporary mark ties the copy to its owner's stay, and this entry also ends it at
            // the next round.
            untilNextRound.Add(copy.Id);
        }
        SendWithPosition(cloned);
        return new(copy.Id);
    }

    void SendWithPosition(WorldObjectTreeCloned cloned)
    {
        var copy = Find(cloned.Objects[1]);
        Room.Broadcast(new WorldObjectTreeClonedWithPosition(cloned.Owner, cloned.ToRootGroup, cloned.PreviewOwner, copy.Position,
            copy.Rotation, cloned.Objects, cloned.FirstLink, cloned.FirstObjectLink));
        Room.Get<TriggerModule>().OnCopied(copy);
    }

    /// <summary>
    /// Checks and clones, but leaves announcing the copy to the caller, which has to pass the
    /// result to SendWithPosition.
    /// </summary>
    WorldObjectTreeCloned Copy(Player sender, CloneWorldObjectTree request)
    {
        var source = Find(request.Object);
        if (World.IsFixture(source) || World.IsTemporary(source) || !source.Kind.Interaction.HasFlag(InteractionFlags.CanClone)
            || World.Tree(source).Exists(part => part.Kind.IsUnique || IsPlayer(part)))
            throw new RejectedException($"{source} can't be copied");
        CheckStandsAlone(source);
        // Called only for its exception: the copy would join the source's group, which must be
        // able to take new objects.
        if (!request.ToRootGroup)
            FindGroup(source.GroupId);
        CheckRoom(World.Tree(source).Count);
        Room.Get<LinkModule>().CheckRoom(World.Tree(source).Sum(part => part.OutputLinkRefs.Count + part.ObjectLinkRefs.Count));
        DataRules.CheckRoom(World, World.DataSizeOf(source));
        int owner = request.Owner == sender.Actor ? sender.Actor : 0;
        int previewOwner = request.AsPreview ? sender.Profile.Id : 0;
        var clone = World.Clone(source, owner, previewOwner, request.ToRootGroup);
        // Clients copy the parts from what they show. While somebody moves a part, that differs.
        foreach (var moving in World.Tree(source).Where(part => part != source && part.OwnerActorNr > 0))
        {
            var copy = Find(clone.Copies[moving.Id]);
            // The values are read when this runs, after the response, so a copy that has moved by
            // then is sent where it is now.
            Room.AfterResponse(() =>
                Room.Broadcast(new OwnershipTransferred(true, copy.Id, copy.OwnerActorNr, copy.Position, copy.Rotation)));
        }
        // The first id is the source and the second the top object of the copy, which callers read
        // as Objects[1].
        return new(owner, request.ToRootGroup, previewOwner, [source.Id, clone.FirstObject], clone.FirstLink, clone.FirstObjectLink);
    }

    void MoveToGroup(Player sender, TransferWorldObjectsToGroup request)
    {
        var group = FindGroup(request.Group);
        // A repeated id would otherwise be moved and announced twice.
        int[] ids = [.. request.Objects.Distinct()];
        // The target group and everything above it. Moving one of these into the group would close
        // a circle, and their number is the depth at which the moved objects arrive.
        var around = World.SelfAndAncestors(group).ToHashSet();
        var moved = Array.ConvertAll(ids, id => FindMovable(sender, id));
        foreach (var worldObject in moved)
            CheckStandsAlone(worldObject);
        if (moved.Any(worldObject => World.IsTemporary(worldObject) || around.Contains(worldObject)))
            throw new RejectedException("Temporary objects can't be grouped, and a group can't contain itself");
        if (moved.Any(worldObject => around.Count + World.HeightOf(worldObject) > MaxGroupsWithin))
            throw new RejectedException(WorldLimit.Depth);
        // While another builder moves a group, clients show it in different positions, and would compute different ones for objects that
        // enter or leave it.
        var fromElsewhere = Array.FindAll(moved, worldObject => worldObject.GroupId != group.GroupId);
        World.Move(moved, group);
        Room.Broadcast(new WorldObjectsTransferredToGroup(group.Id, ids));
        foreach (var worldObject in fromElsewhere)
            Room.Broadcast(new OwnershipTransferred(true, worldObject.Id, worldObject.OwnerActorNr, worldObject.Position,
                worldObject.Rotation));
    }

    /// <summary>Whether this is a player in a vehicle.</summary>
    static bool IsPlayer(WorldObjectNode part) => part.Kind.EditableBy == EditAuthority.Player && part.OwnerActorNr > 0;

    // Objects in a temporary group would be removed with its player, and everybody who takes a class would get a copy of the objects in its
    // body.
    WorldObjectNode FindGroup(int id)
    {
        var group = Find(id);
        // NPCs aren't groups, despite the name of their type.
        return (group.WorldObjectType == WorldObjectType.Group || group.Kind is { Type: WorldObjectType.Blueprint, Parts.Length: > 0 })
            && !World.IsTemporary(group) && !World.SelfAndAncestors(group).Any(part => part.Kind.Blueprint == BlueprintType.Body)
            ? group : throw new RejectedException($"{group} can't contain other objects");
    }

    /// <summary>
    /// Takes the number of objects about to be created and must run before they are. With 49,990 in
    /// the world, 10 more pass and 11 are rejected.
    /// </summary>
    void CheckRoom(int more)
    {
        if (World.ObjectCount + more > MaxObjects)
            throw new RejectedException(WorldLimit.Objects);
    }
}
