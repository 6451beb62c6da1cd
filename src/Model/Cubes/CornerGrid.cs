using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// The 125 possible positions of a cube's corners in its cell: quarter steps from -0.5 to 0.5, x slowest and z fastest. Here, the eight
/// corner bytes of a cube are combined into one number, with the first corner lowest.
/// </summary>
static class CornerGrid
{
    /// <summary>The corners of an undeformed cube.</summary>
    public const ulong Identity = 0x00_64_68_04_18_7C_78_14;

    const ulong HighBits = 0x8080808080808080;

    public static readonly Vector3[] Points = Enumerable.Range(0, 125)
        .Select(i => new Vector3(i / 25, i / 5 % 5, i % 5) * 0.25f - new Vector3(0.5f))
        .ToArray();

    /// <summary>For each set of moved corners, one bit per corner.</summary>
    static readonly FaceFlags[] undeformedSides = Enumerable.Range(0, 256).Select(SidesWithout).ToArray();

    /// <summary>The index of a point of the grid. Other points aren't rounded.</summary>
    public static byte IndexOf(Vector3 point)
    {
        var steps = (point + new Vector3(0.5f)) * 4;
        int index = 25 * (int)steps.X + 5 * (int)steps.Y + (int)steps.Z;
        if ((uint)index < Points.Length && Points[index] == point)
            return (byte)index;
        throw new KeyNotFoundException($"{point} isn't a valid corner of a cube.");
    }

    /// <summary>The faces without moved corners.</summary>
    public static FaceFlags UndeformedSides(ulong corners)
    {
        ulong moved = corners ^ Identity;
        if (moved == 0)
            return undeformedSides[0];
        // Collects the high bits of all non-zero bytes in a single byte.
        ulong marks = ((moved & ~HighBits) + ~HighBits | moved) & HighBits;
        return undeformedSides[(marks >> 7) * 0x0102040810204080 >> 56];
    }

    /// <summary>Whether all corner bytes are below 125.</summary>
    public static bool AreValid(ulong corners) => (((corners & ~HighBits) + 0x0303030303030303 | corners) & HighBits) == 0;

    static FaceFlags SidesWithout(int movedCorners)
    {
        if (BitOperations.PopCount((uint)movedCorners) > 4)
            return 0;
        FaceFlags sides = 0;
        for (var face = Face.Top; face <= Face.Right; face++)
            if (CubeBase.CornersOf(face).All(corner => (movedCorners >> (int)corner & 1) == 0))
                sides |= CubeBase.FaceToFaceFlag(face);
        return sides;
    }
}
