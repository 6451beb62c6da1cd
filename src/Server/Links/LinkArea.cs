/*
 * Handles builders' requests to connect and disconnect objects, for two kinds of link kept in the
 * world: plain links and object links. Each add is validated before the world changes, and the
 * event then carries the id that the world gave the link, which a later removal has to name.
 * Requested removals and those caused by a vanishing object end in the same two Remove overloads,
 * so the world and the clients change together.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The links by which objects set each other off. Clients add and remove nothing before they are told.</summary>
sealed class LinkArea(Room room) : Area(room)
{
    public override void Register(OperationTable operations)
    {
        operations.On(QBOperationCodes.AddLink, Right.Build, AddLink);
        operations.On(QBOperationCodes.RemoveLink, Right.Build, RemoveLink);
        operations.On(QBOperationCodes.AddObjectLink, Right.Build, AddObjectLink);
        operations.On(QBOperationCodes.RemoveObjectLink, Right.Build, RemoveObjectLink);
        // Changes nothing in the world here; it only passes the object's id on to the room.
        operations.On(QBOperationCodes.ResetLogicChunk, Right.Build, (_, parameters) =>
            Room.ToAll(QBEventCodes.ResetLogicChunk, new() { { Param.Object, Find(parameters.Get<int>(Param.Object)).Id } }));
    }

    // Clients keep the links of an object that is gone, and what hangs on them waits for ever.
    public override void OnRemoving(WorldObjectNode worldObject)
    {
        // Each Remove may change these collections, so the loop runs over a copy.
        foreach (var link in worldObject.InputLinkRefs.Concat(worldObject.OutputLinkRefs).ToArray())
            Remove(link);
        foreach (var link in worldObject.ObjectLinkRefs.ToArray())
            Remove(link);
    }

    void AddLink(Player sender, ParameterTable parameters)
    {
        int output = parameters.Get<int>(Param.LinkOutput), input = parameters.Get<int>(Param.LinkInput);
        // A refusal is thrown before the world is touched, so a bad pair leaves no link and sends
        // no event.
        var status = LogicObjectManager.ValidateLink(output, input, World, out _);
        if (status != LogicObjectManager.ValidateLinkStatus.Ok)
            throw new Refusal($"{status}");
        var added = World.AddLink(output, input);
        Room.ToAll(QBEventCodes.AddLink, new() { { Param.LinkOutput, output }, { Param.LinkInput, input }, { Param.Link, added.Id } });
    }

    void RemoveLink(Player sender, ParameterTable parameters)
    {
        int id = parameters.Get<int>(Param.Link);
        // If two builders remove link 7, the second finds null here and is refused, and no second
        // event goes out.
        Remove(World.Links.GetValueOrDefault(id) ?? throw new Refusal($"No link {id}"));
    }

    void Remove(Link link)
    {
        World.Remove(link);
        Room.ToAll(QBEventCodes.RemoveLink, new() { { Param.Link, link.Id } });
    }

    void AddObjectLink(Player sender, ParameterTable parameters)
    {
        int connector = parameters.Get<int>(Param.LinkOutput), target = parameters.Get<int>(Param.LinkInput);
        // The -1 is only for validation; clients get the id from World.AddObjectLink.
        var status = LogicObjectManager.ValidateObjectLink(new(-1, connector, target, true), World, out _);
        if (status != LogicObjectManager.ValidateObjectLinkStatus.Ok)
            throw new Refusal($"{status}");
        // Must follow the validation, because the ! relies on the target existing.
        if (World.Find(target)!.WorldObjectType != WorldObjectType.CubeModel)
            throw new Refusal("Only cube models can be linked there");
        var added = World.AddObjectLink(connector, target);
        Room.ToAll(QBEventCodes.AddObjectLink, new() { { Param.LinkOutput, connector }, { Param.LinkInput, target }, { Param.Link, added.Id } });
    }

    void RemoveObjectLink(Player sender, ParameterTable parameters)
    {
        int id = parameters.Get<int>(Param.Link);
        Remove(World.ObjectLinks.GetValueOrDefault(id) ?? throw new Refusal($"No link {id}"));
    }

    void Remove(ObjectLink link)
    {
        World.Remove(link);
        Room.ToAll(QBEventCodes.RemoveObjectLink, new() { { Param.Link, link.Id } });
    }
}
