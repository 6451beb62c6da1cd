using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>
/// The drawing context with its state and the resources that all draw calls share. There is none if nothing is displayed. It caches what is
/// bound, so programs, textures and vertex arrays must be bound through it, and not through <see cref="Gl"/>.
/// </summary>
sealed unsafe class GraphicsDevice
{
    /// <summary>With software rendering, larger antialiased images would stall the game.</summary>
    const int MaxAntialiasedPixels = 256 * 256;

    /// <summary>
    /// In bytes. With software rendering, drivers allocate and free megabytes for each frame. While the program retains this memory, the
    /// system doesn't have to clear it again, which would take a fifth of all CPU time.
    /// </summary>
    const int KeptMemory = 64 << 20;

    /// <summary>The depth precision that all images have. Floats have no finer steps.</summary>
    const int DepthBits = 24;

    static readonly string[] processorDrivers =
        ["llvmpipe", "softpipe", "swrast", "swiftshader", "software", "GDI Generic", "Basic Render"];

    readonly int maxSamples;

    /// <summary>Whether the driver itself renders in software, even if tests render as with a GPU.</summary>
    readonly bool isSoftwareDriver;

    /// <summary>The number of the window's depth steps in one step of <see cref="DepthBits"/>.</summary>
    readonly float windowSteps;
    readonly uint[] boundTextures = new uint[16];
    readonly nint[] heldFences = new nint[64];
    byte[] scratch = new byte[1 << 16];
    uint program, vertexArray, quadIndices, targetFrame;
    uint? boundFrame;
    int unit = -1, quadCapacity, nextFence;
    ShaderState? state;
    bool mirrored;
    (float Slope, float Steps) depthOffset;

    GraphicsDevice(Func<string, nint> findFunction)
    {
        Gl = GL.GetApi(findFunction);
        Card = GraphicsCard.Read(Gl);
        Gl.GetInteger((GetPName)GLEnum.MaxSamples, out int samples);
        maxSamples = Math.Max(1, samples);
        isSoftwareDriver = IsSoftwareDriver(findFunction);
        IsSoftwareRenderer = DrawsByProcessor(findFunction);
        if (isSoftwareDriver)
            Memory.KeepFreed(KeptMemory);
        Gl.GetFramebufferAttachmentParameter(FramebufferTarget.DrawFramebuffer, (FramebufferAttachment)GLEnum.Depth,
            FramebufferAttachmentParameterName.DepthSize, out int windowBits);
        windowSteps = MathF.Pow(2, Math.Max(0, windowBits - DepthBits));
        if (Gl.IsExtensionPresent("GL_EXT_texture_filter_anisotropic") || Gl.IsExtensionPresent("GL_ARB_texture_filter_anisotropic"))
            MaxAnisotropy = (int)Gl.GetFloat((GetPName)GLEnum.MaxTextureMaxAnisotropy);
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // Defaults for missing vertex values: packed meshes are white, and other meshes have no marks.
        Gl.VertexAttrib4(3, 1f, 1, 1, 1);
        Gl.VertexAttribI4(6, 0u, 0, 0, 0);
        White = new(1, 1, [255, 255, 255, 255]) { Name = "White" };
    }

    internal static GraphicsDevice? Current { get; set; }

    /// <summary>
    /// For tests: whether to render as with a GPU (true) or as without one (false), whatever the machine has. Must be set before the window
    /// opens.
    /// </summary>
    internal static bool? SimulatesGpu { get; set; }

    /// <summary>Draws over the finished frame, with the whole screen as the viewport. Used by the interface.</summary>
    internal static event Action<GraphicsDevice>? Overlay;

    internal GL Gl { get; }

    internal GraphicsCard Card { get; }

    internal int MaxAnisotropy { get; }

    /// <summary>
    /// Whether the machine uses software rendering, because it has no GPU. All code that differs in this case checks this property, or
    /// PROCESSOR in shaders.
    /// </summary>
    internal bool IsSoftwareRenderer { get; }

    /// <summary>Used if a material has no texture.</summary>
    internal Texture White { get; }

    internal CameraPainter Painter => field ??= new(this);

    internal ShaderWarmup Rehearsal => field ??= new(this);

    /// <inheritdoc cref="IsSoftwareRenderer"/>
    internal static bool DrawsByProcessor(Func<string, nint> findFunction) => !SimulatesGpu ?? IsSoftwareDriver(findFunction);

