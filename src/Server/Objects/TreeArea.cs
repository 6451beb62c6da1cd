/*
 * Adds cube models and groups to the world, clones object trees and moves objects between groups,
 * then tells the players. Handlers refuse by throwing, and test limits on object count and nesting
 * before they create, clone or move anything. Copies placed as temporary are also remembered by id
 * in a list, which is emptied when a round starts.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>New objects, copies and groups.</summary>
sealed class TreeArea(Room room) : Area(room)
{
    const int MostObjects = 50_000;

    // Clients walk down the groups by recursion.
    const int MostGroupsWithin = 50;

    // The keys of what is wished of a new cube model.
    const byte ScaleOfCubes = 1;
    const byte MaterialOfCubes = 2;

    /// <summary>
    /// Ids of positioned copies that were asked for as temporary. Ids rather than nodes are kept,
    /// since a copy may be gone before the round starts; the lookup then skips it.
    /// </summary>
    readonly List<int> untilNextRound = [];

    public override void Register(OperationTable operations)
    {
        // Handlers registered with On return nothing, while those registered with Answer return a
        // table or null.
        operations.On(QBOperationCodes.RequestBuiltInItem, Right.Build, CreateBuiltIn);
        operations.Answer(QBOperationCodes.CloneWorldObjectTree, Right.Build, (sender, parameters) => Clone(sender, parameters, false));
        operations.Answer(QBOperationCodes.CloneWorldObjectTreeWithPosition, Right.Build,
            (sender, parameters) => Clone(sender, parameters, true));
        operations.Answer(QBOperationCodes.TransferWorldObjectsToGroup, Right.Build, MoveToGroup);
    }

    public override void OnRoundStarting()
    {
        foreach (int id in untilNextRound)
            if (World.Find(id) is { } copy)
                Room.Remove(copy);
        untilNextRound.Clear();
    }

    void CreateBuiltIn(Player sender, ParameterTable parameters)
    {
        var group = FindGroup(parameters.Get<int>(Param.Group));
        var (position, rotation) = ReadPlace(parameters);
        // A sender can name only himself as owner. Another actor's number becomes 0, which counts
        // as no owner below.
        int owner = parameters.Get<int>(Param.Owner) == sender.Actor ? sender.Actor : 0;
        CheckRoom(1);
        // The new object adds one level: a group with 49 in its chain still takes it as the 50th,
        // one with 50 doesn't.
        if (World.WithGroups(group).Count() >= MostGroupsWithin)
            throw new Refusal("Too many groups within each other");
        WorldObjectNode created;
        if (parameters.Get<BuiltInItem>(Param.BuiltInItem) == BuiltInItem.CubeModel)
        {
            var wish = parameters.Get<ParameterTable>(Param.Payload);
            float scale = wish.Get<float>(ScaleOfCubes);
            byte material = wish.Get<byte>(MaterialOfCubes);
            // Both ends of the scale are allowed. The negated pattern also refuses NaN, which a
            // pair of plain comparisons would let through.
            if (scale is not (>= 0.05f and <= 16) || material >= Materials.Count)
                throw new Refusal("No such cube");
            // The model starts as a single cube at the default position, packed into rows for its
            // own new prototype.
            var cubes = CubeDataPacker.ToRows(new Dictionary<IntVector, CubeCell> { { default, new CubeCell(material) } });
            var prototype = World.CreatePrototype(cubes, scale, sender.Profile.Id);
            created = World.CreateModel(WorldObjectType.CubeModel, group.Id, position, prototype, rotation);
        }
        else
        {
            created = World.Create(WorldObjectType.Group, group.Id, position, rotation);
        }
        created.OwnerActorNr = owner;
        // Unless it is to stay, it goes with the player who owns it.
        if (owner != 0 && !parameters.Get<bool>(Param.StaysOnLeave))
            World.MakeTemporary(created);
        // Sent last, so that the owner and the temporary mark are already set on the object.
        Room.SendPart(Room.Players, created, sender.Actor);
    }

    ParameterTable? Clone(Player sender, ParameterTable parameters, bool withPosition)
    {
        var source = Find(parameters.Get<int>(Param.Object));
        // One unique part anywhere in the tree prevents the copy, not just a unique source.
        if (World.IsFixture(source) || World.IsTemporary(source) || !source.Kind.Interaction.HasFlag(InteractionFlags.CanClone)
            || World.Tree(source).Exists(part => part.Kind.IsUnique))
            throw new Refusal($"{source} can't be copied");
        // Counts the whole tree: with 49,990 objects in the world, a tree of 10 still fits and one
        // of 11 is refused.
        CheckRoom(World.Tree(source).Count);
        int owner = parameters.Get<int>(Param.Owner) == sender.Actor ? sender.Actor : 0;
        // The preview owner is a profile id, unlike the owner above, which is an actor number.
        int previewOwner = parameters.Get<bool>(Param.AsPreview) ? sender.Profile.Id : 0;
        bool toRootGroup = parameters.Get<bool>(Param.ToRootGroup);
        var message = new ParameterTable
        {
            { Param.Owner, owner }, { Param.ToRootGroup, toRootGroup }, { Param.PreviewOwner, previewOwner },
        };
        // Read before cloning, so that a place that can't be read leaves no copy behind.
        var place = withPosition ? ReadPlace(parameters) : default;
        var clone = World.Clone(source, owner, previewOwner, toRootGroup);
        var copy = Find(clone.FirstObject);
        if (withPosition)
        {
            (copy.Position, copy.Rotation) = place;
            TransformHelper.SetPosition(message, place.Position);
            TransformHelper.SetRotation(message, place.Rotation);
            if (parameters.GetOr(Param.IsTemporary, false))
            {
                World.MakeTemporary(copy);
                untilNextRound.Add(copy.Id);
            }
        }
        // The source comes first and its copy second.
        message.Add(Param.Objects, new[] { source.Id, clone.FirstObject });
        message.Add(Param.Link, clone.FirstLink);
        message.Add(Param.ObjectLink, clone.FirstObjectLink);
        // Before the answer: the asker looks the copy up as soon as it has that.
        Room.ToAll(withPosition ? QBEventCodes.CloneWorldObjectTreeWithPosition : QBEventCodes.CloneWorldObjectTree, message);
        return new() { { Param.Object, clone.FirstObject } };
    }

    ParameterTable? MoveToGroup(Player sender, ParameterTable parameters)
    {
        var group = FindGroup(parameters.Get<int>(Param.Object));
        // An id sent twice is moved and announced once.
        int[] ids = [.. parameters.Get<int[]>(Param.Objects).Distinct()];
        var around = World.WithGroups(group).ToHashSet();
        // The objects are all looked up and checked before the first one moves, so a refusal
        // leaves none of them half done.
        var moved = Array.ConvertAll(ids, id => FindMovable(sender, id));
        if (moved.Any(worldObject => World.IsTemporary(worldObject) || around.Contains(worldObject)))
            throw new Refusal("A group can't hold itself");
        // Adds the chain of the target group to the levels each object brings along: 48 and 2 make
        // 50 and pass, 49 and 2 are refused.
        if (moved.Any(worldObject => around.Count + Height(worldObject) > MostGroupsWithin))
            throw new Refusal("Too many groups within each other");
        foreach (var worldObject in moved)
            World.Move(worldObject, group);
        Room.ToAll(QBEventCodes.TransferWorldObjectsToGroup, new() { { Param.Object, group.Id }, { Param.Objects, ids } });
        return null;
    }

    // What is put into something that goes with a player would go with it.
    WorldObjectNode FindGroup(int id)
    {
        var group = Find(id);
        return group.WorldObjectType is WorldObjectType.Group or WorldObjectType.Blueprint && !World.IsTemporary(group)
            ? group : throw new Refusal($"{group} takes nothing in");
    }

    /// <summary>
    /// Counts levels from the object down to its deepest part, itself included: 1 for a lone
    /// object, 2 for a group with plain children.
    /// </summary>
    int Height(WorldObjectNode worldObject) =>
        World.Tree(worldObject).Max(part => World.WithGroups(part).TakeWhile(group => group != worldObject).Count()) + 1;

    void CheckRoom(int more)
    {
        if (World.ObjectCount + more > MostObjects)
            throw new Refusal("The world is full");
    }
}
