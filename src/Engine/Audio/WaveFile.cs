/*
 * Turns the bytes of a wave file into 16-bit samples for an AudioClip. Read walks through the
 * chunks, remembers the format from "fmt " and stops at the first "data" chunk, whose bytes
 * Convert scales to shorts. The format must therefore come before the sound; other chunks are
 * skipped.
 */
using System.Buffers.Binary;

namespace Pavuro.Engine;

/// <summary>Reads uncompressed .wav files: 8, 16, 24 or 32 bits, integer or floating point, one or two channels.</summary>
public static class WaveFile
{
    const int WholeNumbers = 1, Fractions = 3, Extended = 0xfffe;

    /// <summary>Throws <see cref="InvalidDataException"/> if the file is truncated or of another type.</summary>
    public static AudioClip Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file[..4].SequenceEqual("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("This isn't a wave file.");
        int kind = 0, channels = 0, frequency = 0, bits = 0;
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            var name = rest[..4];
            // As a long, so that adding the 8 header bytes can't overflow for sizes near 4 GB.
            // Body is cut off where the file ends.
            long size = BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]);
            var body = rest[8..(int)Math.Min(rest.Length, 8 + size)];
            if (name.SequenceEqual("fmt "u8) && body.Length >= 16)
            {
                kind = BinaryPrimitives.ReadUInt16LittleEndian(body);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(body[2..]);
                frequency = BinaryPrimitives.ReadInt32LittleEndian(body[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(body[14..]);
                // The extended format keeps its actual code in the first two bytes of the
                // subformat at offset 24.
                if (kind == Extended && body.Length >= 26)
                    kind = BinaryPrimitives.ReadUInt16LittleEndian(body[24..]);
            }
            else if (name.SequenceEqual("data"u8))
            {
                // Without an earlier format chunk, kind is still 0 and the file is rejected here.
                bool isKnown = kind == WholeNumbers && bits is 8 or 16 or 24 or 32 || kind == Fractions && bits == 32;
                if (!isKnown || channels is not (1 or 2) || frequency is < 1000 or > 384000)
                    throw new InvalidDataException(
                        $"Unsupported wave file: format {kind}, {bits} bits, {channels} channels, {frequency} Hz.");
                return new(channels, frequency, Convert(body, kind, bits, channels));
            }
            // Chunks are aligned to even positions.
            rest = rest[(int)Math.Min(rest.Length, 8 + size + size % 2)..];
        }
        throw new InvalidDataException("This wave file contains no sound.");
    }

    static short[] Convert(ReadOnlySpan<byte> body, int kind, int bits, int channels)
    {
        // Counts the samples of both channels together and drops an incomplete last frame: 10
        // bytes of 16-bit stereo give 10 / 4 * 2 = 4.
        int width = bits / 8, count = body.Length / (width * channels) * channels;
        var samples = new short[count];
        for (int i = 0; i < count; i++)
        {
            var value = body[(i * width)..];
            // Fractions are clamped first, because louder values would overflow a short. Single
            // bytes are unsigned with silence at 128, so 0 becomes -32768 and 255 becomes 32512.
            samples[i] = kind == Fractions
                ? (short)(Math.Clamp(BinaryPrimitives.ReadSingleLittleEndian(value), -1, 1) * short.MaxValue)
                : width == 1 ? (short)((value[0] - 128) << 8)
                // Use the upper two bytes of longer samples.
                : BinaryPrimitives.ReadInt16LittleEndian(value[(width - 2)..]);
        }
        return samples;
    }
}
