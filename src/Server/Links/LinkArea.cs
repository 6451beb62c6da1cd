using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The links by which objects set each other off. Clients add and remove nothing before they are told.</summary>
sealed class LinkArea(Room room) : Area(room)
{
    public override void Register(OperationTable operations)
    {
        operations.On<AddLink>(Right.Build, (_, link) => Add(link));
        operations.On<RemoveLink>(Right.Build, (_, gone) =>
            Remove(World.Links.GetValueOrDefault(gone.Link) ?? throw new Refusal($"No link {gone.Link}")));
        operations.On<AddObjectLink>(Right.Build, (_, link) => Add(link));
        operations.On<RemoveObjectLink>(Right.Build, (_, gone) =>
            Remove(World.ObjectLinks.GetValueOrDefault(gone.Link) ?? throw new Refusal($"No link {gone.Link}")));
        operations.On<ResetLogicChunk>(Right.Build, (_, chunk) => Room.ToAll(new LogicChunkReset(Find(chunk.Object).Id)));
    }

    // Clients keep the links of an object that is gone, and what hangs on them waits for ever.
    public override void OnRemoving(WorldObjectNode worldObject)
    {
        foreach (var link in worldObject.InputLinkRefs.Concat(worldObject.OutputLinkRefs).ToArray())
            Remove(link);
        foreach (var link in worldObject.ObjectLinkRefs.ToArray())
            Remove(link);
    }

    void Add(AddLink link)
    {
        var output = Find(link.Output);
        var input = Find(link.Input);
        if (output.OutputLinkRefs.Exists(other => other.InputWOID == input.Id))
            throw new Refusal("Linked already");
        // A signal that comes back to where it started would never end.
        if (Reaches(input, output))
            throw new Refusal("A loop");
        var added = World.AddLink(output.Id, input.Id);
        Room.ToAll(new LinkAdded(output.Id, input.Id, added.Id));
    }

    void Remove(Link link)
    {
        World.Remove(link);
        Room.ToAll(new LinkRemoved(link.Id));
    }

    void Add(AddObjectLink link)
    {
        var connector = Find(link.Connector);
        var target = Find(link.Object);
        if (connector == target || connector.ContainObjectLink(new(-1, connector.Id, target.Id, true)))
            throw new Refusal("Linked already");
        var added = World.AddObjectLink(connector.Id, target.Id);
        Room.ToAll(new ObjectLinkAdded(connector.Id, target.Id, added.Id));
    }

    void Remove(ObjectLink link)
    {
        World.Remove(link);
        Room.ToAll(new ObjectLinkRemoved(link.Id));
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
