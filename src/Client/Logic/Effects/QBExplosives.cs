using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Blows up whenever it gets a signal, and is there for the next time.</summary>
[Kind(WorldObjectType.Explosives)]
public sealed class QBExplosives(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    const float cullingRadius = 2, damageRadius = 10, damageValue = 150, shockwaveAcceleration = 3500;

    static readonly HashSet<int> nobody = [];

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(((QBExplosivesObject)Component!).VisualObject, cullingRadius);
    }

    /// <summary>Every client does so in the same frame, and hurts only its own player.</summary>
    public override void OnInputStateChanged()
    {
        if (InputState)
            SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, WorldPosition, damageValue, damageRadius,
                shockwaveAcceleration, local: true, new(RuntimeEventType.Bazooka, WorldPosition), nobody);
    }
}
