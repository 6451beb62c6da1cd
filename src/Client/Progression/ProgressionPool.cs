/*
 * Adds properties for level and reward templates to TemplatePool; they read and write the pool
 * itself, so nothing is stored here and templates must be set before use.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>The pool's templates for levels and rewards.</summary>
public static class ProgressionPool
{
    extension(TemplatePool pool)
    {
        public SceneObject GoldExplosion { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public LevelDisplayCube LevelDisplayTemplate { get => pool.Get<LevelDisplayCube>(); set => pool.Set(value); }

        public GameRankDisplayObject GameRankDisplayTemplate { get => pool.Get<GameRankDisplayObject>(); set => pool.Set(value); }
    }
}
