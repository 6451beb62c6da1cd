/*
 * Keeps the OpenGL copy of a texture in step with its pixels and sampling settings. Bind is the
 * way in: it creates the copy on first use, binds it, uploads if the version has changed and sets
 * the sampling parameters if they differ from the last ones. Uploads and parameters act on
 * whatever the active unit has bound, so binding and unit selection come first. Render textures
 * bypass this and bind their target's own texture.
 */
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A texture on the GPU.</summary>
sealed unsafe class GpuTexture : GpuResource
{
    readonly TextureTarget target;
    /// <summary>
    /// A version of -1 and an anisotropy of -1 stand for nothing uploaded or set yet.
    /// </summary>
    int version = -1, width, height, levels;
    (TextureFilter, TextureWrap, int, bool) look = (0, 0, -1, false);

    internal uint Id { get; }

    GpuTexture(Texture texture, GraphicsDevice device) : base(device)
    {
        Id = device.Gl.GenTexture();
        target = texture.Layers > 1 ? TextureTarget.Texture2DArray : TextureTarget.Texture2D;
    }

    /// <summary>Uploads changes and leaves the texture bound to the unit.</summary>
    internal static void Bind(Texture texture, int unit, GraphicsDevice device)
    {
        if (texture is RenderTexture target)
        {
            device.BindTexture(unit, GpuTarget.Of(target, device).Texture);
            return;
        }
        // A copy made for another device is replaced, because its id means nothing here.
        var gpu = texture.Gpu?.BelongsTo(device) == true ? texture.Gpu : texture.Gpu = new(texture, device);
        device.BindTexture(unit, gpu.Id, gpu.target);
        if (gpu.version != texture.Version)
            gpu.Upload(texture, unit, device);
        var wanted = (texture.Filter, texture.Wrap, texture.Anisotropy, texture.Mipmaps);
        if (gpu.look != wanted)
        {
            gpu.look = wanted;
            // BindTexture returns early if the texture is already bound to this unit, and another
            // unit may then still be active.
            device.SelectUnit(unit);
            SetLook(device, texture, gpu.target);
        }
    }

    void Upload(Texture texture, int unit, GraphicsDevice device)
    {
        version = texture.Version;
        device.SelectUnit(unit);
        Store(device.Gl, texture, 0, texture.ViewPixels());
        // With software rendering, drivers take much longer than this to create mipmaps.
        var smaller = !texture.Mipmaps ? null : texture.Smaller ?? (device.IsSoftwareRenderer ? texture.Halves() : null);
        // Counts only levels stored from memory, not those the driver generates. The fields change
        // after the loop, so Store still compares with the previous upload.
        int stored = 1;
        foreach (byte[] picture in smaller ?? [])
            Store(device.Gl, texture, stored++, picture);
        (width, height, levels) = (texture.Width, texture.Height, stored);
        if (texture.Mipmaps && smaller is null)
            device.Gl.GenerateMipmap(target);
        texture.Forget();
    }

    void Store(GL gl, Texture texture, int level, ReadOnlySpan<byte> from)
    {
        // The layers are stacked in the height, which is divided before shifting: 64 x 256 with 4
        // layers gives 16 x 16 at level 2.
        uint levelWidth = (uint)Math.Max(1, texture.Width >> level),
            levelHeight = (uint)Math.Max(1, texture.Height / texture.Layers >> level);
        fixed (byte* pixels = from)
        {
            // Arrays are allocated anew each time. A flat texture of unchanged size overwrites the
            // levels it stored before, without a new allocation.
            if (texture.Layers > 1)
                gl.TexImage3D(target, level, InternalFormat.Rgba8, levelWidth, levelHeight, (uint)texture.Layers, 0, PixelFormat.Rgba,
                    PixelType.UnsignedByte, pixels);
            else if (level < levels && texture.Width == width && texture.Height == height)
                gl.TexSubImage2D(target, level, 0, 0, levelWidth, levelHeight, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            else
                gl.TexImage2D(target, level, InternalFormat.Rgba8, levelWidth, levelHeight, 0, PixelFormat.Rgba,
                    PixelType.UnsignedByte, pixels);
        }
    }

    /// <summary>
    /// The texture must be bound to the active unit at this target.
    /// </summary>
    internal static void SetLook(GraphicsDevice device, Texture texture, TextureTarget target = TextureTarget.Texture2D)
    {
        var gl = device.Gl;
        var far = (texture.Filter, texture.Mipmaps) switch
        {
            (TextureFilter.Point, false) => TextureMinFilter.Nearest,
            (TextureFilter.Point, true) => TextureMinFilter.NearestMipmapLinear,
            (_, false) => TextureMinFilter.Linear,
            (TextureFilter.Bilinear, true) => TextureMinFilter.LinearMipmapNearest,
            _ => TextureMinFilter.LinearMipmapLinear,
        };
        int wrap = (int)(texture.Wrap == TextureWrap.Clamp ? TextureWrapMode.ClampToEdge : TextureWrapMode.Repeat);
        gl.TexParameter(target, TextureParameterName.TextureMinFilter, (int)far);
        gl.TexParameter(target, TextureParameterName.TextureMagFilter,
            (int)(texture.Filter == TextureFilter.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear));
        gl.TexParameter(target, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(target, TextureParameterName.TextureWrapT, wrap);
        // The maximum stays 0 without the extension, and the parameter would then be invalid.
        if (device.MaxAnisotropy > 1)
            gl.TexParameter(target, (TextureParameterName)GLEnum.TextureMaxAnisotropy, Math.Clamp(texture.Anisotropy, 1,
                device.MaxAnisotropy));
    }

    protected override void Delete(GraphicsDevice device)
    {
        // OpenGL may hand out the same id again, and a stale cache entry would then skip a needed
        // bind.
        device.ForgetTexture(Id);
        device.Gl.DeleteTexture(Id);
    }
}
