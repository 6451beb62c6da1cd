namespace Pavuro.Engine;

public enum ParticleFacing
{
    Camera,

    /// <summary>Long in the direction of flight: sparks, rain, beams.</summary>
    Flight,

    /// <summary>Flat on the ground: rings on water, auras.</summary>
    Ground,

    /// <summary>No picture but a tumbling cube: debris.</summary>
    Cube,
}
