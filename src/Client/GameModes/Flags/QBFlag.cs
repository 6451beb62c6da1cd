using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A flag to be captured.</summary>
[Kind(WorldObjectType.Flag)]
public sealed class QBFlag(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePointRewardLogicObject(data, worldObjects);

/// <summary>The parts of a flag.</summary>
public sealed class FlagObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public TintObject TintObject { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}

/// <summary>Colours the cloth of a flag.</summary>
public sealed class FlagTintObject : TintObject
{
    public MeshRenderer MeshRenderer { get; set; } = null!;

    public override void Tint(Color color) => MeshRenderer.Material.Color = color;
}
