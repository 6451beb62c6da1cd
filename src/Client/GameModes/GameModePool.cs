/*
 * Adds typed properties to TemplatePool; they store nothing themselves but read and write the
 * pool's entry for their type.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The pool's templates for game modes.</summary>
public static class GameModePool
{
    extension(TemplatePool pool)
    {
        public StarDisplayObject StarDisplayTemplate { get => pool.Get<StarDisplayObject>(); set => pool.Set(value); }

        public GameCoinDisplayObject GameCoinDisplayTemplate { get => pool.Get<GameCoinDisplayObject>(); set => pool.Set(value); }
    }
}
