namespace Pavuro.Engine;

/// <summary>Where particles appear and which way they leave.</summary>
public enum EmitterShape
{
    /// <summary>On a disc across the emitter's direction, leaving within its angle.</summary>
    Cone,

    /// <summary>In a ball, away from its centre.</summary>
    Ball,

    /// <summary>On the rim of a disc across the direction, outwards.</summary>
    Ring,

    /// <summary>In a box, all along the direction.</summary>
    Box,
}
