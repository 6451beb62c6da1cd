namespace Pavuro.Cubes;

/// <summary>What one step of a drag came to.</summary>
public enum CubeOutOfBoundState
{
    /// <summary>The cube changed inside its cell.</summary>
    WithinBounds,

    /// <summary>The face was pushed out of the cell: a cube belongs beyond it.</summary>
    OutOfBoundsAdd,

    /// <summary>The face was pushed through the whole cube, which is flat now and can go.</summary>
    OutOfBoundsRemove,

    NoChange,

    /// <summary>An edge of a flat face was pulled out of the cell.</summary>
    OutOfBoundsAddEdge,

    /// <summary>A corner of a flat face was pulled out of the cell.</summary>
    OutOfBoundsAddVertex,
}
