using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// Converts between positions and cells. The fine-grained terrain has four cells per terrain cell along each axis, and starts 1.5 units
/// before the origin.
/// </summary>
public static class CubeMathFunctions
{
    const float FineGrainedOffset = 1.5f;

    public static IntVector LocalPosToLocalIntVector(Vector3 position) => Floor(position + new Vector3(0.5f));

    public static Vector3 LocalIntVectorToLocalPos(IntVector cell) => cell.ToVector3();

    public static IntVector WorldPosToFineGrainedLocalPos(Vector3 position) => WorldPosToFineGrainedLocalPos(position, Vector3.Zero);

    /// <summary>The cell below a surface: the point is moved slightly against the normal.</summary>
    public static IntVector WorldPosToFineGrainedLocalPos(Vector3 position, Vector3 normal)
    {
        var moved = position + new Vector3(FineGrainedOffset) - 0.01f * normal;
        return new(MathF.Round(moved.X), MathF.Round(moved.Y), MathF.Round(moved.Z));
    }

    public static Vector3 FineGrainedLocalPosToWorldPos(IntVector cell) => cell.ToVector3() - new Vector3(FineGrainedOffset);

    public static Vector3 FineGrainedLocalPosToTerrainLocalPos(IntVector cell) => FineGrainedLocalPosToWorldPos(cell) / 4;

    public static IntVector FromLocalPosToLocalPos(IntVector cell, ICubeModel terrain, ICubeModel fineTerrain) =>
        Floor(fineTerrain.Scale.X / terrain.Scale.X * cell.ToVector3());

    static IntVector Floor(Vector3 position) => new(MathF.Floor(position.X), MathF.Floor(position.Y), MathF.Floor(position.Z));
}
