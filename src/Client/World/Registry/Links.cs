/*
 * Keeps logic links by id and passes each change on to the world objects at both ends. Callers
 * look up those objects themselves; a null end is skipped.
 */
namespace Pavuro.Client.World;

/// <summary>The logic links of the world.</summary>
public sealed class Links
{
    readonly Dictionary<int, Link> links = [];

    public IReadOnlyDictionary<int, Link> All => links;

    public void AddLink(Link link, QBWorldObjectClient? outputObject, QBWorldObjectClient? inputObject)
    {
        // Throws on a duplicate id before either object is told, so both stay unchanged.
        links.Add(link.Id, link);
        outputObject?.AddOutputLink(link);
        inputObject?.AddInputLink(link);
    }

    public void RemoveLink(int linkId, QBWorldObjectClient? outputObject, QBWorldObjectClient? inputObject)
    {
        // An unknown id ends here, so removing a link twice notifies the objects once.
        if (!links.Remove(linkId, out var link))
            return;
        outputObject?.RemoveOutputLink(link);
        inputObject?.RemoveInputLink(link);
    }

    public bool Contains(int linkId) => links.ContainsKey(linkId);

    public Link? GetLink(int linkId)
    {
        if (links.TryGetValue(linkId, out var link))
            return link;
        Log.Error("Link not found");
        return null;
    }
}
