using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>
/// Triangles, clockwise as seen from the front. An ordinary mesh has one array for each type of vertex value and remains readable. A packed
/// mesh consists of finished vertices with a custom layout, for shaders that support it (terrain). All renderers of a mesh show a change in
/// the same frame.
/// </summary>
public sealed class Mesh : Asset
{
    Vector3[] vertices = [], normals = [];
    Vector2[] texCoords = [];
    Color[] colors = [];
    BoneWeight[] boneWeights = [];
    int[][] triangles = [[]];
    Bounds bounds;
    bool boundsKnown = true;

    /// <summary>Incremented with every change. Compared with the version that was uploaded.</summary>
    internal int Version { get; private set; }

    internal PackedVertices? Packed { get; private set; }

    /// <summary>The uploaded copy. Null until the mesh is drawn.</summary>
    internal GpuMesh? Gpu;

    /// <summary>A simpler version (LOD) that is drawn from <see cref="FarFrom"/> units on. It belongs to this mesh.</summary>
    public Mesh? LodMesh { get; set; }

    public float FarFrom { get; set; }

    /// <summary>For small packed meshes with many instances: all are drawn in one call, and not sorted by distance.</summary>
    public bool IsDrawnTogether { get; set; }

    /// <summary>The box in local space. Computed when the vertices change, unless it is set afterwards.</summary>
    public Bounds Bounds
    {
        get
        {
            if (!boundsKnown)
                RecalculateBounds();
            return bounds;
        }
        set
        {
            bounds = value;
            boundsKnown = true;
            RenderList.MeshChanged();
        }
    }

    public Vector3[] Vertices
    {
        get => vertices;
        set
        {
            boundsKnown = false;
            Change(vertices = value);
        }
    }

    /// <summary>The bones that move each vertex, for <see cref="SkinnedRenderer"/>.</summary>
    public BoneWeight[] BoneWeights
    {
        get => boneWeights;
        set => Change(boneWeights = value);
    }

    /// <summary>For each bone, the matrix from the mesh's to the bone's space when the mesh was created.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    public Vector3[] Normals
    {
        get => normals;
        set => Change(normals = value);
    }

    /// <summary>(0, 0) is the lower left corner of the texture.</summary>
    public Vector2[] TexCoords
    {
        get => texCoords;
        set => Change(texCoords = value);
    }

    public Color[] Colors
    {
        get => colors;
        set => Change(colors = value);
    }

    /// <summary>The triangles of the first part.</summary>
    public int[] Triangles
    {
        get => triangles[0];
        set => SetTriangles(0, value);
    }

    /// <summary>Each part is drawn with the renderer's material of the same index.</summary>
    public int PartCount
    {
        get => triangles.Length;
        set
        {
            int before = triangles.Length;
            Array.Resize(ref triangles, value);
            for (int i = before; i < value; i++)
                triangles[i] = [];
            Change(triangles);
        }
    }

    internal int TriangleCount => Packed is { } packed ? packed.VertexCount / 2 : triangles[0].Length / 3;

    public int[] GetTriangles(int part) => triangles[part];

    public void SetTriangles(int part, int[] indices)
    {
        triangles[part] = indices;
        Change(indices);
    }

    public void Clear()
    {
        (vertices, normals, texCoords, colors, boneWeights, triangles, Packed) = ([], [], [], [], [], [[]], null);
        Version++;
        Bounds = default;
    }

    /// <summary>
    /// Sets vertices of any layout, four per quad. They are drawn as triangles 0 1 2 and 2 3 0 with an index buffer that all packed meshes
    /// share. The data is copied during the call, so the caller can reuse its array. Attribute 0 is the position, so that every shader can
    /// draw the mesh (shadows, highlights). It may consist of small integers, which <paramref name="units"/> converts to the object's
    /// space.
    /// </summary>
    public void SetPackedQuads<T>(VertexLayout layout, ReadOnlySpan<T> quadVertices, Bounds bounds, PackedUnits units = default)
        where T : unmanaged
    {
        Packed ??= new();
        Packed.Set(layout, MemoryMarshal.AsBytes(quadVertices), units);
        Version++;
        Bounds = bounds;
    }

    /// <summary>Transforms stored positions to the world, for an object with this matrix.</summary>
    internal Matrix4x4 ToWorld(in Matrix4x4 place) => Packed is { } packed ? packed.Units.ToObject * place : place;

    public void RecalculateBounds()
    {
        if (vertices.Length == 0)
        {
            Bounds = default;
            return;
        }
        Vector3 min = vertices[0], max = vertices[0];
        foreach (var vertex in vertices)
        {
            min = Vector3.Min(min, vertex);
            max = Vector3.Max(max, vertex);
        }
        Bounds = Bounds.FromMinMax(min, max);
    }

    public void RecalculateNormals()
    {
        var sums = new Vector3[vertices.Length];
        foreach (int[] part in triangles)
        {
            for (int i = 0; i + 2 < part.Length; i += 3)
            {
                var (a, b, c) = (vertices[part[i]], vertices[part[i + 1]], vertices[part[i + 2]]);
                var normal = Vector3.Cross(b - a, c - a);
                sums[part[i]] += normal;
                sums[part[i + 1]] += normal;
                sums[part[i + 2]] += normal;
            }
        }
        for (int i = 0; i < sums.Length; i++)
            sums[i] = sums[i].LengthSquared() > 1e-20f ? Vector3.Normalize(sums[i]) : Vector3.UnitY;
        Normals = sums;
    }

    void Change(object? _)
    {
        Version++;
        RenderList.MeshChanged();
    }

    private protected override void Released()
    {
        Gpu?.Free();
        Gpu = null;
        LodMesh?.Destroy();
    }
}

/// <summary>Up to four bones that move a vertex. The weights add up to 1.</summary>
public readonly record struct BoneWeight(byte Bone0, byte Bone1, byte Bone2, byte Bone3, Vector4 Weights)
{
    public BoneWeight(byte bone) : this(bone, 0, 0, 0, Vector4.UnitX) { }
}
