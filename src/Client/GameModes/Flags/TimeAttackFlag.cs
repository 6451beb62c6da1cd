using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A flag to be reached in the shortest time.</summary>
[Kind(WorldObjectType.TimeAttackFlag)]
public sealed class TimeAttackFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects);

/// <summary>The parts of a time-attack flag.</summary>
public sealed class TimeAttackFlagObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public TintObject TintObject { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}

/// <summary>Colours the cloth of a time-attack flag.</summary>
public sealed class TimeAttackFlagTintObject : TintObject
{
    public MeshRenderer MeshRenderer { get; set; } = null!;

    public override void Tint(Color color) => MeshRenderer.Material.Color = color;
}
