using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>
/// Draws the display list over the finished frame. The vertices stay on the GPU until something changes. One draw call includes all
/// graphics that together use up to seven textures.
/// </summary>
static unsafe class InterfacePainter
{
    const int MaxTextures = 7;

    static readonly VertexLayout vertexLayout = new(Unsafe.SizeOf<ShapeVertex>(),
        new(0, 0, 2, VertexValue.Float), new(1, 8, 2, VertexValue.Float), new(2, 16, 2, VertexValue.Float),
        new(3, 24, 4, VertexValue.Float), new(4, 40, 4, VertexValue.Float),
        new(5, 56, 4, VertexValue.Byte, Normalized: true), new(8, 60, 4, VertexValue.Byte, Normalized: true),
        new(7, 64, 1, VertexValue.UInt, Integer: true));

    /// <summary>Software rendering reads all textures for each pixel, so it uses one per draw call.</summary>
    static int TexturesPerDraw => GraphicsDevice.Current is { IsSoftwareRenderer: true } ? 1 : MaxTextures;

    // Reused in the next frames, like their vertices.
    static readonly List<Draw> draws = [];
    static int drawCount;
    static ShapeVertex[] vertices = new ShapeVertex[4096];
    static int count, builtVersion = -1, builtArrangement = -1, builtGeneration;

    /// <summary>The vertices of each item in the display list.</summary>
    static Part[] parts = new Part[256];

    // Objects of the drawing context.
    static GraphicsDevice? owner;
    static ShaderProgram? program;
    static uint vertexArray, vertexBuffer, atlas;
    static int atlasSide, atlasUnit, screenSize;
    static readonly int[] pictureUnits = new int[MaxTextures];

    sealed class Draw
    {
        internal int First, Count, TextureCount;
        internal readonly Texture?[] Textures = new Texture?[MaxTextures];
    }

    /// <summary>
    /// A range of vertices. The mark identifies their texture, and is stored in all vertices that have one. Null if there is none.
    /// </summary>
    readonly record struct Part(int First, int Count, uint? Mark);

