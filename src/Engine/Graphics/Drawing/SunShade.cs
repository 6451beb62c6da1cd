using System.Numerics;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A picture of how far the sun's light gets, seen from the sun: what lies deeper is in the shade.</summary>
sealed unsafe class SunShade
{
    const int Size = 2048;

    readonly uint frame, texture;

    internal SunShade(GraphicsDevice device)
    {
        var gl = device.Gl;
        texture = gl.GenTexture();
        device.BindTexture(ShaderProgram.ShadeUnit, texture);
        device.SelectUnit(ShaderProgram.ShadeUnit);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, Size, Size, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        frame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        device.RestoreTarget();
    }

    /// <summary>Width of one of its pixels in the world.</summary>
    internal static float Texel => Reach * 2 / Size;

    static float Reach => Math.Max(1, Atmosphere.ShadowDistance) * 0.75f;

    /// <summary>From the world into the sun's clip space, for the part of the world before the camera.</summary>
    internal static Matrix4x4 View(Vector3 eye, Vector3 forward, Vector3 toSun)
    {
        float reach = Reach;
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotations.Look(-toSun, MathF.Abs(toSun.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY)));
        // In whole pixels, or the edges of the shade would crawl when the camera moves.
        var center = Vector3.Transform(eye + forward * (reach * 0.6f), turn);
        center = new(MathF.Floor(center.X / Texel) * Texel, MathF.Floor(center.Y / Texel) * Texel, center.Z);
        return turn * Matrix4x4.CreateTranslation(-center) * Matrix4x4.CreateOrthographicLeftHanded(reach * 2, reach * 2, -reach * 3, reach * 2);
    }

    internal void Begin(GraphicsDevice device)
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        gl.Viewport(0, 0, Size, Size);
        device.SetState(ShaderState.Solid, false);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.Enable(EnableCap.PolygonOffsetFill);
        gl.PolygonOffset(1.5f, 2);
    }

    internal void End(GraphicsDevice device)
    {
        device.Gl.Disable(EnableCap.PolygonOffsetFill);
        device.BindTexture(ShaderProgram.ShadeUnit, texture);
    }
}
