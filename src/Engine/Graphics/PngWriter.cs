/*
 * Turns raw four-byte pixels into a complete PNG held in memory. Write picks three or four
 * channels, then appends the signature, header, image data and end mark in the order the format
 * demands. Compress filters and packs the rows, and Add frames each chunk with its length and
 * checksum.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace Pavuro.Engine;

/// <summary>Writes small PNG files, because players wait while their images are uploaded in pieces.</summary>
static class PngWriter
{
    const byte BitsPerChannel = 8, Colors = 2, ColorsAndAlpha = 6, DifferenceToTheLeft = 1;

    static readonly byte[] signature = [0x89, .. "PNG\r\n"u8, 0x1A, (byte)'\n'];

    /// <summary>
    /// Remainders for each byte value, so that Check needs one lookup per byte instead of eight bit
    /// steps. For 128, seven shifts leave 1, and the eighth gives 0xEDB88320.
    /// </summary>
    static readonly uint[] checks = [.. Enumerable.Range(0, 256).Select(static value =>
    {
        uint check = (uint)value;
        for (int bit = 0; bit < 8; bit++)
            check = check >> 1 ^ (check & 1) * 0xEDB88320;
        return check;
    })];

    /// <param name="pixels">Four bytes each, from the lower left.</param>
    internal static byte[] Write(ReadOnlySpan<byte> pixels, int width, int height)
    {
        int channels = IsOpaque(pixels) ? 3 : 4;
        Span<byte> header = stackalloc byte[13];
        // Bytes 10 to 12 stay zero: standard compression and filtering, no interlacing.
        header.Clear();
        BinaryPrimitives.WriteInt32BigEndian(header, width);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], height);
        (header[8], header[9]) = (BitsPerChannel, channels == 3 ? Colors : ColorsAndAlpha);
        using var file = new MemoryStream();
        file.Write(signature);
        Add(file, "IHDR"u8, header);
        Add(file, "IDAT"u8, Compress(pixels, width, height, channels));
        Add(file, "IEND"u8, []);
        return file.ToArray();
    }

    static bool IsOpaque(ReadOnlySpan<byte> pixels)
    {
        for (int alpha = 3; alpha < pixels.Length; alpha += 4)
            if (pixels[alpha] != byte.MaxValue)
                return false;
        return true;
    }

    /// <summary>Starts with the top row. Each pixel is stored as the difference from the previous one, which compresses best.</summary>
    static ReadOnlySpan<byte> Compress(ReadOnlySpan<byte> pixels, int width, int height, int channels)
    {
        using var packed = new MemoryStream();
        // Must be disposed before the result is read, because that writes the last compressed
        // bytes. leaveOpen keeps the length readable afterwards.
        using (var packer = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
        {
            byte[] row = new byte[1 + width * channels];
            row[0] = DifferenceToTheLeft;
            for (int y = height - 1; y >= 0; y--)
            {
                var line = pixels.Slice(y * width * 4, width * 4);
                // Differences wrap at 256: 10 after 250 is stored as 16, and the reader gets 10
                // back from 266. The first pixel is stored unchanged.
                for (int x = 0; x < width; x++)
                    for (int channel = 0; channel < channels; channel++)
                        row[1 + x * channels + channel] = (byte)(line[x * 4 + channel] - (x > 0 ? line[(x - 1) * 4 + channel] : 0));
                packer.Write(row);
            }
        }
        return packed.GetBuffer().AsSpan(0, (int)packed.Length);
    }

    static void Add(MemoryStream file, ReadOnlySpan<byte> name, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(name);
        file.Write(data);
        // Covers name and data but not the length. It starts with all bits set and is inverted at
        // the end, as PNG requires.
        BinaryPrimitives.WriteUInt32BigEndian(number, ~Check(Check(uint.MaxValue, name), data));
        file.Write(number);
    }

    static uint Check(uint check, ReadOnlySpan<byte> data)
    {
        foreach (byte value in data)
            check = checks[(byte)(check ^ value)] ^ check >> 8;
        return check;
    }
}
