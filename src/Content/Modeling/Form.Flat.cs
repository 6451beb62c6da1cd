/*
 * Builds two meshes from computed vertices and leaves their normals to RecalculateNormals. Whether
 * triangles share vertices decides the shading: the gem gives each triangle its own three, so its
 * facets stay flat, while each side of the cloth shares a grid, so its waves look smooth.
 */
namespace Pavuro.Content;

static partial class Form
{
    /// <summary>A cut gem with flat shading.</summary>
    public static Part Gem(Color color, float radius, float height)
    {
        var (vertices, triangles) = (new List<Vector3>(), new List<int>());
        for (int i = 0; i < 6; i++)
        {
            // Each of the six slices adds four triangles: one to the upper tip, two for the belt
            // and one to the lower tip. That makes 24 triangles and 72 vertices.
            var (a, b, c, d) = (Corner(i, 1), Corner(i + 1, 1), Corner(i, -1), Corner(i + 1, -1));
            Add(new(0, height, 0), a, b);
            Add(a, c, b);
            Add(b, c, d);
            Add(new(0, -height, 0), d, c);
        }
        var mesh = new Mesh { Name = "Gem", Vertices = [.. vertices], Triangles = [.. triangles] };
        mesh.RecalculateNormals();
        return new(mesh, color, Matrix4x4.Identity, 0.25f);

        // The upper end is the wider one.
        Vector3 Corner(int i, int end)
        {
            // Corner 6 is a full turn and meets corner 0, which closes the gem without a modulo.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
            float width = end > 0 ? radius : radius * 0.8f;
            return new(sin * width, end * height * 0.45f, cos * width);
        }

        void Add(Vector3 a, Vector3 b, Vector3 c)
        {
            triangles.AddRange([vertices.Count, vertices.Count + 2, vertices.Count + 1]);
            vertices.AddRange([a, b, c]);
        }
    }

    /// <summary>A flag on a pole at x 0, slightly waving, with a swallowtail end.</summary>
    public static Part Cloth(Color color, float length, float height)
    {
        const int Steps = 8;
        var (vertices, triangles) = (new List<Vector3>(), new List<int>());
        for (int side = 0; side < 2; side++)
            for (int i = 0; i <= Steps; i++)
            {
                // The wave is multiplied by along, so it is zero at the pole and grows toward the
                // free end. The two sides lie 0.04 apart.
                float along = (float)i / Steps, z = MathF.Sin(along * 6) * 0.1f * along + (side - 0.5f) * 0.04f;
                // Pulls back only the middle point of the last column, which forms the
                // swallowtail.
                float notch = i == Steps ? height * 0.3f : 0;
                vertices.AddRange([new(along * length, height / 2, z), new(along * length - notch, 0, z),
                    new(along * length, -height / 2, z)]);
            }
        for (int side = 0; side < 2; side++)
            for (int i = 0; i < Steps; i++)
                for (int row = 0; row < 2; row++)
                {
                    // Each side has 9 columns of 3 points, or 27 vertices. Side 1, step 2, row 1
                    // gives 27 + 6 + 1 = 34, and b is the same row one column on, 37.
                    int a = side * (Steps + 1) * 3 + i * 3 + row, b = a + 3;
                    triangles.AddRange(side == 0 ? [a, b, a + 1, a + 1, b, b + 1] : [a, a + 1, b, a + 1, b + 1, b]);
                }
        var mesh = new Mesh { Name = "Cloth", Vertices = [.. vertices], Triangles = [.. triangles] };
        mesh.RecalculateNormals();
        return new(mesh, color, Matrix4x4.Identity);
    }
}
