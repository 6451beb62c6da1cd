namespace Pavuro.Client.World;

/// <summary>How a world object takes hits in play.</summary>
public enum PlayInteractionType
{
    /// <summary>Stops shots, and nothing happens to it.</summary>
    Solid = 0,
    HandlesHits = 1,
    ParentHandlesHits = 2,
    ExcludeFromInteraction = 3,
}
