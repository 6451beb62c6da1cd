namespace Pavuro.Model;

/// <summary>What the record of a cube leaves out. The bits above count the cubes of the row that starts there.</summary>
[Flags]
public enum CubeCompression : byte
{
    None = 0,
    /// <summary>The cube is undeformed: no corner bytes.</summary>
    IdentityCorners = 1,
    /// <summary>One material byte for all six faces.</summary>
    SingleMaterial = 2,
}
