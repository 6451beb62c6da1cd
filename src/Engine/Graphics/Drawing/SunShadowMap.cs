using System.Numerics;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>
/// The shadow map: how far the sun's light reaches, as seen from the sun. Everything farther away is in the shadow. A second map contains
/// only the stationary objects.
/// </summary>
sealed unsafe class SunShadowMap
{
    /// <summary>Width and height in pixels.</summary>
    internal const int Size = 2048;

    /// <summary>When the camera moves, the map moves in steps of its width divided by this number.</summary>
    const int Steps = 32;

    /// <summary>
    /// In pixels. Software rendering processes a whole image, however little is drawn. So if all moving objects are in an area of this
    /// size, they are drawn into a small image, which is then copied.
    /// </summary>
    const int PatchSize = 512;

    readonly uint texture, frame, stillFrame, patchFrame;
    (int Left, int Bottom, int Right, int Top) touched;
    bool isPatching;

    internal SunShadowMap(GraphicsDevice device)
    {
        (texture, frame) = Create(device, Size);
        (_, stillFrame) = Create(device, Size);
        if (device.IsSoftwareRenderer)
            (_, patchFrame) = Create(device, PatchSize);
        device.RestoreTarget();
    }

    /// <summary>The width of a pixel in the world.</summary>
    internal static float Texel => Reach * 2 / Size;

    /// <summary>The view in which the stationary objects were drawn.</summary>
    internal Matrix4x4 Holds { get; private set; }

    static float Reach => Math.Max(1, Atmosphere.ShadowDistance) * 0.78f;

    /// <summary>Transforms from the world to the sun's clip space, for the part of the world in front of the camera.</summary>
    /// <param name="middle">The position of the center of that part in the map.</param>
    internal static Matrix4x4 View(Vector3 eye, Vector3 forward, Vector3 toSun, out Vector2 middle)
    {
        float reach = Reach, step = reach * 2 / Steps;
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotations.Look(-toSun,
            MathF.Abs(toSun.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY)));
        // Moves in steps of whole pixels. Otherwise, the edges of shadows would flicker when the camera moves.
        var wanted = Vector3.Transform(eye + forward * (reach * 0.6f), turn);
        var center = new Vector3(MathF.Round(wanted.X / step), MathF.Round(wanted.Y / step), MathF.Round(wanted.Z / step)) * step;
        middle = new Vector2(wanted.X - center.X, wanted.Y - center.Y) / reach;
        return turn * Matrix4x4.CreateTranslation(-center)
            * Matrix4x4.CreateOrthographicLeftHanded(reach * 2, reach * 2, -reach * 3, reach * 2);
    }

    internal void BeginStill(GraphicsDevice device, in Matrix4x4 view)
    {
        Holds = view;
        touched = (0, 0, Size, Size);
        Begin(device, stillFrame);
        device.Gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    /// <summary>
    /// Restores the stationary objects where others have moved, and then only draws inside the outline, which is in clip space.
    /// </summary>
    internal void BeginMoving(GraphicsDevice device, (Vector2 Low, Vector2 High) outline)
    {
        var gl = device.Gl;
        var (low, high) = ((outline.Low * 0.5f + new Vector2(0.5f)) * Size, (outline.High * 0.5f + new Vector2(0.5f)) * Size);
        var next = (Left: (int)low.X, Bottom: (int)low.Y, Right: (int)MathF.Ceiling(high.X), Top: (int)MathF.Ceiling(high.Y));
        Copy(device, stillFrame, frame, touched, default);
        touched = next;
        uint width = (uint)Math.Max(0, next.Right - next.Left), height = (uint)Math.Max(0, next.Top - next.Bottom);
        isPatching = patchFrame != 0 && width <= PatchSize && height <= PatchSize;
        if (isPatching)
            Copy(device, stillFrame, patchFrame, next, (-next.Left, -next.Bottom));
        Begin(device, isPatching ? patchFrame : frame);
        if (isPatching)
            gl.Viewport(-next.Left, -next.Bottom, Size, Size);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(isPatching ? 0 : next.Left, isPatching ? 0 : next.Bottom, width, height);
    }

    internal void End(GraphicsDevice device)
    {
        device.Gl.Disable(EnableCap.ScissorTest);
        if (isPatching)
            Copy(device, patchFrame, frame, (0, 0, touched.Right - touched.Left, touched.Top - touched.Bottom),
                (touched.Left, touched.Bottom));
        device.SetDepthOffset(0, 0);
        // The write masks also affect clearing.
        device.SetState(ShaderState.Solid, false);
        device.BindTexture(ShaderProgram.ShadeUnit, texture);
    }

    static void Copy(GraphicsDevice device, uint from, uint to, (int Left, int Bottom, int Right, int Top) part, (int X, int Y) shift)
    {
        if (part.Right <= part.Left || part.Top <= part.Bottom)
            return;
        device.BindFrame(from, FramebufferTarget.ReadFramebuffer);
        device.BindFrame(to, FramebufferTarget.DrawFramebuffer);
        device.Gl.BlitFramebuffer(part.Left, part.Bottom, part.Right, part.Top, part.Left + shift.X, part.Bottom + shift.Y,
            part.Right + shift.X, part.Top + shift.Y, ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
    }

    static void Begin(GraphicsDevice device, uint target)
    {
        var gl = device.Gl;
        device.BindFrame(target);
        gl.Viewport(0, 0, Size, Size);
        device.SetState(ShaderState.Solid, false);
        device.SetDepthOffset(1.5f, 2);
    }

    static (uint Texture, uint Frame) Create(GraphicsDevice device, uint size)
    {
        var gl = device.Gl;
        uint texture = gl.GenTexture();
        device.BindTexture(ShaderProgram.ShadeUnit, texture);
        device.SelectUnit(ShaderProgram.ShadeUnit);
        // With software rendering, memory access is slow, and this precision is sufficient for shadows.
        var format = device.IsSoftwareRenderer ? InternalFormat.DepthComponent16 : InternalFormat.DepthComponent24;
        gl.TexImage2D(TextureTarget.Texture2D, 0, format, size, size, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        uint frame = gl.GenFramebuffer();
        device.BindFrame(frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        return (texture, frame);
    }
}
