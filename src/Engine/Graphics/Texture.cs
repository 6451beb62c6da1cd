using System.Runtime.InteropServices;
using StbImageSharp;

namespace Pavuro.Engine;

/// <summary>
/// An image for materials and interface elements. Pixels start at the lower left, with four bytes each: red, green, blue, alpha.
/// </summary>
public class Texture : Asset
{
    int width, height;
    byte[] pixels;

    /// <summary>The source file. Null after the pixels have been changed.</summary>
    string? file;

    /// <summary>Whether the file must be read before the pixels can be used.</summary>
    bool isOnDisk;

    public Texture(int width, int height, byte[]? pixels = null)
    {
        this.width = width;
        this.height = height;
        this.pixels = pixels ?? new byte[width * height * 4];
    }

    /// <summary>
    /// For cameras to draw into. All these textures have the same settings. Otherwise, the interface's shader would have to be compiled
    /// again for some of them.
    /// </summary>
    private protected Texture(int width, int height, bool _) =>
        (this.width, this.height, pixels, Wrap) = (width, height, [], TextureWrap.Clamp);

    Texture(string file)
    {
        (this.file, isOnDisk, pixels) = (file, true, []);
        (Name, Mipmaps, Filter) = (Path.GetFileNameWithoutExtension(file), true, TextureFilter.Trilinear);
    }

    public int Width => width > 0 ? width : Read().width;

    public int Height => height > 0 ? height : Read().height;

    /// <summary>Call <see cref="Apply"/> after changing them.</summary>
    public byte[] Pixels
    {
        get
        {
            byte[] found = Read().pixels;
            // The caller may change them.
            file = null;
            return found;
        }
    }

