/*
 * Checks playback, direction, filters and voice limits by measuring loudness instead of playing
 * through speakers. Tests place sources around one listener with Make, then call Hear, which opens
 * a card in memory on first use and returns the loudness on the left and right. Where no card is
 * wanted, Loop.Frame moves the sources forward instead. The card in use and the function that
 * finds one are static, so Dispose resets both after each test.
 */
using System.Numerics;
using Silk.NET.Core.Contexts;

namespace Pavuro.Engine.Tests;

public class AudioTest : EngineTest
{
    const int Frequency = 44100;

    static AudioClip Tone(float height, float seconds = 5)
    {
        // A 300 Hz tone repeats after 44100 / 300 = 147 samples. Its peak of 12000 is about 37% of
        // the largest short.
        var samples = new short[(int)(Frequency * seconds)];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)(MathF.Sin(i * height * MathF.Tau / Frequency) * 12000);
        return new(1, Frequency, samples);
    }

    readonly AudioListener listener;
    /// <summary>
    /// Null until a test needs a card. Audio_FirstDeviceConnectedDuringGame_PlaysSounds relies on
    /// this to start without a device.
    /// </summary>
    SoundCard? card;

    public AudioTest() => listener = SceneObject.Create("Ears").Add(new AudioListener());

    public override void Dispose()
    {
        // Static state would otherwise reach the next test, which expects to start without this
        // card.
        Audio.Use(null);
        Audio.FindCard = SoundCard.Open;
        base.Dispose();
    }

    static AudioSource Make(Vector3 position, AudioClip? clip = null)
    {
        // Linear rolloff falls from full volume at distance 1 to silence at 21, so the volume at
        // distance d is (21 - d) / 20. Play isn't called here; tests rely on the source starting
        // by itself.
        var thing = SceneObject.Create("Speaker");
        thing.Transform.Position = position;
        return thing.Add(new AudioSource { Clip = clip.OrNull() ?? Tone(300), SpatialBlend = 1, Rolloff = Rolloff.Linear, MinDistance = 1,
            MaxDistance = 21, Doppler = 0 });
    }

    (float Left, float Right) Hear()
    {
        if (card is null)
            Audio.Use(card = SoundCard.OpenInMemory(Frequency));
        return Loudness.Of(card, Frequency);
    }

    [Fact]
    public void AudioSource_Moved_ChangesVolumeAndDirection()
    {
        var source = Make(new(-6, 0, 0));
        var (left, right) = Hear();
        Assert.True(left > 0.05f && left > right * 4, $"{left} {right}");
        // The listener now faces the other way, so the unmoved source is on its right.
        listener.Transform.Rotation = Rotations.FromAngles(0, 180, 0);
        var turned = Hear();
        Assert.True(turned.Right > turned.Left * 4, $"{turned}");

        listener.Transform.Rotation = Quaternion.Identity;
        source.Transform.Position = new(-11, 0, 0);
        // At distance 6 the volume is (21 - 6) / 20 = 0.75, at 11 it is 0.5. The first measurement
        // is scaled by their ratio.
        Assert.Equal(left * 0.5f / 0.75f, Hear().Left, 0.01f);
        source.Transform.Position = new(-30, 0, 0);
        Assert.Equal(0, Hear().Left, 1e-4f);
        // Natural rolloff must also be silent beyond MaxDistance, here at 30 of 21.
        source.Rolloff = Rolloff.Natural;
        Assert.Equal(0, Hear().Left, 1e-4f);
        // Without spatial blend, neither distance nor direction counts: the source is heard
        // equally on both sides, though it is still 30 away.
        source.SpatialBlend = 0;
        var flat = Hear();
        Assert.True(flat.Left > 0.05f, $"{flat}");
        Assert.Equal(flat.Left, flat.Right, 0.001f);
        source.Mute = true;
        Assert.Equal(0, Hear().Left, 1e-4f);
        Assert.True(source.IsPlaying);
    }

    /// <summary>Each sound reuses the playback object of the one before.</summary>
    [Fact]
    public void Record_SoundsStopped_LabelsEachSound()
    {
        string path = Path.Combine(Directory.CreateTempSubdirectory("pavuro").FullName, "heard.wav");
        Audio.Record(path);
        foreach (string name in new[] { "first", "second", "third" })
        {
            var clip = Tone(300);
            clip.Name = name;
            var source = Make(new(0, 0, 2), clip);
            Loop.Frame(0.1f);
            Loop.Frame(0.1f);
            source.Stop();
            Loop.Frame(0.1f);
        }
        // The recording is closed first, so that the list of labels beside it is complete when it
        // is read.
        Audio.Close();
        Assert.Collection(File.ReadAllLines(Path.ChangeExtension(path, ".txt")),
            line => Assert.Contains("first", line), line => Assert.Contains("second", line), line => Assert.Contains("third", line));
        Assert.Empty(Errors);
    }

    // The library has these functions, but doesn't export them.
    [Fact]
    public void SoundCard_DeviceLostOrChanged_CanReopen()
    {
        // Called only to open the card, which is null before.
        Hear();
        Assert.True(card!.CanReopen);
        Assert.True(SoundCard.WatchDevices(new(new DefaultNativeContext(SoundCard.LibraryName))));
    }

    [Fact]
    public void Audio_FirstDeviceConnectedDuringGame_PlaysSounds()
    {
        // Reads the field on each call: it finds nothing now, but the new card once the field is
        // set below.
        Audio.FindCard = () => card;
        Assert.False(Audio.Open());
        // Looped, because the wait below can take 10 seconds and the tone lasts only 5.
        Make(new(-6, 0, 0)).Loop = true;
        card = SoundCard.OpenInMemory(Frequency);
        SoundCard.HasNewDevice = true;
        Assert.True(SpinWait.SpinUntil(() => Loudness.Of(card, Frequency).Left > 0.05f, 10_000));
    }

    [Fact]
    public void ListenerFilters_Enabled_MuffleHighTonesAndAddReverb()
    {
        var filter = listener.Object.Add(new LowPassFilter { Enabled = false });
        var low = Make(new(0, 0, 2), Tone(200));
        float LoudnessOf(AudioSource source, bool isMuffled)
        {
            filter.Enabled = isMuffled;
            return Hear().Left;
        }
        // Comparing the same source with and without the filter cancels out its distance and the
        // tone's own loudness.
        float lowKept = LoudnessOf(low, true) / LoudnessOf(low, false);
        low.Stop();
        var high = Make(new(0, 0, 2), Tone(6000));
        float highKept = LoudnessOf(high, true) / LoudnessOf(high, false);
        Assert.True(lowKept > 0.8f && highKept < 0.2f, $"{lowKept} {highKept}");

        filter.Enabled = false;
        listener.Object.Add(new ReverbFilter());
        // Feeds the tone into the reverb. After the source stops, only the echo can still be
        // heard.
        Hear();
        high.Stop();
        Assert.True(Hear().Left > 1e-3f);
    }

    [Fact]
    public void Audio_MoreSoundsThanVoices_MutesLeastImportant()
    {
        Hear();
        var clip = Tone(300, 2);
        var important = Make(new(-6, 0, 0), clip);
        (important.Priority, important.Loop) = (0, true);
        // The crowd is on the right and the important source on the left, so the side that is
        // louder tells which one got a voice.
        var crowd = Enumerable.Range(0, 300).Select(_ => Make(new(15, 0, 0), clip)).ToArray();
        foreach (var source in crowd)
            source.Volume = 0.001f;
        important.Play();
        var (left, right) = Hear();
        Assert.True(left > right * 3);
        // Sources without a voice must keep time too, or they would end late.
        Assert.All(crowd, source => Assert.InRange(source.Time, 0.15f, 0.35f));
        // Carries the crowd past the end of its two-second clip. Only the looped source remains.
        for (int i = 0; i < 8; i++)
            Hear();
        Assert.All(crowd, source => Assert.False(source.IsPlaying));
        Assert.True(important.IsPlaying);
        Assert.Empty(Errors);
    }

    /// <summary>A clipped tone would be louder than one that was turned down.</summary>
    [Fact]
    public void SoundCard_ManyLoudSounds_LimitsVolumeWithoutClipping()
    {
        var clip = Tone(300);
        // Forty peaks of 0.37 add up to almost 15 times full scale, so the mix must be turned
        // down.
        for (int i = 0; i < 40; i++)
            Make(new(0, 0, 0.5f), clip);
        Assert.InRange(Hear().Left, 0.5f, 0.72f);
    }

    [Fact]
    public void AudioSource_NoSoundCard_EndsOnTime()
    {
        var source = Make(default, Tone(300, 1));
        source.Pitch = 2;
        // The first frame only starts the source. The second adds 0.2 s at pitch 2, which is 0.4 s
        // of the clip.
        Loop.Frame(0.1f);
        Loop.Frame(0.2f);
        Assert.Equal(0.4f, source.Time, 1e-4f);
        source.PlayOnce(Tone(100, 0.1f));
        // The next 0.1 s at pitch 2 would reach 1.1 s in a clip of 1 s, so the source ends and its
        // time returns to 0.
        source.Time = 0.9f;
        Loop.Frame(0.1f);
        Loop.Frame(0.1f);
        Assert.Equal((false, 0), (source.IsPlaying, source.Time));

        source.Play();
        source.Object.SetActive(false);
        Assert.False(source.IsPlaying);
        // Play has no effect while the object is inactive.
        source.Play();
        Assert.False(source.IsPlaying);
        source.Clip = null;
        source.Object.SetActive(true);
        Assert.False(source.IsPlaying);
        source.Clip = Tone(100);
        source.Play();
        source.Clip.Destroy();
        Assert.False(source.IsPlaying);
        Assert.Empty(Errors);
    }
}
