using System.Runtime.Intrinsics;

namespace Pavuro.Cubes;

/// <summary>
/// Computes with faces as the corner bytes that bound them. Two adjacent faces cover each other if both are flat on the border between
/// their cells and have the same outline.
/// </summary>
static class FaceShape
{
    /// <summary>The corners of each face in drawing order.</summary>
    public static readonly Corner[][] Corners =
    [
        [(Corner)0, (Corner)1, (Corner)2, (Corner)3],
        [(Corner)4, (Corner)5, (Corner)6, (Corner)7],
        [(Corner)7, (Corner)6, (Corner)1, (Corner)0],
        [(Corner)5, (Corner)4, (Corner)3, (Corner)2],
        [(Corner)4, (Corner)7, (Corner)0, (Corner)3],
        [(Corner)6, (Corner)5, (Corner)2, (Corner)1],
    ];

    /// <summary>For each point of the corner grid, the sides of the cell that contain it.</summary>
    public static readonly FaceFlags[] Touching = Enumerable.Range(0, 256).Select(SidesAt).ToArray();

    /// <summary>Indexes of a face's four corners among a cube's corner bytes, and of the adjacent cube's corners that meet them.</summary>
    static readonly Vector128<byte>[] own = Pick(corner => corner),
        across = [.. Enumerable.Range(0, 6).Select(face => Pick(corner => Partner(corner, face))[face])];

    /// <summary>The difference between corner bytes of the same point in two adjacent cubes, for all four corners at once.</summary>
    static readonly uint[] borderStep = [0x14141414, unchecked((uint)-0x14141414), unchecked((uint)-0x04040404), 0x04040404,
        unchecked((uint)-0x64646464), 0x64646464];

    /// <summary>The corner bytes of a face, the first one lowest.</summary>
    public static uint Outline(ulong corners, int face) =>
        Vector128.Shuffle(Vector128.CreateScalar(corners).AsByte(), own[face]).AsUInt32().ToScalar();

    /// <summary>Whether all four corners are on the cell's border.</summary>
    public static bool IsFlat(uint outline, int face) =>
        ((int)(Touching[(byte)outline] & Touching[(byte)(outline >> 8)] & Touching[(byte)(outline >> 16)] & Touching[outline >> 24]) >> face & 1) != 0;

    /// <summary>Whether a face of one cube and the adjacent face of its neighbor hide each other.</summary>
    public static bool Cover(ulong corners, ulong neighbor, Face face)
    {
        uint outline = Outline(corners, (int)face);
        uint other = Vector128.Shuffle(Vector128.CreateScalar(neighbor).AsByte(), across[(int)face]).AsUInt32().ToScalar();
        // Corner bytes are below 125, so differences never overflow into the next byte.
        return other + borderStep[(int)face] == outline && IsFlat(outline, (int)face);
    }

    static FaceFlags SidesAt(int corner)
    {
        int x = corner / 25, y = corner / 5 % 5, z = corner % 5;
        return (y == 4 ? FaceFlags.Top : 0) | (y == 0 ? FaceFlags.Bottom : 0) | (z == 0 ? FaceFlags.Front : 0)
            | (z == 4 ? FaceFlags.Back : 0) | (x == 0 ? FaceFlags.Left : 0) | (x == 4 ? FaceFlags.Right : 0);
    }

    static Vector128<byte>[] Pick(Func<Corner, Corner> corner) => Corners.Select(face =>
        Vector128.Create((byte)corner(face[0]), (byte)corner(face[1]), (byte)corner(face[2]), (byte)corner(face[3]), 255, 255, 255, 255,
            255, 255, 255, 255, 255, 255, 255, 255)).ToArray();

    /// <summary>The corner at the other end of the edge that leads from a face through the cube.</summary>
    public static Corner Partner(Corner corner, int face) => (Corner)((face / 2) switch
    {
        0 => 7 - (int)corner,
        1 => (int)corner ^ 3,
        _ => (int)corner ^ 1,
    });
}
