/*
 * Creates the frame buffers, color images and depth buffer that a render texture is drawn into, in
 * one of three forms: directly into the texture, into a multisampled buffer, or into an image of
 * twice the width and height. The last two need Smooth after drawing, which brings the result into
 * Texture through a second frame buffer. Of keeps one target per render texture and device, and
 * Read copies the finished pixels back to main memory.
 */
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>
/// The buffers of a <see cref="RenderTexture"/>. With several samples, a second frame buffer receives the antialiased image.
/// </summary>
sealed unsafe class GpuTarget : GpuResource
{
    /// <summary>
    /// OpenGL never generates the name 0, so 0 in smoothFrame, samplesColor or largeColor means
    /// that this form of target has no such object.
    /// </summary>
    readonly uint depth, smoothFrame, samplesColor, largeColor;
    /// <summary>
    /// The size of the finished image, without Fineness.
    /// </summary>
    readonly uint width, height;

    internal uint Texture { get; }

    /// <summary>The frame buffer to draw into.</summary>
    internal uint Frame { get; }

    /// <summary>
    /// The factor by which the image is drawn wider and higher before it is antialiased. Used for software rendering, where several samples
    /// would require compiling every shader again.
    /// </summary>
    internal int Fineness { get; } = 1;

    GpuTarget(RenderTexture target, GraphicsDevice device) : base(device)
    {
        var gl = device.Gl;
        (width, height) = ((uint)target.Width, (uint)target.Height);
        uint samples = (uint)Math.Clamp(target.Samples, 1, device.MaxSamplesFor(target));

        // Several samples become one sample at double size: 640x360 with 4 samples is drawn at
        // 1280x720.
        if (samples > 1 && device.IsSoftwareRenderer)
            (samples, Fineness) = (1, 2);
        uint drawnWidth = width * (uint)Fineness, drawnHeight = height * (uint)Fineness;

        Texture = CreateColor(device, target, width, height);
        if (Fineness > 1)
            largeColor = CreateColor(device, target, drawnWidth, drawnHeight);

        Frame = gl.GenFramebuffer();
        device.BindFrame(Frame);
        // Smooth resolves the samples into Texture, so this buffer is never read by shaders and
        // can be a render buffer.
        if (samples > 1)
        {
            samplesColor = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, samplesColor);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, samples, InternalFormat.Rgba8, width, height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
                RenderbufferTarget.Renderbuffer, samplesColor);
        }
        else
        {
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
                TextureTarget.Texture2D, Fineness > 1 ? largeColor : Texture, 0);
        }
        // Always the same format, because software rendering would compile all shaders again for others.
        depth = gl.GenRenderbuffer();
        // Must have the size and sample count of the color image, or the frame buffer would be
        // incomplete. A count of 0 asks for ordinary storage without multisampling.
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, samples > 1 ? samples : 0, InternalFormat.DepthComponent24,
            drawnWidth, drawnHeight);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment,
            RenderbufferTarget.Renderbuffer, depth);
        // Looks at the frame buffer bound now, which is Frame. A failure is only logged, and the
        // target is still returned.
        Check(gl, target);
        // A new target is transparent, instead of showing old memory content.
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);

        if (samples > 1 || Fineness > 1)
        {
            smoothFrame = gl.GenFramebuffer();
            device.BindFrame(smoothFrame);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
                TextureTarget.Texture2D, Texture, 0);
            // Passes the cleared image on, because the clear above reached only the buffer that is
            // drawn into and not yet Texture.
            Smooth(device);
        }
        device.RestoreTarget();
    }

    internal static GpuTarget Of(RenderTexture target, GraphicsDevice device) => 
        target.GpuTarget?.BelongsTo(device) == true ? target.GpuTarget : target.GpuTarget = new(target, device);

    /// <summary>Copies the image into the texture that others read.</summary>
    internal void Smooth(GraphicsDevice device)
    {
        // Without a second frame buffer, drawing already went into Texture.
        if (smoothFrame == 0)
            return;
        var gl = device.Gl;
        device.BindFrame(Frame, FramebufferTarget.ReadFramebuffer);
        device.BindFrame(smoothFrame, FramebufferTarget.DrawFramebuffer);
        int w = (int)width, h = (int)height;
        // Resolving samples requires equal sizes on both sides, which a Fineness of 1 gives. At a
        // Fineness of 2, each target pixel's center lies between four source pixels, so linear
        // filtering averages them.
        gl.BlitFramebuffer(0, 0, w * Fineness, h * Fineness, 0, 0, w, h, ClearBufferMask.ColorBufferBit,
            Fineness > 1 ? BlitFramebufferFilter.Linear : BlitFramebufferFilter.Nearest);
        device.BindFrame(Frame);
    }

    /// <summary>
    /// Returns 4 bytes per pixel in the order red, green, blue, alpha, beginning with the row at y
    /// = 0, which OpenGL counts from the bottom.
    /// </summary>
    internal byte[] Read(GraphicsDevice device)
    {
        var pixels = new byte[width * height * 4];
        // A multisampled frame buffer can't be read directly, and an enlarged one has the wrong
        // size. The smooth one holds the image as of the last call of Smooth, which is not called
        // here.
        device.BindFrame(smoothFrame != 0 ? smoothFrame : Frame);
        fixed (byte* data = pixels)
            device.Gl.ReadPixels(0, 0, width, height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        device.RestoreTarget();
        return pixels;
    }

    static uint CreateColor(GraphicsDevice device, RenderTexture target, uint width, uint height)
    {
        uint color = device.Gl.GenTexture();
        device.BindTexture(0, color);
        // TexImage2D works on the active unit, so that must be the one the new texture was bound
        // to.
        device.SelectUnit(0);
        // Uses the same channel order as the screen, for which every shader is compiled with software rendering.
        device.Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba, width, height, 0, PixelFormat.Bgra, PixelType.UnsignedByte,
            null);
        GpuTexture.SetLook(device, target);
        return color;
    }

    static void Check(GL gl, RenderTexture target)
    {
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete)
            Log.Error($"Can't create a render target of {target.Width}x{target.Height}: {status}");
    }

    protected override void Delete(GraphicsDevice device)
    {
        var gl = device.Gl;
        // OpenGL may give a deleted name to a new object, so the device must not go on taking it
        // for the old one.
        device.ForgetTexture(Texture);
        device.ForgetFrame(Frame);
        gl.DeleteTexture(Texture);
        gl.DeleteFramebuffer(Frame);
        if (smoothFrame != 0)
        {
            device.ForgetFrame(smoothFrame);
            gl.DeleteFramebuffer(smoothFrame);
        }
        if (largeColor != 0)
        {
            device.ForgetTexture(largeColor);
            gl.DeleteTexture(largeColor);
        }
        if (samplesColor != 0)
            gl.DeleteRenderbuffer(samplesColor);
        gl.DeleteRenderbuffer(depth);
    }
}
