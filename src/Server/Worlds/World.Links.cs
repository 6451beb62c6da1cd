/*
 * Keeps links both in the package and in the objects at their two ends, which have to change
 * together. Insert advances the id counter, stores the link, connects its ends and tells the
 * journal. Remove reverses this except for the counter, so ids aren't reused.
 */
using Pavuro.Model;

namespace Pavuro.Server;

public sealed partial class World
{
    /// <summary>Newest first, because they are removed fastest in this order.</summary>
    public static IEnumerable<Link> LinksOf(QBWorldObject worldObject) =>
        worldObject.InputLinkRefs.Concat(worldObject.OutputLinkRefs).Reverse();

    public Link AddLink(int output, int input) => Insert(new Link(lastLink + 1, output, input, false));

    /// <summary>
    /// Remove(WorldObjectNode) calls this while looping over LinksOf, which works because Reverse
    /// buffers the links before it yields the first.
    /// </summary>
    public void Remove(Link link)
    {
        if (!package.Links.Remove(link.Id))
            return;
        Find(link.OutputWOID)?.RemoveOutputLink(link);
        Find(link.InputWOID)?.RemoveInputLink(link);
        Journal?.Removed(link);
    }

    public ObjectLink AddObjectLink(int connector, int target) => Insert(new ObjectLink(lastObjectLink + 1, connector, target, true));

    public void Remove(ObjectLink link)
    {
        if (!package.ObjectLinks.Remove(link.Id))
            return;
        Find(link.ObjectConnectorWOID)?.RemoveObjectLink(link);
        Find(link.ObjectWOID)?.RemoveObjectLink(link);
        Journal?.Removed(link);
    }

    Link Insert(Link link)
    {
        // Clone passes links that already have their ids, so the counter follows the link: after
        // id 7, AddLink uses 8.
        lastLink = link.Id;
        package.Links.Add(link.Id, link);
        Connect(link);
        Journal?.Changed(link);
        return link;
    }

    ObjectLink Insert(ObjectLink link)
    {
        lastObjectLink = link.Id;
        package.ObjectLinks.Add(link.Id, link);
        Connect(link);
        Journal?.Changed(link);
        return link;
    }

    void Connect(Link link)
    {
        Find(link.OutputWOID)?.AddOutputLink(link);
        Find(link.InputWOID)?.AddInputLink(link);
    }

    /// <summary>
    /// The constructor calls this directly for links already in the package, which need no new
    /// entry or journal record.
    /// </summary>
    void Connect(ObjectLink link)
    {
        Find(link.ObjectConnectorWOID)?.AddObjectLink(link);
        Find(link.ObjectWOID)?.AddObjectLink(link);
    }
}