    internal static void Paint(GraphicsDevice device)
    {
        bool changed = Build();
        if (count == 0)
            return;
        var gl = device.Gl;
        changed |= Prepare(device);
        device.SetState(Shader.Find("Interface").State, false);
        device.BindVertexArray(vertexArray);
        if (changed)
        {
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
            fixed (ShapeVertex* data = vertices)
                gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * sizeof(ShapeVertex)), data, BufferUsageARB.StreamDraw);
        }
        UploadGlyphs(device);
        program!.Use(device);
        gl.Uniform2(screenSize, (float)Screen.Width, Screen.Height);
        device.BindTexture(atlasUnit, atlas);
        for (int d = 0; d < drawCount; d++)
        {
            var draw = draws[d];
            for (int i = 0; i < draw.TextureCount; i++)
                GpuTexture.Bind(draw.Textures[i].OrNull() ?? device.White, pictureUnits[i], device);
            gl.DrawElements(PrimitiveType.Triangles, (uint)(draw.Count / 4 * 6), DrawElementsType.UnsignedInt,
                (void*)(draw.First / 4 * 6 * sizeof(uint)));
        }
    }

    /// <summary>Updates the vertices. Returns whether they differ from the last frame.</summary>
    internal static bool Build()
    {
        var glyphs = GlyphAtlas.Shared;
        if (builtVersion == Interface.Version && builtGeneration == glyphs.Generation)
            return false;
        if (!UpdateChanged())
            BuildAll(glyphs);
        Interface.ForgetRepainted();
        return true;
    }

    static void BuildAll(GlyphAtlas glyphs)
    {
        // If the atlas overflows meanwhile, earlier vertices show wrong glyphs. In this case, build all of them again with the larger
        // atlas.
        for (int attempt = 0; attempt < 4; attempt++)
        {
            (builtVersion, builtArrangement, builtGeneration) = (Interface.Version, Interface.Arrangement, glyphs.Generation);
            count = 0;
            drawCount = 0;
            var items = DisplayList.Items;
            if (parts.Length < items.Length)
                parts = new Part[items.Length * 2];
            for (int i = 0; i < items.Length; i++)
            {
                items[i].Graphic.Number = i;
                parts[i] = Add(items[i]);
            }
            if (builtGeneration == glyphs.Generation)
                break;
        }
        // The unused places would keep textures of earlier screens in memory.
        for (int i = 0; i < draws.Count; i++)
            draws[i].Textures.AsSpan(i < drawCount ? draws[i].TextureCount : 0).Clear();
    }

    /// <summary>If only a few graphics have moved or changed, updates their vertices. Returns false if this isn't sufficient.</summary>
    static bool UpdateChanged()
    {
        if (builtArrangement != Interface.Arrangement || Interface.Repainted.Count > Interface.MaxRepainted || HasLostTexture())
            return false;
        var items = DisplayList.Items;
        foreach (var graphic in Interface.Repainted)
            // Some aren't on the screen.
            if ((uint)graphic.Number < (uint)items.Length && ReferenceEquals(items[graphic.Number].Graphic, graphic)
                && !UpdateChanged(items[graphic.Number], parts[graphic.Number]))
                return false;
        builtVersion = Interface.Version;
        return builtGeneration == GlyphAtlas.Shared.Generation;
    }

    static bool UpdateChanged(in DisplayItem item, Part part)
    {
        var source = FindVertices(item);
        if (part.Count == 0)
            return source.IsEmpty || !Place(item, source, Room(source.Length));
        if (source.Length != part.Count || !ReferenceEquals(item.Graphic.Shown, FindTexture(part)))
            return false;
        // Graphics that are no longer visible keep their vertices until everything is rebuilt.
        var target = vertices.AsSpan(part.First, part.Count);
        Place(item, source, target);
        Mark(target, part.Mark);
        return true;
    }

    static bool HasLostTexture()
    {
        for (int i = 0; i < drawCount; i++)
            foreach (var picture in draws[i].Textures.AsSpan(0, draws[i].TextureCount))
                if (picture is { IsDestroyed: true })
                    return true;
        return false;
    }

    static Texture? FindTexture(Part part)
    {
        if (part.Mark is not { } mark)
            return null;
        int i = 0;
        while (draws[i].First + draws[i].Count <= part.First)
            i++;
        return draws[i].Textures[mark >> 8 & 255];
    }

    static Part Add(in DisplayItem item)
    {
        var source = FindVertices(item);
        if (source.IsEmpty)
            return default;
        int first = count;
        var target = Room(source.Length);
        if (!Place(item, source, target))
            return default;
        count += source.Length;
        return new(first, source.Length, Enter(item.Graphic.Shown, target, first));
    }

    /// <summary>Space after the last vertex.</summary>
    static Span<ShapeVertex> Room(int more)
    {
        if (count + more > vertices.Length)
            Array.Resize(ref vertices, Math.Max(count + more, vertices.Length * 2));
        return vertices.AsSpan(count, more);
    }

    /// <summary>In the graphic's units. Empty if nothing is visible.</summary>
    static ReadOnlySpan<ShapeVertex> FindVertices(in DisplayItem item)
    {
        if (item.Alpha <= 0 || item.Clip.X >= item.Clip.Z || item.Clip.Y >= item.Clip.W)
            return default;
        var corners = item.Graphic.GetShape(item.Rect.PixelsPerUnit).Vertices;
        // A graphic whose texture was destroyed would show another one. This happens when windows release their textures and then fade out.
        return corners.Length > 0 && corners[0].Kind == (uint)ShapeKind.Picture && item.Graphic.Shown is null ? default : corners;
    }

    /// <summary>Transforms the vertices to the screen. Returns false if they aren't visible there.</summary>
    static bool Place(in DisplayItem item, ReadOnlySpan<ShapeVertex> source, Span<ShapeVertex> target)
    {
        source.CopyTo(target);
        ref readonly var matrix = ref item.Rect.Transform.LocalToWorld;
        bool snaps = item.PixelPerfect && MathF.Abs(matrix.M12) < 1e-5f && MathF.Abs(matrix.M21) < 1e-5f;
        bool snapsCorners = snaps && item.Graphic.SnapsCorners;
        var shift = new Vector2(matrix.M41, matrix.M42 - item.Sink);
        if (snaps && !snapsCorners)
        {
            // Moves the whole graphic, so that its upper left corner is aligned with a pixel.
            var corner = new Vector2(item.Rect.Min.X * matrix.M11, item.Rect.Max.Y * matrix.M22) + shift;
            shift += Round(corner) - corner;
        }
        var tint = (item.Graphic.Tint * new Color(1, 1, 1, item.Alpha)).ToVector();
        bool tinted = tint != Vector4.One;
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        uint opaque = 0;
        foreach (ref var vertex in target)
        {
            var place = new Vector2(vertex.Position.X * matrix.M11 + vertex.Position.Y * matrix.M21,
                vertex.Position.X * matrix.M12 + vertex.Position.Y * matrix.M22) + shift;
            if (snapsCorners)
                place = Round(place);
            vertex.Position = place;
            vertex.Clip = item.Clip;
            low = Vector2.Min(low, place);
            high = Vector2.Max(high, place);
            if (tinted)
            {
                vertex.Bytes = Multiply(vertex.Bytes, tint);
                if (vertex.Edge != 0)
                    vertex.Edge = Multiply(vertex.Edge, tint);
            }
            opaque |= (vertex.Bytes | vertex.Edge) >> 24;
        }
        return opaque != 0 && high.X > MathF.Max(0, item.Clip.X) && high.Y > MathF.Max(0, item.Clip.Y)
            && low.X < MathF.Min(Screen.Width, item.Clip.Z) && low.Y < MathF.Min(Screen.Height, item.Clip.W);
    }

    /// <summary>
    /// Adds the vertices to the last draw call, or to a new one if there is no slot for another texture. Returns their mark.
    /// </summary>
    static uint? Enter(Texture? picture, Span<ShapeVertex> added, int first)
    {
        var draw = drawCount > 0 ? draws[drawCount - 1] : null;
        int number = 0;
        if (picture is not null)
        {
            number = draw is null ? -1 : Array.IndexOf(draw.Textures, picture, 0, draw.TextureCount);
            if (number < 0 && draw?.TextureCount < TexturesPerDraw)
            {
                number = draw.TextureCount++;
                draw.Textures[number] = picture;
            }
        }
        if (draw is null || number < 0)
        {
            if (drawCount == draws.Count)
                draws.Add(new());
            draw = draws[drawCount++];
            (draw.First, draw.Count, draw.TextureCount) = (first, 0, 0);
            number = 0;
            if (picture is not null)
                draw.Textures[draw.TextureCount++] = picture;
        }
        draw.Count += added.Length;
        // Cameras draw colors that are already multiplied with their alpha.
        uint? mark = picture is null ? null : (uint)number << 8 | (picture is RenderTexture ? 1u << 16 : 0);
        Mark(added, mark);
        return mark;
    }

    static void Mark(Span<ShapeVertex> corners, uint? mark)
    {
        foreach (ref var corner in corners)
            if (corner.Kind == (uint)ShapeKind.Picture)
                corner.Kind |= mark ?? 0;
    }

    static Vector2 Round(Vector2 place) => new(MathF.Floor(place.X + 0.5f), MathF.Floor(place.Y + 0.5f));

    static uint Multiply(uint color, Vector4 by)
    {
        var value = new Vector4(color & 255, color >> 8 & 255, color >> 16 & 255, color >> 24) * by + new Vector4(0.5f);
        value = Vector4.Min(value, new(255));
        return (uint)value.X | (uint)value.Y << 8 | (uint)value.Z << 16 | (uint)value.W << 24;
    }

    /// <summary>Returns true if the buffer is new and empty.</summary>
    internal static bool Prepare(GraphicsDevice device)
    {
        var gl = device.Gl;
        bool isNew = !ReferenceEquals(owner, device);
        if (isNew)
        {
            owner = device;
            vertexArray = gl.GenVertexArray();
            vertexBuffer = gl.GenBuffer();
            atlas = gl.GenTexture();
            atlasSide = 0;
            device.BindVertexArray(vertexArray);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
            GpuMesh.Describe(gl, vertexLayout);
        }
        uint indices = device.QuadIndices(count / 4);
        device.BindVertexArray(vertexArray);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);

        var current = ShaderProgram.Of(Shader.Find("Interface"), default, device);
        if (ReferenceEquals(current, program))
            return isNew;
        program = current;
        foreach (var uniform in program.Uniforms)
        {
            if (uniform.Name == "ScreenSize")
                screenSize = uniform.Location;
            else if (uniform.Name == "Glyphs")
                atlasUnit = uniform.Unit;
            else if (uniform.Name.StartsWith("Picture", StringComparison.Ordinal))
                pictureUnits[uniform.Name[^1] - '0'] = uniform.Unit;
        }
        return isNew;
    }

    /// <summary>
    /// Draws a texture without visible result. With software rendering, the first one that a camera has drawn would otherwise stall the
    /// game.
    /// </summary>
    internal static void DrawNothing(RenderTexture picture, GraphicsDevice device)
    {
        var gl = device.Gl;
        Prepare(device);
        device.SetState(Shader.Find("Interface").State, false);
        var corners = stackalloc ShapeVertex[4];
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(4 * sizeof(ShapeVertex)), corners, BufferUsageARB.StreamDraw);
        builtVersion = -1;
        UploadGlyphs(device);
        program!.Use(device);
        device.BindTexture(atlasUnit, atlas);
        GpuTexture.Bind(picture, pictureUnits[0], device);
        gl.DrawElements(PrimitiveType.Triangles, 6, DrawElementsType.UnsignedInt, null);
    }

    static void UploadGlyphs(GraphicsDevice device)
    {
        var glyphs = GlyphAtlas.Shared;
        if (atlasSide == glyphs.Side && glyphs.DirtyFrom >= glyphs.DirtyTo)
            return;
        var gl = device.Gl;
        device.BindTexture(atlasUnit, atlas);
        device.SelectUnit(atlasUnit);
        int side = glyphs.Side;
        if (atlasSide != side)
        {
            atlasSide = side;
            fixed (byte* pixels = glyphs.Pixels)
                gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.R8, (uint)side, (uint)side, 0, PixelFormat.Red,
                    PixelType.UnsignedByte, pixels);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        }
        else
        {
            fixed (byte* pixels = &glyphs.Pixels[glyphs.DirtyFrom * side])
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, glyphs.DirtyFrom, (uint)side, (uint)(glyphs.DirtyTo - glyphs.DirtyFrom),
                    PixelFormat.Red, PixelType.UnsignedByte, pixels);
        }
        glyphs.MarkClean();
    }
}
