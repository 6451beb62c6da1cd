/*
 * Keeps object links by id and tells the connector and the linked object about each change. The
 * caller supplies both objects, and a null one is skipped while the link is still stored or
 * removed.
 */
namespace Pavuro.Client.World;

/// <summary>The links from object connectors to the objects that they affect.</summary>
public sealed class ObjectLinks
{
    readonly Dictionary<int, ObjectLink> objectLinks = [];

    public IReadOnlyDictionary<int, ObjectLink> All => objectLinks;

    public void AddObjectLink(ObjectLink link, QBWorldObjectClient? connectorObject, QBWorldObjectClient? linkedObject)
    {
        // Must come first: a duplicate id throws here, before either object has the link.
        objectLinks.Add(link.Id, link);
        connectorObject?.AddObjectLink(link);
        linkedObject?.AddObjectLink(link);
    }

    public void RemoveObjectLink(int objectLinkId, QBWorldObjectClient? connectorObject, QBWorldObjectClient? linkedObject)
    {
        // Yields the stored link, which the objects need for their own removal; the caller only
        // knows its id.
        if (!objectLinks.Remove(objectLinkId, out var link))
            return;
        connectorObject?.RemoveObjectLink(link);
        linkedObject?.RemoveObjectLink(link);
    }

    public bool Contains(int objectLinkId) => objectLinks.ContainsKey(objectLinkId);

    public ObjectLink? GetObjectLink(int objectLinkId)
    {
        if (objectLinks.TryGetValue(objectLinkId, out var link))
            return link;
        // A miss counts as an error, so use Contains to test an uncertain id.
        Log.Error("objectLinkID not found");
        return null;
    }
}
