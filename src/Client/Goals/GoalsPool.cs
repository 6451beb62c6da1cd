/*
 * Adds typed properties for goal templates to TemplatePool; their getters and setters forward to
 * the pool's Get and Set, so this class keeps no state.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Templates for goals.</summary>
public static class GoalsPool
{
    extension(TemplatePool pool)
    {
        public QBCollectibleObject QBCollectibleFantaTemplate { get => pool.Get<QBCollectibleObject>(); set => pool.Set(value); }

        public SceneObject CollectTheItemParticles { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public ObjectiveArrow CollectTheItemDropOffArrowTemplate { get => pool.Get<ObjectiveArrow>(); set => pool.Set(value); }
    }
}
