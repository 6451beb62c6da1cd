namespace Pavuro.Client.Logic;

/// <summary>What a platform's way is called in its data. Nodes have numbers of their own there.</summary>
public static class MovingPlatformParameter
{
    /// <summary>From each node's number, as text, to that of the next.</summary>
    public const string NextNodeMap = "NextNodeMap";

    /// <summary>The number of the node where the platform begins.</summary>
    public const string StartNode = "StartNode";
}
