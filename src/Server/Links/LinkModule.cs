/*
 * Keeps the world's links, its running logic and the clients in step while builders connect and
 * disconnect objects. An add passes the shared limit and the validation before it changes the
 * world, then is broadcast with its new id. Removals, requested or caused by a vanishing object,
 * go through the Remove overloads. Only plain links are also reported to World.Logic, which must
 * exist by then.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The links between objects. Clients add and remove links only when they receive the event.</summary>
sealed class LinkModule(Room room) : RoomModule(room)
{
    /// <summary>
    /// Plain links and object links count together.
    /// </summary>
    const int MaxLinks = 200_000;

    public override void Register(OperationTable operations)
    {
        operations.On<AddLink>(Permission.Build, (_, link) => Add(link));
        operations.On<RemoveLink>(Permission.Build, (_, gone) =>
            Remove(World.Links.GetValueOrDefault(gone.Link) ?? throw new RejectedException($"No link {gone.Link}")));
        operations.On<AddObjectLink>(Permission.Build, (_, link) => Add(link));
        operations.On<RemoveObjectLink>(Permission.Build, (_, gone) =>
            Remove(World.ObjectLinks.GetValueOrDefault(gone.Link) ?? throw new RejectedException($"No link {gone.Link}")));
    }

    // Clients would keep the links of a removed object, and linked objects would wait for it forever.
    public override void OnRemoving(WorldObjectNode worldObject)
    {
        foreach (var link in World.LinksOf(worldObject))
            Remove(link);
        foreach (var link in worldObject.ObjectLinkRefs.ToArray())
            Remove(link);
    }

    /// <summary>
    /// Throws if this many more links would exceed the limit: with 199,999 links, 1 more passes and
    /// 2 are rejected. Zero or less passes even in a full world.
    /// </summary>
    public void CheckRoom(int more)
    {
        if (more > 0 && World.Links.Count + World.ObjectLinks.Count + more > MaxLinks)
            throw new RejectedException(WorldLimit.Links);
    }

    void Add(AddLink link)
    {
        CheckRoom(1);
        var status = LogicObjectManager.ValidateLink(link.Output, link.Input, World, out _);
        if (status != LogicObjectManager.ValidateLinkStatus.Ok)
            throw new RejectedException($"{status}");
        var added = World.AddLink(link.Output, link.Input);
        // Comes after World.AddLink, since the logic is handed the link that the world created.
        World.Logic!.OnLinkAdded(added);
        Room.Broadcast(new LinkAdded(link.Output, link.Input, added.Id));
    }

    void Remove(Link link)
    {
        World.Remove(link);
        World.Logic!.OnLinkRemoved(link);
        Room.Broadcast(new LinkRemoved(link.Id));
    }

    void Add(AddObjectLink link)
    {
        CheckRoom(1);
        var status = LogicObjectManager.ValidateObjectLink(new(-1, link.Connector, link.Object, true), World, out _);
        if (status != LogicObjectManager.ValidateObjectLinkStatus.Ok)
            throw new RejectedException($"{status}");
        if (World.Find(link.Object)!.WorldObjectType != WorldObjectType.CubeModel)
            throw new RejectedException("Only cube models can be linked to this object");
        // The argument is evaluated first, so the link is in the world before clients hear of it.
        Room.Broadcast(new ObjectLinkAdded(link.Connector, link.Object, World.AddObjectLink(link.Connector, link.Object).Id));
    }

    void Remove(ObjectLink link)
    {
        World.Remove(link);
        Room.Broadcast(new ObjectLinkRemoved(link.Id));
    }
}