    /// <summary>Whether the machine has no GPU, or no driver for it.</summary>
    static bool IsSoftwareDriver(Func<string, nint> findFunction)
    {
        const uint Renderer = 0x1F01;
        string name = findFunction("glGetString") is var getString and not 0
            ? Marshal.PtrToStringUTF8((nint)((delegate* unmanaged<uint, byte*>)getString)(Renderer)) ?? ""
            : "";
        return Array.Exists(processorDrivers, driver => name.Contains(driver, StringComparison.OrdinalIgnoreCase));
    }

    internal int MaxSamplesFor(RenderTexture target) =>
        IsSoftwareRenderer && target.Width * target.Height > MaxAntialiasedPixels ? 1 : maxSamples;

    internal static void Start(Func<string, nint> findFunction)
    {
        Current = new(findFunction);
        Camera.Begin();
    }

    internal static void Stop() => Current = null;

    /// <summary>Prepares everything that the first frames would otherwise have to wait for.</summary>
    internal void GetReady()
    {
        Painter.GetReady();
        // The first small antialiased image takes long, and so does the first whose size isn't a power of two.
        foreach (int size in (ReadOnlySpan<int>)[1, 3])
        {
            var picture = new RenderTexture(size, size, samples: 2);
            GpuTarget.Of(picture, this);
            InterfacePainter.DrawNothing(picture, this);
            picture.Destroy();
        }
    }

    internal void BeginFrame()
    {
        HoldFence();
        GpuResource.FreeLost();
    }

    /// <summary>Without a camera, there is no image yet to draw over.</summary>
    internal void DrawOverlay(bool onNothing)
    {
        SetTarget(null);
        if (onNothing)
        {
            Gl.ClearColor(0, 0, 0, 1);
            Gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        Overlay?.Invoke(this);
    }

    internal void SetTarget(RenderTexture? target)
    {
        var gpu = target is null ? null : GpuTarget.Of(target, this);
        targetFrame = gpu?.Frame ?? 0;
        RestoreTarget();
        int fineness = gpu?.Fineness ?? 1;
        Gl.Viewport(0, 0, (uint)((target?.Width ?? Screen.Width) * fineness), (uint)((target?.Height ?? Screen.Height) * fineness));
    }

    /// <summary>Returns to the current target, after something else was bound temporarily.</summary>
    internal void RestoreTarget() => BindFrame(targetFrame);

    /// <summary>Binds the target for drawing, or with <paramref name="use"/> only the source or target of copies.</summary>
    internal void BindFrame(uint frame, FramebufferTarget use = FramebufferTarget.Framebuffer)
    {
        if (boundFrame == frame && use == FramebufferTarget.Framebuffer)
            return;
        HoldFence();
        boundFrame = use == FramebufferTarget.Framebuffer ? frame : null;
        Gl.BindFramebuffer(use, frame);
    }

    /// <summary>
    /// Software rendering drivers free the fence of a finished image as soon as the next one is drawn, although the thread that finished it
    /// may still be using it. On a busy machine, this has crashed the game. So each fence is kept alive for some more images.
    /// </summary>
    void HoldFence()
    {
        if (!isSoftwareDriver)
            return;
        nextFence = (nextFence + 1) % heldFences.Length;
        Gl.DeleteSync(heldFences[nextFence]);
        heldFences[nextFence] = Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }

    internal void UseProgram(uint id)
    {
        if (program == id)
            return;
        program = id;
        Gl.UseProgram(id);
    }

    internal void BindVertexArray(uint id)
    {
        if (vertexArray == id)
            return;
        vertexArray = id;
        Gl.BindVertexArray(id);
    }

    internal void SelectUnit(int wanted)
    {
        if (unit == wanted)
            return;
        unit = wanted;
        Gl.ActiveTexture(TextureUnit.Texture0 + wanted);
    }

    internal void BindTexture(int wanted, uint texture, TextureTarget target = TextureTarget.Texture2D)
    {
        if (boundTextures[wanted] == texture)
            return;
        SelectUnit(wanted);
        boundTextures[wanted] = texture;
        Gl.BindTexture(target, texture);
    }

    internal void SetState(ShaderState wanted, bool mirror)
    {
        if (ReferenceEquals(state, wanted) && mirrored == mirror)
            return;
        if (mirrored != mirror || state is null)
            Gl.FrontFace(mirror ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        Switch(EnableCap.CullFace, wanted.OneSided);
        Switch(EnableCap.DepthTest, wanted.DepthTest);
        Gl.DepthMask(wanted.DepthWrite);
        Gl.ColorMask(wanted.ColorWrite, wanted.ColorWrite, wanted.ColorWrite, wanted.ColorWrite);
        // Where two parts of the same object overlap, only one may be visible.
        Gl.DepthFunc(wanted.HidesItself ? DepthFunction.Less : wanted.OnlyBehind ? DepthFunction.Greater : DepthFunction.Lequal);
        Switch(EnableCap.Blend, wanted.Blend != BlendMode.None);
        // Alpha is always added up, so that images with a transparent background can be displayed over others.
        switch (wanted.Blend)
        {
            case BlendMode.Alpha:
                Gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One,
                    BlendingFactor.OneMinusSrcAlpha);
                break;
            case BlendMode.Add:
                Gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One);
                break;
            case BlendMode.Multiply:
                Gl.BlendFuncSeparate(BlendingFactor.DstColor, BlendingFactor.Zero, BlendingFactor.Zero, BlendingFactor.One);
                break;
            case BlendMode.Premultiplied:
                Gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
                break;
        }
        state = wanted;
        mirrored = mirror;

        void Switch(EnableCap what, bool on)
        {
            if (on)
                Gl.Enable(what);
            else
                Gl.Disable(what);
        }
    }

