using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Explodes at every signal, and can explode again at the next one.</summary>
[Kind(WorldObjectType.Explosives)]
public sealed class QBExplosives(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    const float CullingRadius = 2, DamageRadius = 10, DamageValue = 150, ShockwaveAcceleration = 3500;

    [OutlivesSessions("Stays empty.")]
    static readonly HashSet<int> nobody = [];

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(((QBExplosivesObject)Component!).VisualObject, CullingRadius);
    }

    /// <summary>Every client does this in the same frame, and only damages its own player.</summary>
    public override void OnInputStateChanged()
    {
        if (InputState)
            SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, WorldPosition,
                DamageValue, DamageRadius,
                ShockwaveAcceleration, local: true, new(RuntimeEventType.Bazooka, WorldPosition), nobody);
    }
}

public sealed class QBExplosivesObject : ObjectTemplate
{
    public required SceneObject VisualObject { get; set; }
}
