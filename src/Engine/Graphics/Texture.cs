using StbImageSharp;
using StbImageWriteSharp;
using ColorComponents = StbImageSharp.ColorComponents;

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

    /// <summary>Makes a texture of a PNG or JPEG picture. Null, with a line in the log, when it is neither.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> file, string name = "")
    {
        try
        {
            var picture = ImageResult.FromMemory(file.ToArray(), ColorComponents.RedGreenBlueAlpha);
            FlipRows(picture.Data, picture.Width, picture.Height);
            return new(picture.Width, picture.Height, picture.Data) { Name = name };
        }
        catch (Exception exception)
        {
            Log.Error($"The picture \"{name}\" can't be read: {exception.Message}");
            return null;
        }
    }

    public byte[] EncodePng()
    {
        byte[] rows = (byte[])Pixels.Clone();
        FlipRows(rows, Width, Height);
        using var file = new MemoryStream();
        new ImageWriter().WritePng(rows, Width, Height, StbImageWriteSharp.ColorComponents.RedGreenBlueAlpha, file);
        return file.ToArray();
    }

    // Files begin with the top row, textures with the bottom one.
    static void FlipRows(byte[] pixels, int width, int height)
    {
        int stride = width * 4;
        var row = new byte[stride];
        for (int low = 0, high = height - 1; low < high; low++, high--)
        {
            var lower = pixels.AsSpan(low * stride, stride);
            var upper = pixels.AsSpan(high * stride, stride);
            lower.CopyTo(row);
            upper.CopyTo(lower);
            row.CopyTo(upper);
        }
    }

    /// <summary>The uploaded twin, once it was shown.</summary>
    internal GpuTexture? Gpu;

    public void Apply() => Version++;

    public void Resize(int width, int height, byte[] pixels)
    {
        (Width, Height, Pixels) = (width, height, pixels);
        Version++;
    }

    private protected override void Released()
    {
        Gpu?.Free();
        Gpu = null;
    }
}
