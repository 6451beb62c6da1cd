using Pavuro.Cubes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// Joins parts to one mesh, with colors that are darker at the bottom and where parts meet. All models share one material: the alpha of a
/// color sets how much it glows.
/// </summary>
static class MeshBuilder
{
    static readonly Shader shader = Shader.Register("Toy", ShaderText.Read(typeof(MeshBuilder), "Toy"));

    public static Material Material { get; } = new(shader);

    /// <summary>Gets more transparent with the alpha of its color.</summary>
    public static Shader FadedShader { get; } = Shader.Register("ToyFaded", shader.Source!, ShaderState.Faded);

    /// <summary>The transparent counterpart of each opaque shader, for models and cubes.</summary>
    public static Dictionary<Shader, Shader> FadeShaders => new()
    {
        [shader] = FadedShader, [MaterialLoader.CubeShader] = MaterialLoader.FadedCubeShader,
        [MaterialLoader.ClothesShader] = MaterialLoader.FadedClothesShader,
    };

    /// <summary>For objects that aren't available now.</summary>
    public static Material Gray { get; } = MakeGray();

    /// <summary>For collected objects: a faint, flat shape.</summary>
    public static Material Ghost { get; } = MakeGhost();

    public static SceneObject Object(string name, params ReadOnlySpan<Part> parts) => Object(name, Join(parts));

    public static SceneObject Object(string name, Mesh mesh) =>
        new(name) { Components = { new MeshFilter { Mesh = mesh }, new MeshRenderer { SharedMaterial = Material } } };

    /// <summary>Rotates parts that were designed as seen from behind, like plans, so that they face forward.</summary>
    public static Part[] Turned(params ReadOnlySpan<Part> parts)
    {
        var turned = parts.ToArray();
        for (int i = 0; i < turned.Length; i++)
            turned[i] = turned[i].Turn(yaw: 180);
        return turned;
    }

    public static Mesh Join(params ReadOnlySpan<Part> parts)
    {
        int vertexCount = 0, indexCount = 0;
        foreach (var part in parts)
            (vertexCount, indexCount) = (vertexCount + part.Mesh.Vertices.Length, indexCount + part.Mesh.Triangles.Length);
        var (vertices, normals, colors, triangles) =
            (new Vector3[vertexCount], new Vector3[vertexCount], new Color[vertexCount], new int[indexCount]);

        int first = 0, index = 0;
        foreach (var part in parts)
        {
            var (mesh, place) = (part.Mesh, part.Place);
            Matrix4x4.Invert(place, out var inverse);
            var turn = Matrix4x4.Transpose(inverse);
            for (int i = 0; i < mesh.Vertices.Length; i++)
            {
                vertices[first + i] = Vector3.Transform(mesh.Vertices[i], place);
                normals[first + i] = Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], turn));
            }
            // Mirrored parts would be inside out.
            bool mirrored = place.GetDeterminant() < 0;
            var own = mesh.Triangles;
            for (int i = 0; i < own.Length; i += 3)
            {
                triangles[index++] = first + own[i];
                triangles[index++] = first + own[mirrored ? i + 2 : i + 1];
                triangles[index++] = first + own[mirrored ? i + 1 : i + 2];
            }
            first += mesh.Vertices.Length;
        }

        var joined = new Mesh { Name = "Toy", Vertices = vertices, Normals = normals, Triangles = triangles };
        Shade(parts, joined.Bounds, vertices, normals, colors);
        joined.Colors = colors;
        return joined;
    }

    static void Shade(ReadOnlySpan<Part> parts, Bounds bounds, Vector3[] vertices, Vector3[] normals, Color[] colors)
    {
        float reach = 0.05f * bounds.Size.Length();
        Span<Matrix4x4> inverses = parts.Length <= 64 ? stackalloc Matrix4x4[parts.Length] : new Matrix4x4[parts.Length];
        for (int i = 0; i < parts.Length; i++)
            Matrix4x4.Invert(parts[i].Place, out inverses[i]);

        for (int i = 0, first = 0; i < parts.Length; first += parts[i++].Mesh.Vertices.Length)
        {
            for (int v = first; v < first + parts[i].Mesh.Vertices.Length; v++)
            {
                if (parts[i].Glow > 0)
                {
                    colors[v] = parts[i].Color.WithAlpha(1 - parts[i].Glow);
                    continue;
                }
                float height = bounds.Size.Y > 0 ? (vertices[v].Y - bounds.Min.Y) / bounds.Size.Y : 1;
                float light = 0.82f + 0.18f * MathF.Sqrt(height);
                var before = vertices[v] + normals[v] * reach;
                for (int other = 0; other < parts.Length; other++)
                    if (other != i && parts[other].Glow == 0
                        && parts[other].Mesh.Bounds.Contains(Vector3.Transform(before, inverses[other])))
                    {
                        light *= 0.78f;
                        break;
                    }
                // Dark areas are also warmer, so that yellow turns to amber instead of olive.
                var color = parts[i].Color;
                colors[v] = new(color.R * MathF.Sqrt(light), color.G * light, color.B * light);
            }
        }
    }

    static Material MakeGray()
    {
        var gray = new Material(shader);
        gray.SetFloat("_Grey", 1);
        return gray;
    }

    static Material MakeGhost()
    {
        var ghost = new Material(Shader.Register("Ghost", "#define FLAT\n" + ShaderText.Read(typeof(MeshBuilder), "Shield"),
            ShaderState.Faded));
        ghost.SetColor("m_Color", new(0.92f, 0.95f, 1, 0.24f));
        return ghost;
    }
}
