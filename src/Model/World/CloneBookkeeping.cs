namespace Pavuro.Model;

/// <summary>
/// Numbers the copies of a tree of world objects. The server names only the first numbers; it and every client count on
/// from there, and agree because all of them walk alike: each object before its members, the members by their ids
/// (<see cref="InCloneOrder"/>), and at last the links in the order in which they were met.
/// </summary>
public sealed class CloneBookkeeping(int firstObject, int firstLink, int firstObjectLink)
{
    readonly Dictionary<int, int> worldObjectIdsMaps = [];

    /// <summary>In the order in which they were met, each once.</summary>
    readonly OrderedDictionary<int, bool> linkIds = [], objectLinkIds = [];

    int cloneIdIncrement = firstObject;
    int cloneLinkIdIncrement = firstLink;
    int cloneObjectLinkIdIncrement = firstObjectLink;

    /// <summary>From each source to its copy.</summary>
    public IReadOnlyDictionary<int, int> WorldObjectIdsMaps => worldObjectIdsMaps;

    public static IEnumerable<T> InCloneOrder<T>(IEnumerable<T> members) where T : QBWorldObject =>
        members.OrderBy(member => member.Id).ToArray();

    /// <summary>Gives the next copy its number and hands back what it is to be made from.</summary>
    public Dictionary<byte, object?> Copy(QBWorldObject source, int ownerActorNumber, int cloneGroupId)
    {
        int id = cloneIdIncrement++;
        bool isRoot = worldObjectIdsMaps.Count == 0;
        worldObjectIdsMaps.Add(source.Id, id);
        foreach (int link in source.LinksForClone)
            linkIds.TryAdd(link, true);
        foreach (int link in source.ObjectLinksForClone)
            objectLinkIds.TryAdd(link, true);

        var parameters = source.DeepCopyWorldObjectDataParameters();
        parameters[(byte)WorldObjectDataParameters.Id] = id;
        parameters[(byte)WorldObjectDataParameters.GroudId] = cloneGroupId;
        // The figure that shows a spawn role belongs to nobody, whoever copies the role. Who becomes it gets a copy of the figure alone.
        bool isFigure = source.OwnerActorNr == -1 && (ownerActorNumber == 0 || !isRoot);
        parameters[(byte)WorldObjectDataParameters.OwnerActorNumber] = isFigure ? -1 : ownerActorNumber;
        return parameters;
    }

    /// <summary>The links between the copies, once all objects are copied; one with an end outside the tree takes no number.</summary>
    public List<Link> CopyLinks(IReadOnlyDictionary<int, Link> links)
    {
        var copies = new List<Link>();
        foreach (int id in linkIds.Keys)
        {
            if (links.TryGetValue(id, out var link)
                && worldObjectIdsMaps.TryGetValue(link.OutputWOID, out int output)
                && worldObjectIdsMaps.TryGetValue(link.InputWOID, out int input))
                copies.Add(new(cloneLinkIdIncrement++, output, input, link.IsSet));
        }
        return copies;
    }

    /// <inheritdoc cref="CopyLinks"/>
    public List<ObjectLink> CopyObjectLinks(IReadOnlyDictionary<int, ObjectLink> links)
    {
        var copies = new List<ObjectLink>();
        foreach (int id in objectLinkIds.Keys)
        {
            if (links.TryGetValue(id, out var link)
                && worldObjectIdsMaps.TryGetValue(link.ObjectConnectorWOID, out int connector)
                && worldObjectIdsMaps.TryGetValue(link.ObjectWOID, out int target))
                copies.Add(new(cloneObjectLinkIdIncrement++, connector, target, link.IsSet));
        }
        return copies;
    }
}
