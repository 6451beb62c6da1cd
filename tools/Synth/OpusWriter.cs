/*
 * Turns a pair of sounds into a stereo Opus stream in an Ogg file. Save resamples both, writes the
 * two header pages and then feeds the encoder frame by frame, while its local function Write wraps
 * collected packets into numbered pages with checksums. The audio is led in by the end of the
 * loop, and the header tells the player to skip that part.
 */
using Concentus;
using Concentus.Enums;

namespace Pavuro.Synth;

/// <summary>Encodes long sounds as .opus files that any player supports.</summary>
static class OpusWriter
{
    /// <summary>
    /// A frame is 960 samples or 20 milliseconds, so a full page holds one second.
    /// </summary>
    const int Rate = 48000, Frame = Rate / 50, BitsASecond = 48000, FramesAPage = 50;

    /// <summary>For seamless loops: the decoder needs this much of the end before it starts at the beginning.</summary>
    const int Warming = 4 * Frame;

    const int First = 2, Last = 4;

    static readonly uint[] checksums = [.. Enumerable.Range(0, 256).Select(value =>
    {
        var sum = (uint)value << 24;
        // The top bit, 0 or 1, decides whether the polynomial is applied. Entry 1 reaches the top
        // after seven shifts and ends as 0x04c11db7.
        for (var bit = 0; bit < 8; bit++)
            sum = sum << 1 ^ (sum >> 31) * 0x04c11db7;
        return sum;
    })];

    public static void Save(string path, Sound left, Sound right)
    {
        // Both sounds need the same length, since the left one sets it for both.
        float[][] ears = [left.At(Rate), right.At(Rate)];
        var length = ears[0].Length;
        var encoder = OpusCodecFactory.CreateEncoder(Rate, ears.Length, OpusApplication.OPUS_APPLICATION_AUDIO);
        (encoder.Bitrate, encoder.UseVBR, encoder.Complexity, encoder.SignalType) = (BitsASecond, true, 10, OpusSignal.OPUS_SIGNAL_MUSIC);
        var skipped = Warming + encoder.Lookahead;

        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = File.Create(path);
        var pages = 0;
        Write(First, 0, [[.. "OpusHead"u8, 1, (byte)ears.Length, .. BitConverter.GetBytes((short)skipped),
            .. BitConverter.GetBytes(Rate), 0, 0, 0]]);
        // The 6 is the number of bytes in the name after it.
        Write(0, 0, [[.. "OpusTags"u8, 6, 0, 0, 0, .. "Pavuro"u8, 0, 0, 0, 0]]);
        var packets = new List<byte[]>();
        var (samples, packet) = (new float[Frame * ears.Length], new byte[4000]);
        var whole = skipped + length;
        for (var end = Frame; end < whole + Frame; end += Frame)
        {
            // Starts 3840 samples before the end of the loop and wraps around. Adding the length
            // keeps the index from going negative, provided that the loop has at least 3840
            // samples.
            for (var i = 0; i < samples.Length; i++)
                samples[i] = ears[i % 2][(end - Frame + i / 2 - Warming + length) % length];
            packets.Add(packet[..encoder.Encode(samples, Frame, packet, packet.Length)]);
            if (end < whole && packets.Count < FramesAPage)
                continue;
            // The last page states the true end, so that players drop the padding: with a whole of
            // 10000, eleven frames give 10560 samples, and 560 are cut.
            Write(end < whole ? 0 : Last, Math.Min(end, whole), packets);
            packets.Clear();
        }

        void Write(int kind, long samples, List<byte[]> packets)
        {
            // A length is a run of 255s closed by a smaller number: 600 becomes 255, 255, 90, and
            // 255 becomes 255, 0.
            byte[] lengths =
                [.. packets.SelectMany(packet => Enumerable.Repeat((byte)255, packet.Length / 255).Append((byte)(packet.Length % 255)))];
            byte[] page =
            [
                .. "OggS"u8, 0, (byte)kind, .. BitConverter.GetBytes(samples), 1, 0, 0, 0, .. BitConverter.GetBytes(pages++), 0, 0, 0, 0,
                (byte)lengths.Length, .. lengths, .. packets.SelectMany(packet => packet),
            ];
            // The checksum is taken while its own four bytes, at offset 22, are still zero.
            BitConverter.GetBytes(page.Aggregate(0u, (sum, value) => sum << 8 ^ checksums[sum >> 24 ^ value])).CopyTo(page, 22);
            file.Write(page);
        }
    }
}
