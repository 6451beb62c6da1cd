/*
 * Builds meshes from computed vertices, as ready-made shapes or as parts for larger ones. Box and
 * Quad collect flat faces through the static AddQuad and end in Finish, which lets the mesh
 * compute its normals. SoftBox and Turned derive normals themselves, and Join carries over those
 * of its inputs. The builders wind triangles so that the cross product of the first two edges
 * points to the visible side, which one-sided shaders depend on. The shared shapes are built on
 * first access and then kept.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Simple meshes created by code. By default, one unit large and centered on the origin.</summary>
public static class Shapes
{
    /// <summary>Shared by everything that uses it. To change it, create your own.</summary>
    public static Mesh Cube => field ??= Box(Vector3.One);

    /// <summary>
    /// The radius is 0.5. It has 13 rows of 17 vertices, so 221, and 16 * 12 * 2 = 384 triangles.
    /// </summary>
    public static Mesh Ball => field ??= Sphere(16, 12);

    /// <summary>Flat, facing up.</summary>
    public static Mesh Plate => field ??= Quad(new(-0.5f, 0, -0.5f), Vector3.UnitZ, Vector3.UnitX);

    /// <summary>Upright and facing backward, so it is visible to a camera that looks forward.</summary>
    public static Mesh Card => field ??= Quad(new(-0.5f, -0.5f, 0), Vector3.UnitY, Vector3.UnitX);

    /// <summary>
    /// Each side gets its own four vertices, 24 in all, so that sides can have different normals
    /// where they meet.
    /// </summary>
    public static Mesh Box(Vector3 size)
    {
        var (vertices, texCoords, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        ReadOnlySpan<Vector3> axes = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
        for (int side = 0; side < 6; side++)
        {
            // Two sides per axis, the even one positive: side 3 is axis 1 times -1 and faces down.
            var normal = axes[side / 2] * (side % 2 == 0 ? 1 : -1);
            // The top and bottom need another up direction, because the cross product of parallel
            // vectors is zero.
            var up = side / 2 == 1 ? Vector3.UnitZ : Vector3.UnitY;
            // This equals normal x up, so up x right gives the normal again and the front faces
            // outward. For side 0, normal X and up Y give right Z.
            var right = Vector3.Cross(up, normal) * -1;
            AddQuad(vertices, texCoords, triangles, (normal - up - right) * size / 2, up * size, right * size);
        }
        return Finish("Box", vertices, texCoords, triangles);
    }

    /// <summary>A box with rounded edges that reflect the light: toys, furniture, limbs.</summary>
    public static Mesh SoftBox(Vector3 size, float bevel)
    {
        // Each corner has one vertex per face. The strips between the faces blend their normals.
        var (vertices, normals, triangles) = (new Vector3[24], new Vector3[24], new List<int>());
        for (int corner = 0; corner < 8; corner++)
        {
            // Bits 0, 1 and 2 of the corner choose the positive side of X, Y and Z: corner 5 is
            // (1, -1, 1).
            var side = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            for (int axis = 0; axis < 3; axis++)
            {
                // A vertex keeps the full extent on its face's axis and is pulled in on the other
                // two. With size 1 and bevel 0.1, corner 7 has (0.5, 0.4, 0.4) for axis 0. The
                // bevel must stay below half of the shortest side, or vertices cross the middle.
                var inset = new Vector3(bevel) { [axis] = 0 };
                vertices[corner * 3 + axis] = side * (size / 2 - inset);
                normals[corner * 3 + axis] = new Vector3 { [axis] = side[axis] };
            }
            AddTriangle(corner * 3, corner * 3 + 1, corner * 3 + 2);
        }
        for (int axis = 0; axis < 3; axis++)
        {
            int along = 1 << axis, b = (axis + 1) % 3, c = (axis + 2) % 3;
            for (int turn = 0; turn < 4; turn++)
            {
                // Bridges the faces b and c along one edge. For axis 0 and turn 3, low is 6 and
                // high is 7, which joins the vertices 19, 22, 23 and 20.
                int low = (turn & 1) << b | turn >> 1 << c, high = low | along;
                AddQuad(low * 3 + b, high * 3 + b, high * 3 + c, low * 3 + c);
            }
            for (int side = 0; side < 2; side++)
            {
                int first = side << axis;
                // The corners go around the face, not in numerical order, because AddQuad splits
                // along the diagonal from i to k.
                AddQuad(first * 3 + axis, (first | 1 << b) * 3 + axis, (first | 1 << b | 1 << c) * 3 + axis, (first | 1 << c) * 3 + axis);
            }
        }
        return new() { Name = "SoftBox", Vertices = vertices, Normals = normals, TexCoords = new Vector2[24], Triangles = [.. triangles] };

        void AddQuad(int i, int j, int k, int l)
        {
            AddTriangle(i, j, k);
            AddTriangle(k, l, i);
        }

        void AddTriangle(int i, int j, int k)
        {
            // The box is convex and centered on the origin, so a front must point away from the
            // origin. Callers can therefore pass corners in either direction.
            bool outward = Vector3.Dot(Vector3.Cross(vertices[j] - vertices[i], vertices[k] - vertices[i]),
                vertices[i] + vertices[j] + vertices[k]) > 0;
            triangles.AddRange(outward ? [i, j, k] : [i, k, j]);
        }
    }

    /// <summary>Combines several meshes into one, each with its own matrix and color. This is cheaper to draw than many objects.</summary>
    public static Mesh Join(params ReadOnlySpan<(Mesh Mesh, Matrix4x4 Place, Color Color)> parts)
    {
        var (vertices, normals, texCoords, colors, triangles) =
            (new List<Vector3>(), new List<Vector3>(), new List<Vector2>(), new List<Color>(), new List<int>());
        foreach (var (mesh, place, color) in parts)
        {
            // Taken before this mesh's vertices are added, as its indices must be shifted by the
            // number already there.
            int first = vertices.Count;
            // Normals need the inverse transpose to stay perpendicular under uneven scaling: with
            // X doubled, (1, 1, 0) must become (0.5, 1, 0) before normalizing. A matrix without an
            // inverse is used as it is.
            var turn = Matrix4x4.Invert(place, out var inverse) ? Matrix4x4.Transpose(inverse) : place;
            for (int i = 0; i < mesh.Vertices.Length; i++)
            {
                vertices.Add(Vector3.Transform(mesh.Vertices[i], place));
                // Missing normals and texture coordinates become zero and missing colors become
                // the given color, so that all lists stay as long as the vertices.
                normals.Add(i < mesh.Normals.Length ? Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], turn)) : default);
                texCoords.Add(i < mesh.TexCoords.Length ? mesh.TexCoords[i] : default);
                colors.Add(i < mesh.Colors.Length ? mesh.Colors[i] * color : color);
            }
            for (int part = 0; part < mesh.PartCount; part++)
                foreach (int index in mesh.GetTriangles(part))
                    triangles.Add(first + index);
        }
        return new() { Name = "Joined", Vertices = [.. vertices], Normals = [.. normals], TexCoords = [.. texCoords], Colors = [.. colors],
            Triangles = [.. triangles] };
    }

    /// <summary>The front is the side from which <paramref name="up"/> points up and <paramref name="right"/> to the right.</summary>
    public static Mesh Quad(Vector3 corner, Vector3 up, Vector3 right)
    {
        var (vertices, texCoords, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        AddQuad(vertices, texCoords, triangles, corner, up, right);
        return Finish("Quad", vertices, texCoords, triangles);
    }

    public static Mesh Sphere(int around, int rings) => Turned("Sphere", around, rings, t =>
    {
        // From the top pole at t = 0, (0, 0.5), over the equator at 0.5, (0.5, 0), to the bottom
        // pole at 1.
        float angle = t * MathF.PI;
        return new(MathF.Sin(angle) * 0.5f, MathF.Cos(angle) * 0.5f);
    });

    /// <summary>Rotates a profile (radius and height, from the top down) around the vertical axis.</summary>
    static Mesh Turned(string name, int around, int rings, Func<float, Vector2> profile, bool flat = false)
    {
        var (vertices, texCoords, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        // Both loops include their end. The last column repeats the positions of the first, but
        // with the texture coordinate 1 instead of 0, so the texture doesn't run backward across
        // the seam.
        for (int ring = 0; ring <= rings; ring++)
            for (int step = 0; step <= around; step++)
            {
                var place = profile((float)ring / rings);
                float angle = step * MathF.Tau / around;
                vertices.Add(new(MathF.Sin(angle) * place.X, place.Y, MathF.Cos(angle) * place.X));
                texCoords.Add(new((float)step / around, 1 - (float)ring / rings));
            }
        for (int ring = 0; ring < rings; ring++)
            for (int step = 0; step < around; step++)
            {
                // A row has around + 1 vertices, so b is directly below a.
                int a = ring * (around + 1) + step, b = a + around + 1;
                triangles.AddRange([a, b, b + 1, a, b + 1, a + 1]);
            }
        var mesh = new Mesh { Name = name, Vertices = [.. vertices], TexCoords = [.. texCoords], Triangles = [.. triangles] };
        // The direction from the origin is the exact normal only for a sphere around it. With
        // flat, the normals are left unset.
        if (!flat)
            mesh.Normals = [.. vertices.Select(Vector3.Normalize)];
        return mesh;
    }

    static void AddQuad(List<Vector3> vertices, List<Vector2> texCoords, List<int> triangles, Vector3 corner, Vector3 up, Vector3 right)
    {
        int first = vertices.Count;
        vertices.AddRange([corner, corner + up, corner + up + right, corner + right]);
        texCoords.AddRange([new(0, 0), new(0, 1), new(1, 1), new(1, 0)]);
        // Both triangles share the diagonal from corner to corner + up + right and turn the same
        // way, so up x right is the front of both.
        triangles.AddRange([first, first + 1, first + 2, first + 2, first + 3, first]);
    }

    static Mesh Finish(string name, List<Vector3> vertices, List<Vector2> texCoords, List<int> triangles)
    {
        var mesh = new Mesh { Name = name, Vertices = [.. vertices], TexCoords = [.. texCoords], Triangles = [.. triangles] };
        // Must follow the assignment of vertices and triangles, from which the normals result.
        mesh.RecalculateNormals();
        return mesh;
    }
}
