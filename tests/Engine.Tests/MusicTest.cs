/*
 * Checks the game's compressed music and its playback. Unpack decodes the left channel of a file,
 * and FaultOf searches those samples for clipping and for a click where the end meets the start.
 * Another test plays a piece through a sound card in memory and compares the result with the
 * decoded samples. The last one feeds in damaged files.
 */
namespace Pavuro.Engine.Tests;

/// <summary>Long sounds, including the game's music.</summary>
public sealed class MusicTest : EngineTest
{
    /// <summary>
    /// Lists the folder's files, so a new piece is tested without a change here.
    /// </summary>
    public static TheoryData<string> Pieces =>
        [.. Directory.GetFiles(Folder, "*.opus").Select(file => Path.GetFileNameWithoutExtension(file))];

    static string Folder => Path.Combine(Assets.Folder, "sounds", "music");

    static byte[] File(string piece) => System.IO.File.ReadAllBytes(Path.Combine(Folder, piece + ".opus"));

    public override void Dispose()
    {
        // The audio output is static, so the test's card must be detached before the next test.
        Audio.Use(null);
        base.Dispose();
    }

    [Theory, MemberData(nameof(Pieces))]
    public void Music_Looped_HasNoClickOrClipping(string name)
    {
        var samples = Unpack(OpusFile.Read(File(name)), 0);
        Assert.True(samples.Length > 60 * OpusFile.Frequency);
        Assert.Equal("", FaultOf(samples));
    }

    [Fact]
    public void FaultOf_ClippedOrBadLoop_DetectsIt()
    {
        Assert.Equal("", FaultOf(Wave(periods: 100, loudness: 0.9f)));
        Assert.Equal("clips", FaultOf(Wave(periods: 100, loudness: 1.5f)));
        // After 100.3 periods, the wave ends near its peak and jumps back to zero. It is quiet, so
        // clipping can't be what is found.
        Assert.Equal("doesn't join", FaultOf(Wave(periods: 100.3f, loudness: 0.1f)));

        static short[] Wave(float periods, float loudness) =>
            [.. Enumerable.Range(0, 24000)
                .Select(i => (short)(Math.Clamp(loudness * MathF.Sin(i * periods * MathF.Tau / 24000), -1, 1) * short.MaxValue))];
    }

    /// <summary>The left channel, from the given sample on.</summary>
    static short[] Unpack(OpusFile file, int from, int? length = null)
    {
        var reader = new OpusFile.Reader(file, mono: false);
        var samples = new short[(length ?? file.SampleCount) * reader.Channels];
        reader.Seek(from);
        int count = reader.Read(samples);
        // Read returns the samples per channel, which can be fewer than requested. Channels
        // alternate in the buffer, so stepping by their number picks the left one.
        return [.. Enumerable.Range(0, count).Select(i => samples[i * reader.Channels])];
    }

    static string FaultOf(short[] samples)
    {
        const int Around = 1000, Hearable = 30;
        // Widened to int because Math.Abs throws for the lowest short.
        if (samples.Any(sample => Math.Abs((int)sample) > 32500))
            return "clips";
        // A click is a change of slope that is sharper than all others nearby.
        short[] seam = [.. samples[^Around..], .. samples[..Around]];
        int[] bends = [.. Enumerable.Range(1, seam.Length - 2).Select(i => Math.Abs(seam[i - 1] - 2 * seam[i] + seam[i + 1]))];
        // The join lies between seam[999] and seam[1000]. Since bends[i] belongs to seam[i + 1],
        // just bends 998 and 999 span it.
        int sharpest = bends[(Around - 2)..Around].Max();
        // Must stand out from its surroundings too, so that naturally sharp music isn't reported.
        return sharpest > Hearable && sharpest > 1.5f * bends[..(Around - 2)].Concat(bends[Around..]).Max() ? "doesn't join" : "";
    }

    /// <summary>In the first second that is played, the piece ends and starts again.</summary>
    [Fact]
    public void CompressedSound_LoopedAndEnded_PlaysCorrectly()
    {
        SceneObject.Create("Ears").Add(new AudioListener());
        var clip = AudioClip.Read(File("race"))!;
        var source = SceneObject.Create("Speaker").Add(new AudioSource { Clip = clip, Loop = true });
        // One second is rendered from here: the last half second of the piece, then the first half
        // second of its repetition.
        source.Time = clip.Length - 0.5f;
        var card = SoundCard.OpenInMemory(OpusFile.Frequency);
        Audio.Use(card);
        var heard = new float[OpusFile.Frequency * 2];
        for (int i = 0; i < 10; i++)
        {
            Loop.Frame(0.1f);
            card.Render(heard.AsSpan(i * heard.Length / 10, heard.Length / 10));
        }
        var file = clip.Packed!;
        short[] written = [.. Unpack(file, file.SampleCount - OpusFile.Frequency / 2), .. Unpack(file, 0, OpusFile.Frequency / 2)];
        // The card's limiter delays the sound by a millisecond.
        Assert.Equal(1, Likeness(written, [.. heard.Where((_, i) => i % 2 == 0).Skip(OpusFile.Frequency / 1000)]), 0.01);

        source.Loop = false;
        source.Time = clip.Length - 0.2f;
        // The limit of 20 frames makes a sound that doesn't end fail the check below instead of
        // hanging the test.
        for (int i = 0; i < 20 && source.IsPlaying; i++)
        {
            Loop.Frame(0.1f);
            card.Render(heard.AsSpan(0, heard.Length / 10));
        }
        Assert.False(source.IsPlaying);
        Assert.Empty(Errors);

        static double Likeness(short[] a, float[] b)
        {
            double product = 0, power = 0, otherPower = 0;
            foreach (var (x, y) in a.Zip(b))
                (product, power, otherPower) = (product + x * y, power + (double)x * x, otherPower + (double)y * y);
            // A normalized correlation: 1 means the same shape, whatever the volume.
            return product / Math.Sqrt(power * otherPower);
        }
    }

    [Fact]
    public void OpusFile_Damaged_IsRejected()
    {
        byte[] whole = File("race");
        // Cut off early, lacking its last 5 bytes, lacking 10 bytes in the middle, and a valid
        // signature followed by zeros.
        foreach (byte[] damaged in new[] { whole[..20], whole[..^5], [.. whole[..60], .. whole[70..]], [.. "OggS"u8, .. new byte[100]] })
            Assert.Throws<InvalidDataException>(() => AudioClip.Read(damaged));
        // Data with an unknown signature gives null, not an exception.
        Assert.Null(AudioClip.Read("OGG?"u8));

        // If only the compressed data is damaged, the sound still plays.
        var random = new Random(1);
        // Flips single bits well behind the headers. The file needs at least 200,000 bytes for
        // this.
        for (int i = 0; i < 2000; i++)
            whole[random.Next(10000, 200000)] ^= 1;
        // Decoding may succeed or report invalid data, but another exception fails the test.
        try
        {
            Unpack(OpusFile.Read(whole), 0, OpusFile.Frequency * 30);
        }
        catch (InvalidDataException)
        {
        }
    }
}
