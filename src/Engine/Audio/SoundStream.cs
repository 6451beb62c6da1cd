using Silk.NET.OpenAL;

namespace Pavuro.Engine;

/// <summary>
/// Streams a compressed sound to a voice in pieces. They are decoded in the background, about a second before they are played.
/// </summary>
sealed unsafe class SoundStream
{
    const int Pieces = 5;
    const float PieceLength = 0.2f;

    readonly AL al;
    readonly uint source;
    readonly AudioClip clip;
    readonly OpusFile.Reader reader;
    readonly BufferFormat format;
    readonly short[] samples;
    readonly uint[] buffers = new uint[Pieces];
    readonly Stack<uint> free;
    Task<int> next;

    /// <param name="seconds">The start position.</param>
    internal SoundStream(AL al, uint source, AudioClip clip, bool mono, bool loops, double seconds)
    {
        (this.al, this.source, this.clip) = (al, source, clip);
        reader = new(clip.Packed!, mono);
        format = reader.Channels == 1 ? BufferFormat.Mono16 : BufferFormat.Stereo16;
        samples = new short[(int)(PieceLength * clip.Frequency) * reader.Channels];
        for (int i = 0; i < Pieces; i++)
            buffers[i] = al.GenBuffer();
        free = new(buffers);
        next = Task.Run(() =>
        {
            reader.Seek((int)(seconds * clip.Frequency));
            return Unpack(loops);
        });
        Feed(loops);
    }

    /// <summary>Whether the end of the sound has been reached.</summary>
    internal bool IsOver { get; private set; }

    /// <summary>Queues enough sound for the next frame and longer.</summary>
    internal void Feed(bool loops)
    {
        al.GetSourceProperty(source, GetSourceInteger.BuffersProcessed, out int played);
        uint buffer;
        for (; played > 0; played--)
        {
            al.SourceUnqueueBuffers(source, 1, &buffer);
            free.Push(buffer);
        }
        // Wait for the decoder only if the voice would run out of data.
        while (!IsOver && free.Count > 0 && (next.IsCompleted || free.Count >= Pieces - 1))
        {
            int count = next.Result;
            IsOver = count == 0;
            if (IsOver)
                return;
            buffer = free.Pop();
            fixed (short* start = samples)
                al.BufferData(buffer, format, start, count * reader.Channels * sizeof(short), clip.Frequency);
            al.SourceQueueBuffers(source, 1, &buffer);
            next = Task.Run(() => Unpack(loops));
        }
    }

    /// <summary>The voice must have released the buffers.</summary>
    internal void Close()
    {
        foreach (uint buffer in buffers)
            al.DeleteBuffer(buffer);
    }

    int Unpack(bool loops)
    {
        int count = reader.Read(samples);
        if (count > 0 || !loops)
            return count;
        reader.Seek(0);
        return reader.Read(samples);
    }
}
