using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A texture on the graphics card.</summary>
sealed unsafe class GpuTexture : GpuResource
{
    int version = -1, width, height;
    (TextureFilter, TextureWrap, int, bool) look = (0, 0, -1, false);

    internal uint Id { get; }

    GpuTexture(GraphicsDevice device) : base(device) => Id = device.Gl.GenTexture();

    /// <summary>Uploads what changed and leaves the texture bound to the unit.</summary>
    internal static void Bind(Texture texture, int unit, GraphicsDevice device)
    {
        if (texture is RenderTexture target)
        {
            device.BindTexture(unit, GpuTarget.Of(target, device).Texture);
            return;
        }
        var gpu = texture.Gpu?.BelongsTo(device) == true ? texture.Gpu : texture.Gpu = new(device);
        device.BindTexture(unit, gpu.Id);
        if (gpu.version != texture.Version)
            gpu.Upload(texture, device);
        var wanted = (texture.Filter, texture.Wrap, texture.Anisotropy, texture.Mipmaps);
        if (gpu.look != wanted)
        {
            gpu.look = wanted;
            device.SelectUnit(unit);
            SetLook(device, texture);
        }
    }

    void Upload(Texture texture, GraphicsDevice device)
    {
        version = texture.Version;
        var gl = device.Gl;
        device.SelectUnit(device.UnitOf(Id));
        fixed (byte* pixels = texture.Pixels)
        {
            if (texture.Width == width && texture.Height == height)
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            else
                gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        }
        (width, height) = (texture.Width, texture.Height);
        if (texture.Mipmaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    internal static void SetLook(GraphicsDevice device, Texture texture)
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
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)far);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)(texture.Filter == TextureFilter.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        if (device.MostAnisotropy > 1)
            gl.TexParameter(TextureTarget.Texture2D, (TextureParameterName)GLEnum.TextureMaxAnisotropy, Math.Clamp(texture.Anisotropy, 1, device.MostAnisotropy));
    }

    protected override void Delete(GraphicsDevice device)
    {
        device.ForgetTexture(Id);
        device.Gl.DeleteTexture(Id);
    }
}
