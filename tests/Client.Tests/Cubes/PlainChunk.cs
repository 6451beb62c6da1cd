/*
 * Computes which cube faces can be seen, and the light at their vertices, directly from the rules.
 * Callers fill Cubes and then call VisibleFaces, which asks HiddenSides for the covered faces and
 * Light for each vertex. Nothing is cached, so a call reflects the current content of Cubes.
 */
using System.Numerics;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>A visible face: its four vertices in rendering order, the light of each (0 to 1), and its tile.</summary>
readonly record struct SeenFace(Face Face, byte Tile, Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector4 Light);

/// <summary>
/// A simple, slow implementation of hidden faces and light, on a dictionary of cells and with vectors. The fast one is compared with it.
/// </summary>
sealed class PlainChunk
{
    /// <summary>
    /// For each face: the one it touches on the neighbor, the step to that neighbor, the axis it
    /// looks along (0 to 2 for X to Z) and the cell's border on that axis. The neighbor's border is
    /// the same number negated.
    /// </summary>
    static readonly (Face Face, Face Opposite, IntVector Side, int Axis, float Border)[] sides =
    [
        (Face.Top, Face.Bottom, new(0, 1, 0), 1, 0.5f), (Face.Bottom, Face.Top, new(0, -1, 0), 1, -0.5f),
        (Face.Front, Face.Back, new(0, 0, -1), 2, -0.5f), (Face.Back, Face.Front, new(0, 0, 1), 2, 0.5f),
        (Face.Left, Face.Right, new(-1, 0, 0), 0, -0.5f), (Face.Right, Face.Left, new(1, 0, 0), 0, 0.5f),
    ];

    public readonly Dictionary<IntVector, Cube> Cubes = [];

    public FaceFlags HiddenSides(IntVector cell)
    {
        FaceFlags hidden = 0;
        // The cell itself must be in Cubes. A missing neighbor hides nothing.
        foreach (var (face, opposite, side, axis, border) in sides)
            if (Cubes.TryGetValue(cell + side, out var neighbor) && Covers(Cubes[cell], neighbor, face, opposite, axis, border))
                hidden |= CubeBase.FaceToFaceFlag(face);
        return hidden;
    }

    static bool Covers(Cube cube, Cube neighbor, Face face, Face opposite, int axis, float border)
    {
        if (cube.UnIndentedSides.HasFlag(CubeBase.FaceToFaceFlag(face))
            && neighbor.UnIndentedSides.HasFlag(CubeBase.FaceToFaceFlag(opposite)))
            return true;
        var own = Cube.GetFace(cube.Corners, face);
        var other = Cube.GetFace(neighbor.Corners, opposite);
        // Faces that touch list their corners in opposite directions. Corner 0 of a top meets
        // corner 3 of the bottom above it; on the other axes it meets corner 1.
        int[] match = axis == 1 ? [3, 2, 1, 0] : [1, 0, 3, 2];
        for (int i = 0; i < 4; i++)
        {
            if (own[i][axis] != border || other[i][axis] != -border)
                return false;
            // The axis itself was compared above. The outlines must be equal, so a small face
            // against a larger one stays visible.
            for (int across = 0; across < 3; across++)
                if (across != axis && own[i][across] != other[match[i]][across])
                    return false;
        }
        return true;
    }

    public List<SeenFace> VisibleFaces()
    {
        var faces = new List<SeenFace>();
        foreach (var (cell, cube) in Cubes)
        {
            var hidden = HiddenSides(cell);
            foreach (var (face, _, side, axis, border) in sides)
            {
                if (hidden.HasFlag(CubeBase.FaceToFaceFlag(face)))
                    continue;
                var corners = Cube.GetFace(cube.Corners, face);
                var identity = Cube.GetFace(CubeBase.IdentityCorners, face);
                var light = new Vector4();
                for (int i = 0; i < 4; i++)
                {
                    // A vertex on the border takes light from the layer in front of the face, one
                    // pushed in from the layer of its own cell. The identity corner tells which
                    // neighbors count, even if the vertex was moved.
                    bool inside = MathF.Abs(corners[i][axis] - border) > 0.01f;
                    light[i] = Light(inside ? cell : cell + side, identity[i], axis);
                }
                var place = cell.ToVector3();
                byte material = cube.FaceMaterials[(int)face];
                var tile = TextureAtlas.UV[material < 60 ? material : 24];
                // Tiles count from the top row, but UV from the bottom. Material 26 is in column 1
                // of the lowest row, which gives 1 + 8 * 7 = 57.
                faces.Add(new(face, (byte)((int)(tile.X * 8) + 8 * (7 - (int)(tile.Y * 8))), corners[0] + place, corners[1] + place,
                    corners[2] + place, corners[3] + place, light));
            }
        }
        return faces;
    }

    /// <summary>Each vertex touches four cells of a layer. Full cubes among them take its light.</summary>
    float Light(IntVector cell, Vector3 corner, int axis)
    {
        int first = (axis + 1) % 3, second = (axis + 2) % 3, sum = 0;
        // The two bits of i choose the cell itself, its neighbor on either axis, or the diagonal
        // one.
        for (int i = 0; i < 4; i++)
        {
            var place = cell;
            if ((i & 1) != 0)
                place[first] += (short)MathF.Sign(corner[first]);
            if ((i & 2) != 0)
                place[second] += (short)MathF.Sign(corner[second]);
            // 63 means all six sides, so a shaped cube counts as light, like an empty cell. One
            // full cube among the four gives 765 / 1020 = 0.75.
            sum += Cubes.TryGetValue(place, out var cube) && cube.UnIndentedSides == (FaceFlags)63 ? 0 : 255;
        }
        return sum / 1020f;
    }
}
