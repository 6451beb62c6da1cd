using System.Runtime.InteropServices;
using StbImageSharp;

namespace Pavuro.Engine;

/// <summary>A picture that materials and widgets show. Pixels start at the lower left, four bytes each: red, green, blue, alpha.</summary>
public class Texture : Asset
{
    int width, height;
    byte[] pixels;

    /// <summary>Where the picture lies, until it becomes another one.</summary>
    string? file;

    /// <summary>The file has to be read before somebody looks at the pixels.</summary>
    bool isOnDisk;

    public Texture(int width, int height, byte[]? pixels = null)
    {
        this.width = width;
        this.height = height;
        this.pixels = pixels ?? new byte[width * height * 4];
    }

    /// <summary>
    /// For cameras to draw into. All such pictures are looked up in one way, or the interface would have to be compiled anew for some.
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
            // They may become others.
            file = null;
            return found;
        }
    }

    /// <summary>Nobody asks for the pixels once the card has them.</summary>
    public bool IsOnlyShown { get; set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Repeat;

    public int Anisotropy { get; set; } = 1;

    /// <summary>Smaller pictures for the distance, made when it is uploaded.</summary>
    public bool Mipmaps { get; set; }

    /// <summary>
    /// Pictures of one size, one above the other, among which a shader chooses with a sampler2DArray. They don't run into each other,
    /// however small they are shown. 1: an ordinary picture.
    /// </summary>
    public int Layers { get; init; } = 1;

    internal int Version { get; private set; }

    /// <summary>The smaller pictures, each half as wide as the one before; null when the card makes them.</summary>
    internal byte[][]? Smaller { get; private set; }

    /// <summary>The uploaded twin, once it was shown.</summary>
    internal GpuTexture? Gpu;

    /// <summary>
    /// A picture file that is read when somebody first looks at it. What is missing or broken shows as a chequered square, with one line in
    /// the log.
    /// </summary>
    internal static Texture Open(string file) => new(file);

    /// <summary>Makes a texture of a PNG or JPEG picture. Null, with a line in the log, when it is neither.</summary>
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
            // What the decoder says may quote the file's own bytes.
            Log.Error($"The picture \"{name}\" can't be read: it is damaged, or neither PNG nor JPEG.");
            return null;
        }
    }

    public void Apply() => (Smaller, Version) = (null, Version + 1);

    /// <summary>
    /// Makes the smaller pictures now, on whichever thread this is called. The card would need long for those of many layers, while
    /// the game waits.
    /// </summary>
    public void MakeMipmaps() => (Mipmaps, Smaller) = (true, [.. Halves()]);

    /// <summary>The picture at half its size, then at a quarter, down to a single pixel.</summary>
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

    /// <summary>Takes over the pixels of another picture, which must have as many layers.</summary>
    public void BecomeLike(Texture other)
    {
        if (other.Layers != Layers)
            throw new ArgumentException($"A picture with {other.Layers} layers can't take the place of one with {Layers}.");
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

    /// <summary>The pixels for whoever leaves them as they are.</summary>
    public ReadOnlySpan<byte> ViewPixels() => Read().pixels;

    /// <summary>The card has it. Whoever asks for the pixels all the same waits for the disk.</summary>
    internal void Forget()
    {
        if (file is null && !IsOnlyShown)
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
            Log.Error($"The picture \"{Name}\" can't be read: {exception.Message}");
        }
        file = null;
        (width, height, pixels, Filter) = (2, 2, [255, 0, 255, 255, 26, 0, 26, 255, 26, 0, 26, 255, 255, 0, 255, 255], TextureFilter.Point);
        return this;
    }

    /// <summary>As <see cref="Halve"/>, where each pixel covers exactly four: two colours at a time, with room between them.</summary>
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

    /// <summary>Each pixel is the mean of those that it covers.</summary>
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

    private protected override void Released()
    {
        Gpu?.Free();
        Gpu = null;
        // Whoever still holds the texture doesn't hold its megabytes.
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
