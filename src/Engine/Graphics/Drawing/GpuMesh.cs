/*
 * Keeps the vertex array, vertex buffer and index ranges with which OpenGL draws a mesh. Of finds
 * or creates the copy for a device and uploads again when the mesh's version has changed; Draw
 * then draws one part of what was uploaded last. Upload either takes packed quads as they are,
 * with an index buffer from the device, or interleaves the separate vertex data and joins the
 * triangle lists of the parts. Its helper methods work on the vertex array and buffer that Upload
 * binds first.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A mesh on the GPU.</summary>
sealed unsafe class GpuMesh : GpuResource
{
    readonly uint vertexArray, vertexBuffer;
    /// <summary>
    /// Stays 0 until triangles of the mesh's own are uploaded. Packed quads use the device's index
    /// buffer instead, which Delete leaves alone.
    /// </summary>
    uint indexBuffer;
    /// <summary>
    /// Differs from any version of 0 or more, so the first call of Of uploads.
    /// </summary>
    int version = -1;
    VertexLayout? layout;
    (int First, int Count)[] parts = [];

    [StructLayout(LayoutKind.Sequential)]
    struct Vertex
    {
        public Vector3 Position, Normal;
        public Vector2 TexCoord;
        public uint Color;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct Skin
    {
        public uint Bones;
        public uint Weights;
    }

    /// <summary>
    /// The numbers are location, byte offset and component count, and the offsets must match the
    /// fields of Vertex: 12 + 12 + 8 + 4 = 36 bytes.
    /// </summary>
    static readonly VertexLayout standard = new(sizeof(Vertex),
        new(0, 0, 3, VertexValue.Float), new(1, 12, 3, VertexValue.Float), new(2, 24, 2, VertexValue.Float),
        new(3, 32, 4, VertexValue.Byte, Normalized: true));

    /// <summary>
    /// Skin follows directly after the 36 bytes of Vertex, which makes a stride of 44. Bones stay
    /// integers to serve as indices, while weights arrive in the shader as 0 to 1.
    /// </summary>
    static readonly VertexLayout skinned = new(sizeof(Vertex) + sizeof(Skin),
        [.. standard.Attributes, new(4, 36, 4, VertexValue.Byte, Integer: true), new(5, 40, 4, VertexValue.Byte, Normalized: true)]);

    GpuMesh(GraphicsDevice device) : base(device)
    {
        vertexArray = device.Gl.GenVertexArray();
        vertexBuffer = device.Gl.GenBuffer();
    }

    internal static GpuMesh Of(Mesh mesh, GraphicsDevice device)
    {
        var gpu = mesh.Gpu?.BelongsTo(device) == true ? mesh.Gpu : mesh.Gpu = new(device);
        if (gpu.version != mesh.Version)
            gpu.Upload(mesh, device);
        return gpu;
    }

    /// <summary>
    /// A part that is empty or beyond the uploaded ones draws nothing. The vertex array also
    /// remembers its index buffer, so binding it is enough, and the start is given in bytes: index
    /// 36 is byte 144.
    /// </summary>
    internal void Draw(GraphicsDevice device, int part, int instances)
    {
        if (part >= parts.Length || parts[part].Count == 0)
            return;
        device.BindVertexArray(vertexArray);
        device.Gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)parts[part].Count, DrawElementsType.UnsignedInt,
            (void*)(parts[part].First * sizeof(int)), (uint)instances);
    }

    void Upload(Mesh mesh, GraphicsDevice device)
    {
        // Taken before a cube can replace the mesh, so that an invalid mesh is reported once per
        // version and not at each call of Of.
        version = mesh.Version;
        device.BindVertexArray(vertexArray);
        device.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        if (mesh.Packed is { } packed)
        {
            // Without bytes the vertex buffer keeps its content, and only layout, indices and
            // parts are set.
            if (packed.TakeBytes() is { } bytes)
            {
                fixed (byte* data = bytes)
                    device.Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)packed.Length, data, BufferUsageARB.StaticDraw);
                packed.Return(bytes);
            }
            SetLayout(device, packed.Layout);
            device.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, device.QuadIndices(packed.VertexCount / 4));
            // Each quad has 4 vertices and 6 indices. With 400 vertices and 60 plain quads, all is
            // 600 and plain is 360, so a mixed mesh gets the parts (0, 600), (0, 360) and (360,
            // 240): everything, the plain quads, and the rest.
            int all = packed.VertexCount / 4 * 6, plain = packed.Units.PlainQuads * 6;
            parts = packed.IsMixed ? [(0, all), (0, plain), (plain, all - plain)] : [(0, all)];
            return;
        }
        for (int part = 0; part < mesh.PartCount; part++)
        {
            // An index beyond the vertices would make the driver read invalid memory.
            if (mesh.GetTriangles(part).AsSpan().IndexOfAnyExceptInRange(0, mesh.Vertices.Length - 1) < 0)
                continue;
            Log.Error($"Part {part} of the mesh \"{mesh.Name}\" has invalid vertex indices. A cube is drawn instead.");
            // One bad part replaces the whole mesh, because all parts share the same vertices.
            mesh = Shapes.Cube;
            break;
        }
        UploadVertices(mesh, device);
        UploadTriangles(mesh, device);
    }

    void UploadVertices(Mesh mesh, GraphicsDevice device)
    {
        // Bone weights count only if there is one for each vertex; otherwise the mesh is uploaded
        // without a skin. Shorter normals, texture coordinates and colors are filled up with zeros
        // and opaque white.
        bool hasSkin = mesh.BoneWeights.Length == mesh.Vertices.Length && mesh.Vertices.Length > 0;
        int stride = hasSkin ? skinned.Stride : standard.Stride, count = mesh.Vertices.Length;
        var bytes = device.Scratch(count * stride);
        for (int i = 0; i < count; i++)
        {
            var place = bytes[(i * stride)..];
            MemoryMarshal.Write(place, new Vertex
            {
                Position = mesh.Vertices[i],
                Normal = i < mesh.Normals.Length ? mesh.Normals[i] : default,
                TexCoord = i < mesh.TexCoords.Length ? mesh.TexCoords[i] : default,
                Color = i < mesh.Colors.Length ? mesh.Colors[i].ToBytes() : uint.MaxValue,
            });
            if (!hasSkin)
                continue;
            // Each bone index takes one byte, the first the lowest: 1, 2, 3, 4 become 0x04030201,
            // which lies in memory as 1, 2, 3, 4 on little-endian machines.
            var weight = mesh.BoneWeights[i];
            MemoryMarshal.Write(place[standard.Stride..], new Skin
            {
                Bones = (uint)(weight.Bone0 | weight.Bone1 << 8 | weight.Bone2 << 16 | weight.Bone3 << 24),
                Weights = new Color(weight.Weights.X, weight.Weights.Y, weight.Weights.Z, weight.Weights.W).ToBytes(),
            });
        }
        fixed (byte* data = bytes)
            device.Gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * stride), data, BufferUsageARB.StaticDraw);
        SetLayout(device, hasSkin ? skinned : standard);
    }

    void UploadTriangles(Mesh mesh, GraphicsDevice device)
    {
        parts = new (int, int)[mesh.PartCount];
        int total = 0;
        for (int part = 0; part < parts.Length; part++)
        {
            int count = mesh.GetTriangles(part).Length;
            // Parts lie one after the other: counts of 36, 0 and 12 give (0, 36), (36, 0) and (36,
            // 12).
            parts[part] = (total, count);
            total += count;
        }
        if (indexBuffer == 0)
            indexBuffer = device.Gl.GenBuffer();
        // This binding is stored in the bound vertex array and replaces the quad indices of an
        // earlier packed upload.
        device.Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        device.Gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(total * sizeof(int)), null, BufferUsageARB.StaticDraw);
        for (int part = 0; part < parts.Length; part++)
            fixed (int* data = mesh.GetTriangles(part))
                if (parts[part].Count > 0)
                    device.Gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, parts[part].First * sizeof(int),
                        (nuint)(parts[part].Count * sizeof(int)), data);
    }

    void SetLayout(GraphicsDevice device, VertexLayout wanted)
    {
        if (ReferenceEquals(layout, wanted))
            return;
        // Going from skinned to standard would otherwise leave locations 4 and 5 enabled, reading
        // with the old stride.
        if (layout is not null)
            foreach (var attribute in layout.Attributes)
                device.Gl.DisableVertexAttribArray((uint)attribute.Location);
        layout = wanted;
        Describe(device.Gl, wanted);
    }

    /// <summary>Sets the layout of the bound buffer in the bound vertex array.</summary>
    internal static void Describe(GL gl, VertexLayout layout)
    {
        foreach (var attribute in layout.Attributes)
        {
            uint location = (uint)attribute.Location;
            gl.EnableVertexAttribArray(location);
            // Integer attributes need their own call, because the other one converts values to
            // floating point. Normalized then decides whether a byte of 255 arrives as 1 or as
            // 255.
            if (attribute.Integer)
                gl.VertexAttribIPointer(location, attribute.Count, (VertexAttribIType)TypeOf(attribute.Type), (uint)layout.Stride,
                    (void*)attribute.Offset);
            else
                gl.VertexAttribPointer(location, attribute.Count, TypeOf(attribute.Type), attribute.Normalized, (uint)layout.Stride,
                    (void*)attribute.Offset);
        }
    }

    /// <summary>
    /// OpenGL's Byte is signed, so the unsigned VertexValue.Byte maps to UnsignedByte.
    /// </summary>
    static VertexAttribPointerType TypeOf(VertexValue value) => value switch
    {
        VertexValue.Byte => VertexAttribPointerType.UnsignedByte,
        VertexValue.SignedByte => VertexAttribPointerType.Byte,
        VertexValue.UShort => VertexAttribPointerType.UnsignedShort,
        VertexValue.Short => VertexAttribPointerType.Short,
        VertexValue.UInt => VertexAttribPointerType.UnsignedInt,
        VertexValue.Half => VertexAttribPointerType.HalfFloat,
        _ => VertexAttribPointerType.Float,
    };

    protected override void Delete(GraphicsDevice device)
    {
        device.Forget(vertexArray);
        device.Gl.DeleteVertexArray(vertexArray);
        device.Gl.DeleteBuffer(vertexBuffer);
        if (indexBuffer != 0)
            device.Gl.DeleteBuffer(indexBuffer);
    }
}
