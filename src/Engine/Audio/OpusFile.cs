using System.Buffers.Binary;
using Concentus;
using Concentus.Structs;

namespace Pavuro.Engine;

/// <summary>A long sound in the compressed form of an .opus file. It is decoded during playback.</summary>
sealed class OpusFile
{
    internal const int Frequency = 48000;

    /// <summary>The first two packets contain metadata.</summary>
    const int Page = 27, Headers = 2, MaxPacketSamples = 5760;

    readonly byte[] packets;
    // The end of each packet, and the first sample after it.
    readonly List<(int Byte, int Sample)> ends = [];
    readonly int skipped;

    // Don't use a library of the machine, because its version is unknown.
    static OpusFile() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    OpusFile(ReadOnlySpan<byte> file)
    {
        using var all = new MemoryStream(file.Length);
        int begun = 0, samples = 0;
        long last = 0;
        while (!file.IsEmpty)
        {
            if (file.Length < Page || !file.StartsWith("OggS"u8) || file.Length < Page + file[Page - 1])
                throw new InvalidDataException("This .opus file is damaged.");
            last = Math.Max(last, BinaryPrimitives.ReadInt64LittleEndian(file[6..]));
            var lengths = file.Slice(Page, file[Page - 1]);
            file = file[(Page + lengths.Length)..];
            foreach (byte length in lengths)
            {
                if (file.Length < length)
                    throw new InvalidDataException("This .opus file ends too early.");
                all.Write(file[..length]);
                file = file[length..];
                // A segment of 255 bytes continues in the next one.
                if (length == 255)
                    continue;
                var packet = all.GetBuffer().AsSpan(begun, (int)all.Length - begun);
                if (ends.Count >= Headers && packet.Length > 0)
                    samples += Math.Max(0, OpusPacketInfo.GetNumSamples(packet, Frequency));
                ends.Add((begun = (int)all.Length, samples));
            }
        }
        packets = all.ToArray();
        if (ends.Count < Headers || ends[0].Byte < 19 || !packets.AsSpan().StartsWith("OpusHead"u8) || packets[9] is not (1 or 2))
            throw new InvalidDataException("This .opus file contains no sound that can be read.");
        (Channels, skipped) = (packets[9], BinaryPrimitives.ReadUInt16LittleEndian(packets.AsSpan(10)));
        SampleCount = (int)Math.Clamp(last - skipped, 0, Math.Max(0, samples - skipped));
    }

    internal int Channels { get; }

    /// <summary>The number of samples in each channel.</summary>
    internal int SampleCount { get; }

    /// <summary>Throws <see cref="InvalidDataException"/> if the file is damaged or of another type.</summary>
    internal static OpusFile Read(ReadOnlySpan<byte> file) => new(file);

    /// <summary>Decodes the sound from any position. Each reader has its own position.</summary>
    internal sealed class Reader(OpusFile file, bool mono)
    {
        // The decoder needs this many samples before the requested position to produce correct sound.
        const int WarmupSamples = Frequency * 8 / 100;

        readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(Frequency, mono ? 1 : file.Channels);
        readonly short[] unpacked = new short[MaxPacketSamples * 2];
        int packet, first, end, position;

        internal int Channels => mono ? 1 : file.Channels;

        internal void Seek(int sample)
        {
            position = Math.Clamp(sample, 0, file.SampleCount);
            int from = Math.Max(0, position + file.skipped - WarmupSamples);
            packet = file.ends.FindIndex(end => end.Sample > from);
            first = end = 0;
            decoder.ResetState();
        }

        /// <summary>Fills the buffer, except at the end of the sound. Returns the number of samples in each channel.</summary>
        internal int Read(Span<short> samples)
        {
            int count = 0, wanted = samples.Length / Channels;
            while (count < wanted && position < file.SampleCount)
            {
                int start = position + file.skipped;
                while (start >= end)
                    Unpack();
                int taken = Math.Min(Math.Min(wanted - count, end - start), file.SampleCount - position);
                unpacked.AsSpan((start - first) * Channels, taken * Channels).CopyTo(samples[(count * Channels)..]);
                (count, position) = (count + taken, position + taken);
            }
            return count;
        }

        void Unpack()
        {
            (int from, first) = file.ends[packet - 1];
            (int until, end) = file.ends[packet++];
            try
            {
                if (end > first)
                    decoder.Decode(file.packets.AsSpan(from, until - from), unpacked, MaxPacketSamples, false);
            }
            catch (Exception exception) when (exception is OpusException or ArgumentException or IndexOutOfRangeException)
            {
                // Replace a damaged packet with silence.
                Array.Clear(unpacked);
            }
        }
    }
}
