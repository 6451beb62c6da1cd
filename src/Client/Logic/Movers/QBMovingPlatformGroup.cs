using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// A platform with its path, which is a chain of nodes. The platform moves back and forth between the first two. Builders see the whole
/// chain.
/// </summary>
[Kind(BlueprintType.MovingPlatformGroup)]
public sealed class QBMovingPlatformGroup : QBBlueprintBase
{
    const string PlatformPart = "Platform";

    /// <summary>Line width for a group with scale 1.</summary>
    const float LineWidth = 0.3f;

    readonly Dictionary<string, QBMovingPlatformNode> nodes = [];
    readonly LineRenderer? line;
    QBMovingPlatformNode? startNode;

    public QBMovingPlatformGroup(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        line = SceneObject.GetBelow<LineRenderer>();
        PreviewLayerMask |= LayerFlags.Logic;
    }

    public QBMovingPlatform? Platform { get; private set; }

    /// <summary>Excludes the platform's original cube model, which is always invisible.</summary>
    public override bool Visible
    {
        get => base.Visible;
        set
        {
            line.OrNull()?.Enabled = value;
            foreach (var node in nodes.Values)
                node.Visible = value;
            Platform?.Visible = value;
        }
    }

    public override void Initialize()
    {
        base.Initialize();
        InitializeCommon();
        RotationChanged += (_, _) => OnWayChanged();
        foreach (var node in nodes.Values)
        {
            node.PositionChanged += (_, _) => OnWayChanged();
            node.SelectedChanged += (_, change) => Platform?.Pause(change.Selected);
        }
        if (!HasInteractionFlag(InteractionFlags.IsPreview))
            return;
        foreach (var part in GetVisibleParts())
        {
            part.PreviewOwnerProfileId = PreviewOwnerProfileId;
            part.InteractionFlags |= InteractionFlags.IsPreview;
            part.AddPreviewBox();
        }
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        InitializeCommon();
    }

    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        Platform?.OnEnterObject(editor);
        return true;
    }

    /// <summary>The parts have their own boxes.</summary>
    public override void AddPreviewBox()
    {
    }

    public override void SetWorldObjectToPurchased()
    {
        base.SetWorldObjectToPurchased();
        foreach (var part in GetVisibleParts())
            part.SetWorldObjectToPurchased();
    }

    void InitializeCommon()
    {
        if (!LinkNodes())
            return;
        if (GetChild(PlatformPart) is not QBMovingPlatform platform)
        {
            Warn("platform");
            return;
        }
        Platform = platform;
        if (startNode?.Next is { } next)
            platform.MoveBetweenNodes(startNode, next);
        ScaleChanged += (_, _) => UpdateLine();
        UpdateLine();
    }

    /// <summary>Returns false if a node is missing.</summary>
    bool LinkNodes()
    {
        foreach (var (number, id) in ChildIds)
        {
            if (number == PlatformPart)
                continue;
            if (id is not int nodeId || GetChild(nodeId) is not QBMovingPlatformNode node)
            {
                Warn($"node {id}");
                return false;
            }
            nodes[number] = node;
        }
        foreach (var (number, next) in BlueprintData.GetDataValue<DataDictionary>(MovingPlatformParameter.NextNodeMap))
            if (nodes.TryGetValue(number, out var node) && nodes.TryGetValue($"{next}", out var following))
                (node.Next, following.Previous) = (following, node);
        startNode = nodes.GetValueOrDefault($"{BlueprintData[MovingPlatformParameter.StartNode]}");
        return true;
    }

    void OnWayChanged()
    {
        Platform?.RecalculateMovement();
        UpdateLine();
    }

    /// <summary>Draws the path from the first node to the end of the chain, or until it returns to the start.</summary>
    void UpdateLine()
    {
        if (line == null || Platform is null)
            return;
        var points = new List<Vector3>(nodes.Count);
        for (var node = startNode; node is not null && points.Count < nodes.Count; node = node.Next == startNode ? null : node.Next)
            points.Add(node.Position);
        (line.IsLocal, line.Width, line.Points) = (true, Scale.X * LineWidth, [.. points]);
    }

    IEnumerable<QBWorldObjectClient> GetVisibleParts() =>
        Platform?.CubeModel is { } cubeModel ? [cubeModel, .. nodes.Values] : nodes.Values;

    void Warn(string missing) =>
        Log.Warning(
            $"Platform group {Id} init - Could not find child {missing}! If this is a new platform group restart the session. Otherwise it is broken.");
}

/// <summary>The names of a platform group's settings. They refer to nodes by number, not by id.</summary>
public static class MovingPlatformParameter
{
    /// <summary>Maps the number of each node, as text, to the number of the next one.</summary>
    public const string NextNodeMap = "NextNodeMap";

    /// <summary>The number of the platform's first node.</summary>
    public const string StartNode = "StartNode";
}

/// <summary>A point on a platform's path.</summary>
[Kind(WorldObjectType.MovingPlatformNode)]
public sealed class QBMovingPlatformNode(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects)
{
    public QBMovingPlatformNode? Previous { get; set; }

    public QBMovingPlatformNode? Next { get; set; }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) =>
        new(Vector3.Zero, Collider.OrNull()?.Bounds.Size / Transform.Scale ?? Vector3.One);

    /// <summary>A platform needs all its nodes, so the whole platform is deleted.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        Group is QBMovingPlatformGroup platform ? platform.Delete(registry, ref errorText) : base.Delete(registry, ref errorText);
}