    /// <summary>
    /// Makes objects count as slightly nearer (below 0) or farther than they are: by steps of the depth buffer, and more for steeper
    /// surfaces. Some windows have a finer depth buffer than is useful, so their steps are converted.
    /// </summary>
    internal void SetDepthOffset(float slope, float steps)
    {
        if (boundFrame == 0)
            steps *= windowSteps;
        if (depthOffset == (slope, steps))
            return;
        depthOffset = (slope, steps);
        if (depthOffset == default)
            Gl.Disable(EnableCap.PolygonOffsetFill);
        else
            Gl.Enable(EnableCap.PolygonOffsetFill);
        Gl.PolygonOffset(slope, steps);
    }

    /// <summary>Indices for quads with four vertices each: 0 1 2, 2 3 0. All meshes share one buffer.</summary>
    internal uint QuadIndices(int quads)
    {
        if (quadIndices == 0)
            quadIndices = Gl.GenBuffer();
        if (quads <= quadCapacity)
            return quadIndices;
        quadCapacity = Math.Max(quads, Math.Max(4096, quadCapacity * 2));
        var indices = new uint[quadCapacity * 6];
        for (uint quad = 0, at = 0; quad < quadCapacity; quad++)
        {
            uint first = quad * 4;
            indices[at++] = first;
            indices[at++] = first + 1;
            indices[at++] = first + 2;
            indices[at++] = first + 2;
            indices[at++] = first + 3;
            indices[at++] = first;
        }
        // The copy target doesn't affect the bound vertex array.
        Gl.BindBuffer(BufferTargetARB.CopyWriteBuffer, quadIndices);
        fixed (uint* data = indices)
            Gl.BufferData(BufferTargetARB.CopyWriteBuffer, (nuint)(indices.Length * sizeof(uint)), data, BufferUsageARB.StaticDraw);
        return quadIndices;
    }

    /// <summary>Temporary memory for preparing an upload. Valid until the next call.</summary>
    internal Span<byte> Scratch(int size)
    {
        if (scratch.Length < size)
            scratch = new byte[Math.Max(size, scratch.Length * 2)];
        return scratch.AsSpan(0, size);
    }

    internal void Forget(uint deletedVertexArray)
    {
        if (vertexArray == deletedVertexArray)
            vertexArray = 0;
    }

    internal void ForgetTexture(uint texture)
    {
        for (int i = 0; i < boundTextures.Length; i++)
            if (boundTextures[i] == texture)
                boundTextures[i] = 0;
    }

    internal void ForgetProgram() => program = 0;

    internal void ForgetFrame(uint frame)
    {
        if (boundFrame == frame)
            boundFrame = null;
        if (targetFrame == frame)
            targetFrame = 0;
    }

    /// <summary>
    /// Logs an error if the driver has rejected a call since the last check. Only for tests, because GPUs would have to finish all previous
    /// work first.
    /// </summary>
    internal void ReportErrors()
    {
        if (Gl.GetError() is var error and not GLEnum.NoError)
            Log.Error($"The graphics driver rejected a call: {error}");
    }

    /// <summary>The current image on the screen, starting with the bottom row.</summary>
    internal byte[] ReadScreen(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        BindFrame(0);
        fixed (byte* start = pixels)
            Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, start);
        return pixels;
    }
}
