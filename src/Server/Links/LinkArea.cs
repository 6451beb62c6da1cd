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
        operations.On(QBOperationCodes.ResetLogicChunk, Right.Build, (_, parameters) =>
            Room.ToAll(QBEventCodes.ResetLogicChunk, new() { { Param.Object, Find(parameters.Get<int>(Param.Object)).Id } }));
    }

    // Clients keep the links of an object that is gone, and what hangs on them waits for ever.
    public override void OnRemoving(WorldObjectNode worldObject)
    {
        foreach (var link in worldObject.InputLinkRefs.Concat(worldObject.OutputLinkRefs).ToArray())
            Remove(link);
        foreach (var link in worldObject.ObjectLinkRefs.ToArray())
            Remove(link);
    }

    void AddLink(Player sender, ParameterTable parameters)
    {
        var output = Find(parameters.Get<int>(Param.LinkOutput));
        var input = Find(parameters.Get<int>(Param.LinkInput));
        if (output.OutputLinkRefs.Exists(link => link.InputWOID == input.Id))
            throw new Refusal("Linked already");
        // A signal that comes back to where it started would never end.
        if (Reaches(input, output))
            throw new Refusal("A loop");
        var added = World.AddLink(output.Id, input.Id);
        Room.ToAll(QBEventCodes.AddLink,
            new() { { Param.LinkOutput, output.Id }, { Param.LinkInput, input.Id }, { Param.Link, added.Id } });
    }

    void RemoveLink(Player sender, ParameterTable parameters)
    {
        int id = parameters.Get<int>(Param.Link);
        Remove(World.Links.GetValueOrDefault(id) ?? throw new Refusal($"No link {id}"));
    }

    void Remove(Link link)
    {
        World.Remove(link);
        Room.ToAll(QBEventCodes.RemoveLink, new() { { Param.Link, link.Id } });
    }

    void AddObjectLink(Player sender, ParameterTable parameters)
    {
        var connector = Find(parameters.Get<int>(Param.LinkOutput));
        var target = Find(parameters.Get<int>(Param.LinkInput));
        if (connector == target || connector.ContainObjectLink(new(-1, connector.Id, target.Id, true)))
            throw new Refusal("Linked already");
        var added = World.AddObjectLink(connector.Id, target.Id);
        Room.ToAll(QBEventCodes.AddObjectLink,
            new() { { Param.LinkOutput, connector.Id }, { Param.LinkInput, target.Id }, { Param.Link, added.Id } });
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

    bool Reaches(WorldObjectNode from, WorldObjectNode to)
    {
        var seen = new HashSet<int>();
        var open = new Stack<int>([from.Id]);
        while (open.TryPop(out int id))
        {
            if (id == to.Id)
                return true;
            if (seen.Add(id) && World.Find(id) is { } worldObject)
                foreach (var link in worldObject.OutputLinkRefs)
                    open.Push(link.InputWOID);
        }
        return false;
    }
}
