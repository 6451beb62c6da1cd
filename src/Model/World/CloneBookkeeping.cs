namespace Pavuro.Model;

/// <summary>
/// Numbers the copies of a tree of world objects. The server only sends the first ids. The server and all clients count from there and get
/// the same ids, because they use the same order: each object before its members, the members by id (<see cref="InCloneOrder"/>), and
/// finally the links in the order in which they were found.
/// </summary>
public sealed class CloneBookkeeping(int firstObject, int firstLink, int firstObjectLink)
{
    readonly Dictionary<int, int> worldObjectIdsMaps = [];

    /// <summary>In the order in which they were found, without duplicates.</summary>
    readonly OrderedDictionary<int, bool> linkIds = [], objectLinkIds = [];

    int cloneIdIncrement = firstObject;
    int cloneLinkIdIncrement = firstLink;
    int cloneObjectLinkIdIncrement = firstObjectLink;

    /// <summary>The ids of the copies, by original id.</summary>
    public IReadOnlyDictionary<int, int> WorldObjectIdsMaps => worldObjectIdsMaps;

    public static IEnumerable<T> InCloneOrder<T>(IEnumerable<T> members) where T : QBWorldObject =>
        members.OrderBy(member => member.Id).ToArray();

    /// <summary>Assigns the next id, and returns the parameters for creating the copy.</summary>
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
        // The avatar that shows a class never has an owner, even if a player copies the class. Players who select the class get a
        // separate copy of this avatar.
        bool isAvatar = source.OwnerActorNr == -1 && (ownerActorNumber == 0 || !isRoot);
        parameters[(byte)WorldObjectDataParameters.OwnerActorNumber] = isAvatar ? -1 : ownerActorNumber;
        return parameters;
    }

    /// <summary>
    /// The links between the copies. Call this after copying all objects. Links to objects outside the tree aren't copied and use no id.
    /// </summary>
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
