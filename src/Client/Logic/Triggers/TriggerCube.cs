/*
 * Tells the server when the local player's objects enter or leave a box of adjustable size, and
 * colors that box for a team. OnDataUpdate brings the volume, the collider, the connectors and the
 * culling in line with the size settings; Initialize calls it once so that they fit from the
 * start. The team requirement is asked at each entry, while exits are reported without a check.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Outputs a signal while a player is inside. It is invisible to players. Its color shows builders which team it is for.</summary>
[Kind(WorldObjectType.TriggerCube)]
public sealed class TriggerCube : QBLogicObject
{
    const float GapToConnector = 1;

    readonly TriggerCubeTemplate objTemplate;
    readonly TeamRequirement team;

    public TriggerCube(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        objTemplate = (TriggerCubeTemplate)Component!;
        team = new(objTemplate.TintObject);
        objTemplate.TriggerBoxEvents.TriggerEnter += OnEnter;
        objTemplate.TriggerBoxEvents.TriggerExit += OnExit;
    }

    /// <summary>
    /// Half the width plus the gap: a scaleX of 4 puts the connector at 4 / 2 + 1 = 3 from the
    /// center.
    /// </summary>
    public override Vector3 OutputConnectorOffset => new(Size.X / 2 + GapToConnector, 0, 0);

    protected override bool HasVisualsInPlaymode => false;

    Vector3 Size => new(GetSetting<float>("scaleX"), GetSetting<float>("scaleY"), GetSetting<float>("scaleZ"));

    public override void Initialize()
    {
        base.Initialize();
        OnDataUpdate();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        objTemplate.TriggerBoxEvents.Transform.LocalScale = Size;
        (Collider as BoxCollider).OrNull()?.Size = Size;
        // OutputConnectorOffset depends on Size, so the connectors have to move when the size
        // changes.
        PlaceConnectors();
        team.OnDataUpdate(this);
        // Half the diagonal is the radius that just encloses the box: 2 by 2 by 1 has a diagonal
        // of 3, so 1.5.
        SetupCulling(objTemplate.TintObject.Object, Size.Length() / 2);
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.Zero, Size);

    public override void Destroy()
    {
        // If the volume is already gone, OrNull turns the removal into a no-op.
        objTemplate.TriggerBoxEvents.OrNull()?.TriggerEnter -= OnEnter;
        objTemplate.TriggerBoxEvents.OrNull()?.TriggerExit -= OnExit;
        base.Destroy();
    }

    void OnEnter(int instigator)
    {
        // CannotAfford is the one result that holds the request back.
        if (team.GetCanUseGUIResult() != UseGUIResult.CannotAfford)
            QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);
    }

    void OnExit(int instigator) => QBGameControllerBase.OperationRequests.TriggerBoxExit(Id, instigator);
}

public sealed class TriggerCubeTemplate : ObjectTemplate
{
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required TriggerCubeTintObject TintObject { get; set; }
}

/// <summary>Colors a trigger cube for a team.</summary>
public sealed class TriggerCubeTintObject : TintObject
{
    Color originalColor;

    public required MeshRenderer MeshRendererToTint { get; set; }

    public override void Tint(Color color) => MeshRendererToTint.Material.Color = color;

    public override void TeamTint(QBTeam team) => Tint(StrongColorOf(team) ?? originalColor);

    /// <summary>
    /// Has to run before the first Tint, which overwrites the color that TeamTint falls back to.
    /// </summary>
    protected override void OnCreate() => originalColor = MeshRendererToTint.Material.Color;
}