    /// <summary>Whether the pixels are no longer needed after they have been uploaded to the GPU.</summary>
    public bool IsGpuOnly { get; set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Repeat;

    public int Anisotropy { get; set; } = 1;

    /// <summary>Whether to create smaller versions for distant objects when it is uploaded.</summary>
    public bool Mipmaps { get; set; }

    /// <summary>
    /// The number of images of the same size, one above the other, from which a shader selects with a sampler2DArray. They don't bleed into
    /// each other at any size. 1: an ordinary texture.
    /// </summary>
    public int Layers { get; init; } = 1;

    internal int Version { get; private set; }

    /// <summary>The mipmaps, each half as wide as the previous one. Null if the GPU creates them.</summary>
    internal byte[][]? Smaller { get; private set; }

    /// <summary>The uploaded copy. Null until the texture is displayed.</summary>
    internal GpuTexture? Gpu;

    /// <summary>
    /// Opens an image file, which is read on first use. If it is missing or broken, this is logged once, and a checkered square is
    /// displayed.
    /// </summary>
    internal static Texture Open(string file) => new(file);

    /// <summary>Creates a texture from a PNG or JPEG file. Logs an error and returns null if it is neither.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> file, string name = "")
    {
        try
        {
            var picture = ImageResult.FromMemory(file.ToArray(), ColorComponents.RedGreenBlueAlpha);
            FlipRows(picture.Data, picture.Width, picture.Height);
            return new(picture.Width, picture.Height, picture.Data) { Name = name };
        }
        catch (Exception)
        {
            // The decoder's message isn't logged, because it may quote the file's content.
            Log.Error($"Can't read the image \"{name}\": it is damaged, or neither PNG nor JPEG.");
            return null;
        }
    }

    public void Apply() => (Smaller, Version) = (null, Version + 1);

    /// <summary>
    /// Immediately creates the mipmaps, on the calling thread. For textures with many layers, the GPU would take long while the game waits.
    /// </summary>
    public void MakeMipmaps() => (Mipmaps, Smaller) = (true, [.. Halves()]);

    /// <summary>The image at half its size, then at a quarter, down to a single pixel.</summary>
    internal IEnumerable<byte[]> Halves()
    {
        byte[] larger = Read().pixels;
        for (int width = Width, height = Height / Layers; width > 1 || height > 1;)
        {
            int nextWidth = Math.Max(1, width / 2), nextHeight = Math.Max(1, height / 2);
            larger = width % 2 == 0 && height % 2 == 0 ? HalveEven(larger, width) : Halve(larger, width, height, nextWidth, nextHeight);
            yield return larger;
            (width, height) = (nextWidth, nextHeight);
        }
    }

    public void Resize(int width, int height, byte[] pixels)
    {
        (this.width, this.height, this.pixels, file, isOnDisk) = (width, height, pixels, null, false);
        Apply();
    }

    /// <summary>Takes over the pixels of another texture, which must have the same number of layers.</summary>
    public void BecomeLike(Texture other)
    {
        if (other.Layers != Layers)
            throw new ArgumentException($"Can't replace a texture with {Layers} layers by one with {other.Layers}.");
        Resize(other.Width, other.Height, other.Pixels);
        (Smaller, Mipmaps) = (other.Smaller, other.Mipmaps);
    }

    public byte[] EncodePng() => PngWriter.Write(Read().pixels, Width, Height);

    internal byte[] TopRowFirst()
    {
        byte[] rows = (byte[])Read().pixels.Clone();
        FlipRows(rows, Width, Height);
        return rows;
    }

    /// <summary>The pixels, for callers that don't change them.</summary>
    public ReadOnlySpan<byte> ViewPixels() => Read().pixels;

    /// <summary>Called after the upload. If the pixels are needed later, the file is read again.</summary>
    internal void Forget()
    {
        if (file is null && !IsGpuOnly)
            return;
        (pixels, Smaller, isOnDisk) = ([], null, file is not null);
    }

    Texture Read()
    {
        if (!isOnDisk)
            return this;
        isOnDisk = false;
        string path = file!;
        try
        {
            if (Decode(File.ReadAllBytes(path), Name) is { } picture)
            {
                (width, height, pixels) = (picture.width, picture.height, picture.pixels);
                return this;
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Can't read the image \"{Name}\": {exception.Message}");
        }
        file = null;
        (width, height, pixels, Filter) = (2, 2, [255, 0, 255, 255, 26, 0, 26, 255, 26, 0, 26, 255, 255, 0, 255, 255], TextureFilter.Point);
        return this;
    }

    /// <summary>
    /// Like <see cref="Halve"/>, if each pixel covers exactly four. Processes two color channels at the same time, with space between them
    /// for the sums.
    /// </summary>
    static byte[] HalveEven(byte[] larger, int width)
    {
        const uint Every2nd = 0x00ff00ff, Half = 0x00020002;
        byte[] next = new byte[larger.Length / 4];
        var from = MemoryMarshal.Cast<byte, uint>(larger.AsSpan());
        var to = MemoryMarshal.Cast<byte, uint>(next.AsSpan());
        for (int at = 0; at < to.Length;)
        {
            var lower = from[..width];
            var upper = from[width..(2 * width)];
            for (int x = 0; x < width; x += 2)
            {
                uint a = lower[x], b = lower[x + 1], c = upper[x], d = upper[x + 1];
                uint even = (a & Every2nd) + (b & Every2nd) + (c & Every2nd) + (d & Every2nd) + Half,
                    odd = (a >> 8 & Every2nd) + (b >> 8 & Every2nd) + (c >> 8 & Every2nd) + (d >> 8 & Every2nd) + Half;
                to[at++] = even >> 2 & Every2nd | (odd >> 2 & Every2nd) << 8;
            }
            from = from[(2 * width)..];
        }
        return next;
    }

    /// <summary>Each pixel is the average of those that it covers.</summary>
    byte[] Halve(byte[] larger, int width, int height, int nextWidth, int nextHeight)
    {
        byte[] next = new byte[nextWidth * nextHeight * Layers * 4];
        for (int row = 0, at = 0; row < nextHeight * Layers; row++)
        {
            int y = row % nextHeight, first = row / nextHeight * height;
            int bottom = first + y * height / nextHeight, top = first + ((y + 1) * height + nextHeight - 1) / nextHeight;
            for (int x = 0; x < nextWidth; x++)
            {
                int left = x * width / nextWidth, right = ((x + 1) * width + nextWidth - 1) / nextWidth,
                    count = (top - bottom) * (right - left);
                for (int channel = 0; channel < 4; channel++)
                {
                    int sum = count / 2;
                    for (int fromY = bottom; fromY < top; fromY++)
                        for (int fromX = left; fromX < right; fromX++)
                            sum += larger[(fromY * width + fromX) * 4 + channel];
                    next[at++] = (byte)(sum / count);
                }
            }
        }
        return next;
    }

    // Files start with the top row, textures with the bottom row.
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

    private protected override void Released()
    {
        Gpu?.Free();
        Gpu = null;
        // Remaining references to the texture must not keep megabytes in memory.
        (pixels, file, isOnDisk) = ([], null, false);
    }
}

public enum TextureFilter
{
    Point,
    Bilinear,
    Trilinear,
}

public enum TextureWrap
{
    Repeat,
    Clamp,
}
