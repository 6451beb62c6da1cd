namespace Pavuro.Engine;

/// <summary>A picture that materials and widgets show. Pixels start at the lower left, four bytes each: red, green, blue, alpha.</summary>
public class Texture : Asset
{
    public Texture(int width, int height, byte[]? pixels = null)
    {
        Width = width;
        Height = height;
        Pixels = pixels ?? new byte[width * height * 4];
    }

    private protected Texture(int width, int height, bool _) => (Width, Height, Pixels) = (width, height, []);

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Call <see cref="Apply"/> after changing them.</summary>
    public byte[] Pixels { get; private set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Repeat;

    public int Anisotropy { get; set; } = 1;

    public bool Mipmaps { get; set; }

    internal int Version { get; private set; }

    public void Apply() => Version++;

    public void Resize(int width, int height, byte[] pixels)
    {
        (Width, Height, Pixels) = (width, height, pixels);
        Version++;
    }
}
