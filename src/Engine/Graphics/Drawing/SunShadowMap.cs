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

    readonly uint texture, frame, stillFrame;
    (int Left, int Bottom, int Right, int Top) touched;

    internal SunShadowMap(GraphicsDevice device)
    {
        (texture, frame) = Create(device);
        (_, stillFrame) = Create(device);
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
        RestoreTouched(device);
        touched = next;
        Begin(device, frame);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(next.Left, next.Bottom, (uint)Math.Max(0, next.Right - next.Left), (uint)Math.Max(0, next.Top - next.Bottom));
    }

    internal void End(GraphicsDevice device)
    {
        device.Gl.Disable(EnableCap.ScissorTest);
        device.SetDepthOffset(0, 0);
        // The write masks also affect clearing.
        device.SetState(ShaderState.Solid, false);
        device.BindTexture(ShaderProgram.ShadeUnit, texture);
    }

    void RestoreTouched(GraphicsDevice device)
    {
        var (left, bottom, right, top) = touched;
        if (right <= left || top <= bottom)
            return;
        device.BindFrame(stillFrame, FramebufferTarget.ReadFramebuffer);
        device.BindFrame(frame, FramebufferTarget.DrawFramebuffer);
        device.Gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, ClearBufferMask.DepthBufferBit,
            BlitFramebufferFilter.Nearest);
    }

    static void Begin(GraphicsDevice device, uint target)
    {
        var gl = device.Gl;
        device.BindFrame(target);
        gl.Viewport(0, 0, Size, Size);
        device.SetState(ShaderState.Solid, false);
        device.SetDepthOffset(1.5f, 2);
    }

    static (uint Texture, uint Frame) Create(GraphicsDevice device)
    {
        var gl = device.Gl;
        uint texture = gl.GenTexture();
        device.BindTexture(ShaderProgram.ShadeUnit, texture);
        device.SelectUnit(ShaderProgram.ShadeUnit);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, Size, Size, 0, PixelFormat.DepthComponent,
            PixelType.UnsignedInt, null);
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
