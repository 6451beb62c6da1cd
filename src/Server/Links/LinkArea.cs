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
            Room.ToAll(QBEventCodes.ResetLogicChunk, new() { { 22, Find(parameters.Get<int>(22)).Id } }));
    }

    void AddLink(Player sender, ParameterTable parameters)
    {
        var output = Find(parameters.Get<int>(57));
        var input = Find(parameters.Get<int>(56));
        if (output.OutputLinkRefs.Exists(link => link.InputWOID == input.Id))
            throw new Refusal("Linked already");
        // A signal that comes back to where it started would never end.
        if (Reaches(input, output))
            throw new Refusal("A loop");
        var added = World.AddLink(output.Id, input.Id);
        Room.ToAll(QBEventCodes.AddLink, new() { { 57, output.Id }, { 56, input.Id }, { 58, added.Id } });
    }

    void RemoveLink(Player sender, ParameterTable parameters)
    {
        int id = parameters.Get<int>(58);
        World.Remove(World.Links.GetValueOrDefault(id) ?? throw new Refusal($"No link {id}"));
        Room.ToAll(QBEventCodes.RemoveLink, new() { { 58, id } });
    }

    void AddObjectLink(Player sender, ParameterTable parameters)
    {
        var connector = Find(parameters.Get<int>(57));
        var target = Find(parameters.Get<int>(56));
        if (connector == target || World.ObjectLinks.Values.Any(link => link.ObjectConnectorWOID == connector.Id && link.ObjectWOID == target.Id))
            throw new Refusal("Linked already");
        var added = World.AddObjectLink(connector.Id, target.Id);
        Room.ToAll(QBEventCodes.AddObjectLink, new() { { 57, connector.Id }, { 56, target.Id }, { 58, added.Id } });
    }

    void RemoveObjectLink(Player sender, ParameterTable parameters)
    {
        int id = parameters.Get<int>(58);
        World.Remove(World.ObjectLinks.GetValueOrDefault(id) ?? throw new Refusal($"No link {id}"));
        Room.ToAll(QBEventCodes.RemoveObjectLink, new() { { 58, id } });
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
