using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A flag. The first player to reach it wins the round.</summary>
[Kind(WorldObjectType.Flag)]
public sealed class QBFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBFlagBase(data, worldObjects)
{
    protected override bool Reach(int instigator)
    {
        QBGameControllerBase.OperationRequests.ReportCaptureFlag(Id, instigator);
        return true;
    }
}

/// <summary>Base class of both flags. They can belong to a team, and their template determines whether they can be reached.</summary>
public abstract class QBFlagBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBReachable(data, worldObjects)
{
    WorldObjectEnableController? enableController;

    public override bool IsReachable => enableController == null || enableController.EnableState == EnableState.Enable;

    protected override Vector3 GridSize => new(1, 2, 1);

    /// <summary>Above the pole.</summary>
    protected override float LabelHeight => 3.5f;

    public override void Initialize()
    {
        base.Initialize();
        enableController = SceneObject.GetBelow<WorldObjectEnableController>(includeInactive: true);
    }

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) =>
        [new GameCoinLogic { Root = root }, new TeamRequirement(((FlagObject)Component!).TintObject)];
}

public sealed class FlagObject : ReachableObject
{
    public required TintObject TintObject { get; set; }
}

/// <summary>Colors the cloth of a flag.</summary>
public sealed class FlagTintObject : TintObject
{
    public required MeshRenderer MeshRenderer { get; set; }

    public override void Tint(Color color) => MeshRenderer.Material.Color = color;
}
