using System.Numerics;
using StbImageWriteSharp;

namespace Pavuro.Painter;

/// <summary>
/// A square image, painted in layers at several times its final size. Besides its color, every pixel has a height, from which
/// <see cref="Light"/> paints highlights and shadows. The unit of heights is the width of the image.
/// </summary>
/// <param name="repeats">Whether shapes that cross an edge continue at the opposite one.</param>
sealed class Canvas(int size, bool repeats = false)
{
    readonly Vector4[] pixels = new Vector4[size * size];
    readonly float[] heights = new float[size * size];

    /// <summary>Computes every pixel from its position and current color.</summary>
    public void Each(Func<Vector2, Color, Color> paint)
    {
        for (var i = 0; i < pixels.Length; i++)
        {
            var was = pixels[i];
            var now = paint(Place(i), new(new(was.X, was.Y, was.Z), was.W));
            pixels[i] = new(now.Rgb, now.Alpha);
        }
    }

    public void Fill(Color color) => Each((_, _) => color);

    public void Raise(Func<Vector2, float> height)
    {
        for (var i = 0; i < heights.Length; i++)
            heights[i] += height(Place(i));
    }

    /// <summary>Draws a shape over the image.</summary>
    /// <param name="soft">Width of its edge. 0 is as sharp as the pixels allow.</param>
    /// <param name="raise">Height of the shape. Negative for a dent.</param>
    /// <param name="bevel">Width of the rounded border over which it rises.</param>
    public void Draw(Shape shape, Color color, float soft = 0, float raise = 0, float bevel = 0.02f)
    {
        soft = Math.Max(soft, 1f / size);
        int left = (int)MathF.Floor((shape.Min.X - soft) * size), right = (int)MathF.Ceiling((shape.Max.X + soft) * size);
        int top = (int)MathF.Floor((shape.Min.Y - soft) * size), bottom = (int)MathF.Ceiling((shape.Max.Y + soft) * size);
        if (!repeats)
            (left, right, top, bottom) = (Math.Max(left, 0), Math.Min(right, size - 1), Math.Max(top, 0), Math.Min(bottom, size - 1));
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var distance = shape.Distance(new Vector2(x + 0.5f, y + 0.5f) / size);
                if (distance > soft / 2)
                    continue;
                var i = (y % size + size) % size * size + (x % size + size) % size;
                Over(ref pixels[i], color, Smooth(0.5f - distance / soft));
                if (raise != 0)
                    heights[i] += raise * Dome(-distance / bevel);
            }
    }

    /// <summary>Lights the heights from the upper left.</summary>
    /// <param name="relief">Strength of light and shadow on slopes.</param>
    /// <param name="crevice">Strength of the shadow where the surroundings are higher.</param>
    public void Light(float relief = 0.5f, float crevice = 0.5f)
    {
        var surface = Blurred(heights, size / 250);
        var around = Blurred(heights, size / 30);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var i = y * size + x;
                var slope = (surface[Beside(x + 1, y + 1)] - surface[Beside(x - 1, y - 1)]) * size / 2.8f;
                var deep = Math.Max(0, around[i] - surface[i]) * 40;
                var light = Math.Clamp(slope, -1, 1) * relief - Math.Min(deep, 1) * crevice;
                ref var pixel = ref pixels[i];
                pixel = new(new Color(new(pixel.X, pixel.Y, pixel.Z)).Lit(light).Rgb, pixel.W);
            }
    }

    /// <summary>Returns the finished image, scaled down. Repeating images continue in the border.</summary>
    public byte[] Pixels(int width, int border = 0)
    {
        var step = size / (width - 2 * border);
        var result = new byte[width * width * 4];
        for (var y = 0; y < width; y++)
            for (var x = 0; x < width; x++)
            {
                var sum = Vector4.Zero;
                for (var i = 0; i < step * step; i++)
                {
                    var pixel = pixels[Beside((x - border) * step + i % step, (y - border) * step + i / step)];
                    sum += new Vector4(pixel.X * pixel.W, pixel.Y * pixel.W, pixel.Z * pixel.W, pixel.W);
                }
                // Transparent pixels stay white, so that scaling doesn't create dark edges.
                var color = sum.W > 0 ? new Vector3(sum.X, sum.Y, sum.Z) / sum.W : Vector3.One;
                var at = (y * width + x) * 4;
                (result[at], result[at + 1], result[at + 2]) = (Byte(color.X), Byte(color.Y), Byte(color.Z));
                result[at + 3] = Byte(sum.W / (step * step));
            }
        return result;
    }

    public void Save(string path, int width) => Save(path, Pixels(width), width);

    public static void Save(string path, byte[] pixels, int width)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = File.Create(path);
        new ImageWriter().WritePng(pixels, width, pixels.Length / width / 4, ColorComponents.RedGreenBlueAlpha, file);
    }

    public static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>Rises from 0 like the side of a dome, and is flat above 1.</summary>
    public static float Dome(float t)
    {
        t = 1 - Math.Clamp(t, 0, 1);
        return MathF.Sqrt(1 - t * t);
    }

    static void Over(ref Vector4 pixel, Color color, float cover)
    {
        var alpha = color.Alpha * cover;
        var whole = alpha + pixel.W * (1 - alpha);
        if (whole <= 0)
            return;
        var rgb = (color.Rgb * alpha + new Vector3(pixel.X, pixel.Y, pixel.Z) * pixel.W * (1 - alpha)) / whole;
        pixel = new(rgb, whole);
    }

    float[] Blurred(float[] source, int radius)
    {
        // Two passes of a box blur in each direction look enough like a soft blur.
        for (var pass = 0; pass < 4; pass++)
        {
            var result = new float[source.Length];
            for (var line = 0; line < size; line++)
            {
                float sum = 0;
                int At(int along) => pass % 2 == 0 ? Beside(along, line) : Beside(line, along);
                for (var i = -radius; i <= radius; i++)
                    sum += source[At(i)];
                for (var i = 0; i < size; i++)
                {
                    result[At(i)] = sum / (2 * radius + 1);
                    sum += source[At(i + radius + 1)] - source[At(i - radius)];
                }
            }
            source = result;
        }
        return source;
    }

    int Beside(int x, int y) => repeats
        ? (y % size + size) % size * size + (x % size + size) % size
        : Math.Clamp(y, 0, size - 1) * size + Math.Clamp(x, 0, size - 1);

    Vector2 Place(int i) => new Vector2(i % size + 0.5f, i / size + 0.5f) / size;

    static byte Byte(float value) => (byte)Math.Clamp(value * 255 + 0.5f, 0, 255);
}
