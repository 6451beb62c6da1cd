using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A place on a ribbon.</summary>
struct RibbonPoint
{
    internal Vector3 Position;

    /// <summary>Across the ribbon; zero turns it to the camera.</summary>
    internal Vector3 Side;

    internal float Width;

    /// <summary>From 0 at the ribbon's start to 1 at its end.</summary>
    internal float Along;

    internal uint Color;
}
