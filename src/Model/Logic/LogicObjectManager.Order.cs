namespace Pavuro.Model;

/// <summary>Sorts the linked objects, so that each acts after those from which it receives signals.</summary>
public sealed partial class LogicObjectManager
{
    readonly List<InputSignalReceiver> relinked = [], misplaced = [], finished = [], restarting = [];
    readonly Stack<(InputSignalReceiver Node, int Link)> path = [];
    readonly List<Link> loops = [];
    int walks;

    /// <summary>
    /// Restarts an object and all objects that are directly or indirectly linked with it, before anything else happens to them.
    /// </summary>
    public void ResetChunk(int woID)
    {
        if (nodes.TryGetValue(woID, out var node))
            restarting.Add(node);
    }

    public void OnLinkAdded(Link link) => ResetChunk(link.InputWOID);

    public void OnLinkRemoved(Link link)
    {
        ResetChunk(link.InputWOID);
        ResetChunk(link.OutputWOID);
    }

    /// <summary>Returns invalid links that closed a loop. They transmit no signals.</summary>
    public Link[] FindLoops()
    {
        Connect();
        Link[] found = [.. loops];
        loops.Clear();
        return found;
    }

    /// <summary>Marks an object with added or removed links, to count them before the next frame.</summary>
    internal void Relink(InputSignalReceiver node)
    {
        if (node.IsRelinked)
            return;
        node.IsRelinked = true;
        relinked.Add(node);
        Wake(node);
    }

    /// <summary>
    /// Restarts the affected objects, each only once, even if many links have changed. Call this before reading or changing an object's
    /// state from outside.
    /// </summary>
    internal void Settle()
    {
        if (restarting.Count == 0)
            return;
        Connect();
        int walk = ++walks;
        // The list grows during the loop.
        for (int i = 0; i < restarting.Count; i++)
        {
            var node = restarting[i];
            if (node.SeenBy == walk || node.WorldObject.InputSignalReceiver != node)
                continue;
            node.SeenBy = walk;
            foreach (var link in node.WorldObject.Outputs)
                if (link.Target is { } target && target.SeenBy != walk)
                    restarting.Add(target);
            foreach (var link in node.WorldObject.Inputs)
                if (link.Source is { } source && source.SeenBy != walk)
                    restarting.Add(source);
        }
        InputSignalReceiver[] all = [.. restarting];
        restarting.Clear();
        foreach (var node in all)
        {
            // Each object only once.
            if (node.SeenBy != walk)
                continue;
            node.SeenBy = 0;
            node.Reset();
            node.WorldObject.Reset();
        }
    }

    /// <inheritdoc cref="InputSignalReceiver.Reaches"/>
    internal bool Reaches(InputSignalReceiver from, InputSignalReceiver to)
    {
        Connect();
        walks++;
        misplaced.Add(from);
        bool found = false;
        while (misplaced.Count > 0 && !found)
        {
            var node = misplaced[^1];
            misplaced.RemoveAt(misplaced.Count - 1);
            found = node == to;
            // Objects with a higher rank can't lead to the target.
            if (node.SeenBy == walks || node.Rank >= to.Rank)
                continue;
            node.SeenBy = walks;
            foreach (var link in node.WorldObject.Outputs)
                if (link.Target is { } target)
                    misplaced.Add(target);
        }
        misplaced.Clear();
        return found;
    }

    void Connect()
    {
        if (relinked.Count == 0)
            return;
        foreach (var node in relinked)
        {
            node.IsRelinked = false;
            node.CountInputs();
        }
        foreach (var node in relinked)
            if (IsTooEarly(node))
                misplaced.Add(node);
        relinked.Clear();
        if (misplaced.Count > 0)
            Rank();

        static bool IsTooEarly(InputSignalReceiver node)
        {
            foreach (var link in node.WorldObject.Inputs)
                if (link.Source?.Rank >= node.Rank)
                    return true;
            return false;
        }
    }

    /// <summary>Increases the ranks of objects that would act too early, and of all objects that depend on them.</summary>
    void Rank()
    {
        // Marks objects on the current path with the first number, and finished ones with the second.
        int onPath = ++walks, done = ++walks;
        foreach (var node in misplaced)
            if (node.SeenBy != done)
                Walk(node, onPath, done);
        misplaced.Clear();
        // The ends of the chains were finished first.
        for (int i = finished.Count - 1; i >= 0; i--)
        {
            var node = finished[i];
            foreach (var link in node.WorldObject.Inputs)
                if (link.Source is { } source)
                    node.Rank = Math.Max(node.Rank, source.Rank + 1);
            if (node.Rank >= due.Length)
                Array.Resize(ref due, Math.Max(node.Rank + 1, 2 * due.Length));
        }
        finished.Clear();
    }

    /// <summary>Not recursive, because builders can link thousands of objects in a row.</summary>
    void Walk(InputSignalReceiver first, int onPath, int done)
    {
        first.SeenBy = onPath;
        path.Push((first, 0));
        while (path.TryPop(out var at))
        {
            var links = at.Node.WorldObject.Outputs;
            if (at.Link == links.Length)
            {
                at.Node.SeenBy = done;
                finished.Add(at.Node);
                continue;
            }
            path.Push((at.Node, at.Link + 1));
            var link = links[at.Link];
            if (link.Target is not { } target || target.SeenBy == done)
                continue;
            if (target.SeenBy == onPath)
            {
                target.Ignore(link);
                loops.Add(link);
                report(new InvalidDataException("The link closes a loop"), $"Ignored link {link.Id}");
                continue;
            }
            target.SeenBy = onPath;
            path.Push((target, 0));
        }
    }
}
