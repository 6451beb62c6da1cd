namespace Pavuro.Client.World;

/// <summary>What an object's extent is asked for.</summary>
public enum BoundsContext
{
    /// <summary>Placing it in the world.</summary>
    Insert = 0,

    /// <summary>Drawing a box around it.</summary>
    BoxVisualization = 1,

    /// <summary>Showing it in a picture.</summary>
    Preview = 2,
    Default = 3,
}
