namespace Pavuro.Model;

/// <summary>A world object that stores the objects in its group, for worlds and packages without a scene.</summary>
public class WorldObjectNode : QBWorldObject
{
    public WorldObjectNode() { }

    /// <inheritdoc cref="QBWorldObject(IDictionary{byte, object?})"/>
    public WorldObjectNode(IDictionary<byte, object?> parameters) : base(parameters) { }

    public List<WorldObjectNode> Members { get; private set; } = [];

    public override void TraverseRecursiveTail(CallBackDelegate callback, IReadOnlyDictionary<int, QBWorldObject> worldObjects)
    {
        // Not recursive, because untrusted data can contain deeply nested groups.
        var ahead = new Stack<WorldObjectNode>([this]);
        while (ahead.TryPop(out var next))
        {
            callback(next);
            for (int i = next.Members.Count - 1; i >= 0; i--)
                ahead.Push(next.Members[i]);
        }
    }

    /// <summary>A copy without members.</summary>
    public override QBWorldObject DeepCopy()
    {
        var copy = (WorldObjectNode)base.DeepCopy();
        copy.Members = [];
        return copy;
    }
}
