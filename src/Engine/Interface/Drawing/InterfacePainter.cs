using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>
/// Draws the display list over the finished picture. The corners stay on the graphics card until something changes;
/// one draw serves as many graphics as share seven pictures.
/// </summary>
static unsafe class InterfacePainter
{
    const int MostPictures = 7;

    static readonly VertexLayout vertexLayout = new(Unsafe.SizeOf<ShapeVertex>(),
        new(0, 0, 2, VertexValue.Float), new(1, 8, 2, VertexValue.Float), new(2, 16, 2, VertexValue.Float),
        new(3, 24, 4, VertexValue.Float), new(4, 40, 4, VertexValue.Float),
        new(5, 56, 4, VertexValue.Byte, Normalized: true), new(6, 60, 4, VertexValue.Byte, Normalized: true),
        new(7, 64, 1, VertexValue.UInt, Integer: true));

    /// <summary>A processor looks up all of them for each pixel.</summary>
    static int PicturesPerDraw => GraphicsDevice.Current is { IsProcessor: true } ? 1 : MostPictures;

    // Kept for the next frames, like their corners.
    static readonly List<Draw> draws = [];
    static int drawCount;
    static ShapeVertex[] vertices = new ShapeVertex[4096];
    static int count, builtVersion = -1, builtArrangement = -1, builtGeneration;

    /// <summary>Which of the corners each item of the display list has.</summary>
    static Part[] parts = new Part[256];

    // What lives in the drawing context.
    static GraphicsDevice? owner;
    static ShaderProgram? program;
    static uint vertexArray, vertexBuffer, atlas;
    static int atlasSide, atlasUnit, screenSize;
    static readonly int[] pictureUnits = new int[MostPictures];

    sealed class Draw
    {
        internal int First, Count, PictureCount;
        internal readonly Texture?[] Pictures = new Texture?[MostPictures];
    }

