namespace Pavuro.Cubes;

/// <summary>What an explosion does to a cube.</summary>
enum DestructionState
{
    CompletelyDestroyed = 0,

    /// <summary>A coarse cube crumbles into small ones; a small one goes, or stays with a corner broken off.</summary>
    OnEdgeOfDestruction = 1,
    NotDestroyed = 2,
}