    /// <summary>Some of the corners. By their mark those with a picture know it, which is 0 where there is none.</summary>
    readonly record struct Part(int First, int Count, uint Mark);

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
            for (int i = 0; i < draw.PictureCount; i++)
                GpuTexture.Bind(draw.Pictures[i].OrNone() ?? device.White, pictureUnits[i], device);
            gl.DrawElements(PrimitiveType.Triangles, (uint)(draw.Count / 4 * 6), DrawElementsType.UnsignedInt,
                (void*)(draw.First / 4 * 6 * sizeof(uint)));
        }
    }

    /// <summary>Whether the corners are others than in the last frame.</summary>
    internal static bool Build()
    {
        var glyphs = GlyphAtlas.Shared;
        if (builtVersion == Interface.Version && builtGeneration == glyphs.Generation)
            return false;
        if (!Retouch())
            BuildAll(glyphs);
        Interface.ForgetRepainted();
        return true;
    }

    static void BuildAll(GlyphAtlas glyphs)
    {
        // When the atlas overflows on the way, what was made before shows wrong glyphs: once more with the larger one.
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
    }

    /// <summary>
    /// Where only a few things moved or look otherwise, the others keep their corners. False when this isn't enough.
    /// </summary>
    static bool Retouch()
    {
        if (builtArrangement != Interface.Arrangement || Interface.Repainted.Count > Interface.MostRepainted || HasLostPicture())
            return false;
        var items = DisplayList.Items;
        foreach (var graphic in Interface.Repainted)
            // Some aren't on the screen.
            if ((uint)graphic.Number < (uint)items.Length && ReferenceEquals(items[graphic.Number].Graphic, graphic)
                && !Retouch(items[graphic.Number], parts[graphic.Number]))
                return false;
        builtVersion = Interface.Version;
        return builtGeneration == GlyphAtlas.Shared.Generation;
    }

    static bool Retouch(in DisplayItem item, Part part)
    {
        var source = FindCorners(item);
        if (part.Count == 0)
            return source.IsEmpty || !Place(item, source, Room(source.Length));
        if (source.Length != part.Count || !ReferenceEquals(item.Graphic.Shown, FindPicture(part)))
            return false;
        // What can't be seen any more stays until all is made anew.
        var target = vertices.AsSpan(part.First, part.Count);
        Place(item, source, target);
        Mark(target, part.Mark);
        return true;
    }

    static bool HasLostPicture()
    {
        for (int i = 0; i < drawCount; i++)
            foreach (var picture in draws[i].Pictures.AsSpan(0, draws[i].PictureCount))
                if (picture is { IsGone: true })
                    return true;
        return false;
    }

    static Texture? FindPicture(Part part)
    {
        int i = 0;
        while (draws[i].First + draws[i].Count <= part.First)
            i++;
        return draws[i].Pictures[part.Mark >> 8 & 255];
    }

    static Part Add(in DisplayItem item)
    {
        var source = FindCorners(item);
        if (source.IsEmpty)
            return default;
        int first = count;
        var target = Room(source.Length);
        if (!Place(item, source, target))
            return default;
        count += source.Length;
        return new(first, source.Length, Enter(item.Graphic.Shown, target, first));
    }

    /// <summary>Behind the last corner.</summary>
    static Span<ShapeVertex> Room(int more)
    {
        if (count + more > vertices.Length)
            Array.Resize(ref vertices, Math.Max(count + more, vertices.Length * 2));
        return vertices.AsSpan(count, more);
    }

    /// <summary>In units of the graphic; none where nothing is to be seen.</summary>
    static ReadOnlySpan<ShapeVertex> FindCorners(in DisplayItem item)
    {
        if (item.Alpha <= 0 || item.Clip.X >= item.Clip.Z || item.Clip.Y >= item.Clip.W)
            return default;
        var corners = item.Graphic.GetShape(item.Rect.PixelsPerUnit).Vertices;
        // What shows a picture that is gone would show another one: windows fade after they have let go of theirs.
        return corners.Length > 0 && corners[0].Kind == (uint)ShapeKind.Picture && item.Graphic.Shown is null ? default : corners;
    }

    /// <summary>Brings them to the screen. False when they can't be seen there.</summary>
    static bool Place(in DisplayItem item, ReadOnlySpan<ShapeVertex> source, Span<ShapeVertex> target)
    {
        source.CopyTo(target);
        ref readonly var matrix = ref item.Rect.Transform.LocalToWorld;
        bool snaps = item.PixelPerfect && MathF.Abs(matrix.M12) < 1e-5f && MathF.Abs(matrix.M21) < 1e-5f;
        bool snapsCorners = snaps && item.Graphic.SnapsCorners;
        var shift = new Vector2(matrix.M41, matrix.M42 - item.Sink);
        if (snaps && !snapsCorners)
        {
            // The whole graphic moves as one, so that its upper left corner stands on a pixel.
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
    /// Adds the corners to the last draw, or to a new one when there is no room for one more picture. Returns their mark.
    /// </summary>
    static uint Enter(Texture? picture, Span<ShapeVertex> added, int first)
    {
        var draw = drawCount > 0 ? draws[drawCount - 1] : null;
        int number = 0;
        if (picture is not null)
        {
            number = draw is null ? -1 : Array.IndexOf(draw.Pictures, picture, 0, draw.PictureCount);
            if (number < 0 && draw?.PictureCount < PicturesPerDraw)
            {
                number = draw.PictureCount++;
                draw.Pictures[number] = picture;
            }
        }
        if (draw is null || number < 0)
        {
            if (drawCount == draws.Count)
                draws.Add(new());
            draw = draws[drawCount++];
            (draw.First, draw.Count, draw.PictureCount) = (first, 0, 0);
            number = 0;
            if (picture is not null)
                draw.Pictures[draw.PictureCount++] = picture;
        }
        draw.Count += added.Length;
        // Cameras leave colours that are multiplied with their alpha already.
        uint mark = picture is null ? 0 : (uint)number << 8 | (picture is RenderTexture ? 1u << 16 : 0);
        Mark(added, mark);
        return mark;
    }

    static void Mark(Span<ShapeVertex> corners, uint mark)
    {
        foreach (ref var corner in corners)
            if (corner.Kind == (uint)ShapeKind.Picture)
                corner.Kind |= mark;
    }

    static Vector2 Round(Vector2 place) => new(MathF.Floor(place.X + 0.5f), MathF.Floor(place.Y + 0.5f));

    static uint Multiply(uint color, Vector4 by)
    {
        var value = new Vector4(color & 255, color >> 8 & 255, color >> 16 & 255, color >> 24) * by + new Vector4(0.5f);
        value = Vector4.Min(value, new(255));
        return (uint)value.X | (uint)value.Y << 8 | (uint)value.Z << 16 | (uint)value.W << 24;
    }

    /// <summary>True when the buffer is new and empty.</summary>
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
    /// Draws a picture without a trace. Where the processor draws, the first of those that cameras have drawn would halt the game.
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
