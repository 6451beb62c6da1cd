/*
 * Checks how sounds are placed, limited, reused and loaded. The constructor adds an AudioManager
 * to a new scene object, and the tests play clips made by Tone through it or through the classes
 * for building, fanfares, emitters and purchases. Playback moves on with Loop.Frame in steps of
 * 0.1 seconds, so the clip lengths decide which sounds have ended at a check. The position test
 * measures the mixed output of a sound card in memory, while the others look at the state of the
 * audio sources.
 */
using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Engine.Tests;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Foundation;

public sealed class SoundsTest : FoundationFixture
{
    const int Frequency = 22050;

    /// <summary>
    /// The short clip is over after a few frames of 0.1 seconds. The long one outlasts every check
    /// that uses it.
    /// </summary>
    static readonly AudioClip shortClip = Tone(0.2f), longClip = Tone(5);

    readonly AudioManager manager;

    public SoundsTest() => manager = SceneObject.Create("Sounds").Add<AudioManager>();

    public override void Dispose()
    {
        // The sound card is set for the whole program, so it must not stay for the next test.
        Audio.Use(null);
        base.Dispose();
    }

    /// <summary>
    /// Makes a mono sine wave of 300 Hz with a peak of 12000, well below the 16-bit limit of 32767.
    /// A length of 0.2 seconds gives 4410 samples.
    /// </summary>
    static AudioClip Tone(float seconds)
    {
        var samples = new short[(int)(Frequency * seconds)];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)(MathF.Sin(i * 300 * MathF.Tau / Frequency) * 12000);
        return new(1, Frequency, samples);
    }

    [Fact]
    public void Sound_PlayedAtPosition_HasDirectionAndDistance()
    {
        // The listener stays at the origin, so each position below is also the offset from the
        // ear.
        SceneObject.Create("Player").Add<AudioListener>();
        var card = SoundCard.OpenInMemory(Frequency);
        Audio.Use(card);
        var left = Hear(card, new(-8, 0, 0), SoundRangeDistance.Medium);
        var right = Hear(card, new(8, 0, 0), SoundRangeDistance.Medium);
        Assert.True(left.Left > 0.05f && left.Left > left.Right * 3, $"{left}");
        Assert.Equal(left.Left, right.Right, 0.015f);
        // The volume decreases linearly from 7 to 30 meters.
        Assert.Equal(left.Left / 22 * 10, Hear(card, new(-20, 0, 0), SoundRangeDistance.Medium).Left, 0.015f);
        // At 30 meters nothing is left of the 23 meters of decrease. At 20 meters 10 are left and
        // at 8 meters 22, hence the factor 10/22 above. The long range still carries at 30.
        Assert.Equal(0, Hear(card, new(-30, 0, 0), SoundRangeDistance.Medium).Left, 1e-4f);
        Assert.True(Hear(card, new(-30, 0, 0), SoundRangeDistance.Long).Left > 0.05f);
    }

    /// <summary>The volume of a sound at the given position, for both ears.</summary>
    (float Left, float Right) Hear(SoundCard card, Vector3 position, SoundRangeDistance range)
    {
        var sound = manager.Play("shot", longClip, position, 1, range, 1)!;
        var loudness = Loudness.Of(card, Frequency);
        // The sound is stopped only after the measurement, and a frame follows, so that it does
        // not mix into the next one.
        sound.Audio.Stop();
        Loop.Frame(0.1f);
        return loudness;
    }

    [Fact]
    public void Sound_AllSourcesInUse_IsDropped()
    {
        // One short and 127 long sounds take all 128 sources. After 0.4 seconds only the short one
        // has ended, so exactly one more sound finds a place.
        Assert.NotNull(Play(shortClip));
        for (int i = 1; i < 128; i++)
            Assert.NotNull(Play(longClip));
        Assert.Null(Play(longClip));
        for (int i = 0; i < 4; i++)
            Loop.Frame(0.1f);
        Assert.NotNull(Play(longClip));
        Assert.Null(Play(longClip));

        AudioManager.Sound? Play(AudioClip clip) => manager.Play("test", clip, default, 1, SoundRangeDistance.Short, 1);
    }

    [Fact]
    public void PooledSource_Reused_HasNoPreviousSettings()
    {
        var source = SceneObject.Create("Engine")
            .Add(new AudioSource { Clip = shortClip, Loop = true, Volume = 0.3f, PlaysOnStart = false });
        source.Transform.Position = new(3, 4, 5);
        // The manager plays a copy with the position, volume and loop of the given source.
        var copy = manager.Play("engine", source)!;
        Assert.Equal((new Vector3(3, 4, 5), 0.3f, true, true),
            (copy.Go.Transform.Position, copy.Audio.Volume, copy.Audio.Loop, copy.Audio.IsPlaying));
        // The stopped source becomes free in the next frame, and only then can the next call get
        // the same object.
        copy.Audio.Stop();
        Loop.Frame(0.1f);
        // The previous sound was looped, so this also shows that a reused source loses that
        // setting.
        var next = manager.Play("step", shortClip, default, 1, (SoundRangeDistance)7, 1)!;
        Assert.Same(copy, next);
        Assert.Equal((10, 30, false), (next.Audio.MinDistance, next.Audio.MaxDistance, next.Audio.Loop));
    }

    [Fact]
    public void BuildSound_RepeatedQuickly_IsPlayedOnce()
    {
        var other = Tone(0.2f);
        // The two movement clips differ from each other and from the one for an added cube, so the
        // source's clip tells which sound was started.
        var build = SceneObject.Create("Build").Add(new AudioBuild
        {
            CubeAddedClip = shortClip, CubeRemovedClip = other, CubePaintedClip = other, FaceMovedClip = other, EdgeMovedClip = other,
            VertexMovedClip = other, TranslateGridClip = Tone(0.2f), TranslateNotGridClip = other,
        });
        AudioEventHandler.Init(build);
        var model = SceneObject.Create("Model");
        model.Transform.Position = new(10, 0, 0);
        // The build sounds share this one source, so its position and clip show the last sound
        // that was started.
        var source = build.Object.GetBelow<AudioSource>()!;

        AudioEventHandler.PlaySound(AudioActions.CubeAdded, new(1, 2, 3), model);
        // The position is relative to the model: 10 + 1 gives 11.
        Assert.Equal((new Vector3(11, 2, 3), shortClip), (source.Transform.Position, source.Clip));
        // The first sound is still playing, so the second call must not move the source. A
        // movement is silent for the same reason.
        AudioEventHandler.PlaySound(AudioActions.CubeAdded, new(5, 5, 5), model);
        Assert.Equal(11, source.Transform.Position.X);
        Assert.Null(HeardAfter(1, toGrid: true));
        EndSound();

        Assert.Equal(build.TranslateNotGridClip, HeardAfter(1, toGrid: false));
        // Snapping to the grid interrupts the other movement sound, but the next grid step does
        // not restart it.
        Assert.Equal(build.TranslateGridClip, HeardAfter(2, toGrid: true));
        Assert.Null(HeardAfter(3, toGrid: true));
        EndSound();
        // Nothing plays any more, yet the distance 2 that was heard last stays silent. The new
        // distance 3 is heard.
        Assert.Null(HeardAfter(2, toGrid: false));
        Assert.Equal(build.TranslateNotGridClip, HeardAfter(3, toGrid: false));

        // The clip that starts after a movement, or null.
        AudioClip? HeardAfter(float moved, bool toGrid)
        {
            // Each distance and grid state used above gives a place of its own, so finding the
            // source there proves that this very call started a sound.
            var place = new Vector3(100 + moved, 0, toGrid ? 1 : 0);
            AudioEventHandler.AddTranslateSoundData(moved, toGrid, place);
            AudioEventHandler.Update();
            return source.Transform.Position == place ? source.Clip : null;
        }

        void EndSound()
        {
            // Half a second is more than the 0.2 seconds of the clips.
            for (int i = 0; i < 5; i++)
                Loop.Frame(0.1f);
            Assert.False(source.IsPlaying);
        }
    }

    [Fact]
    public void WorldMusic_FanfarePlays_IsQuieter()
    {
        SceneObject.Create("Styles").Add(new Styles { Sounds = { [SoundStyle.RoundWon] = Tone(2) } });
        Styles.PlayFanfare(SoundStyle.RoundWon);
        // The waits add up: the volume is read at 0, 0.5, 1.5 and 4 seconds. The fanfare lasts 2
        // seconds, so only the two readings in the middle are quieter.
        Assert.Equal([1, 0.15f, 0.15f, 1], new[] { 0, 0.5f, 1, 2.5f }.Select(HeardAfter));

        static float HeardAfter(float seconds)
        {
            for (int i = 0; i < seconds * 10; i++)
                Loop.Frame(0.1f);
            return Fanfares.WorldMusic.Volume;
        }
    }

    [Fact]
    public void SoundEmitter_ChangedWhileLoading_PlaysTheLatest()
    {
        using var server = new MoodyServer();
        // The last part of the name is in lower case here, although the loaders ask for
        // "Sounds/First".
        server.Files["late/AssetBundles/Sounds/first"] = ToWave(longClip);
        server.Files["ok/AssetBundles/Sounds/second"] = ToWave(shortClip);
        QBGameControllerBase.JoinState = QBJoinState.Playing;
        int ready = 0;
        var loader = new SoundLoader { AudioSource = SceneObject.Create("Emitter").Add<AudioSource>(), Callback = () => ready++ };
        Urls.Init(server.Address, server.Address + "late/");
        loader.Url = "Sounds/First";
        loader.LoadSound();
        // Another emitter requests the first sound too, so that its response arrives in any case.
        var other = new SoundLoader { AudioSource = SceneObject.Create("Other").Add<AudioSource>(), Url = "Sounds/First" };
        other.LoadSound();
        // Two loaders want the same address, but one request is enough for both. It has to be on
        // its way before the addresses change.
        Until(() => server.Asked.Count == 1);
        Urls.Init(server.Address, server.Address + "ok/");
        loader.Url = "Sounds/Second";
        loader.LoadSound();
        Until(() => ready == 1);
        // The first sound arrives only after the second is ready. Once the other emitter has its
        // clip, the late response has been handled, and the loader must still hold the second
        // sound.
        server.LateAnswers.Set();
        Until(() => other.AudioSource!.Clip != null);
        Assert.Equal((shortClip.SampleCount, 1), (loader.AudioSource!.Clip!.SampleCount, ready));

        loader.LoadSound();
        // Loading the same sound again calls back at once and without another request.
        Assert.Equal((2, 2), (ready, server.Asked.Count));
        // The second address hides its first step upwards in percent signs.
        foreach (string url in (string[])["../Sounds/Second", "Sounds/%2e%2e/../../Second"])
        {
            loader.Url = url;
            loader.LoadSound();
        }
        // These addresses would lead outside the bundles.
        Assert.Equal(2, Lines.Count(line => line.Type == LogType.Warning));
        loader.Destroy();
        other.Destroy();
    }

    [Fact]
    public void PurchaseSound_RejectedOrSuppressed_IsNotPlayed()
    {
        const int CrackedIce = 59, BlackIce = 43, Cloud = 55;
        AsyncWWWManager.Clock = TimeProvider.System;
        using var run = new RunningGame();
        run.Join(mode: QBGameMode.Edit);
        var sounds = Scenes.FindFirst<PurchaseSoundManager>()!;
        (int, bool)[] purchases = [(BlackIce, false), (BlackIce, false), (Cloud, true), (CrackedIce, false)];
        Assert.Equal([true, false, false, true], purchases.Select(Rings));

        bool Rings((int Material, bool IsSurpressed) purchase)
        {
            // A sound left from the previous purchase would look like this one's.
            sounds.PurchaseSound.Stop();
            if (purchase.IsSurpressed)
                sounds.SurpressSoundOnce();
            bool isAnswered = false;
            // The handler is added before the request, so the answer cannot be missed. Handlers of
            // earlier purchases stay, but set only their own variable.
            QBGameControllerBase.Game.PurchaseProductResponseHandler += (_, _) => isAnswered = true;
            QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.MaterialUnlock, new(Material: purchase.Material)));
            run.Until(() => isAnswered);
            return sounds.PurchaseSound.IsPlaying;
        }
    }

    /// <summary>
    /// Writes the samples as a WAV file with 16-bit PCM data. BinaryWriter writes numbers with the
    /// low byte first, as the format demands.
    /// </summary>
    static byte[] ToWave(AudioClip clip)
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        int bytes = clip.Samples.Length * 2;
        writer.Write("RIFF"u8);
        // The size leaves out the first 8 bytes of the 44-byte header, hence 36 plus the data. The
        // short clip has 4410 × 2 = 8820 bytes of data.
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)clip.Channels);
        writer.Write(clip.Frequency);
        // Bytes per second, here 22050 × 1 × 2 = 44100, followed by the bytes per sample for all
        // channels.
        writer.Write(clip.Frequency * clip.Channels * 2);
        writer.Write((short)(clip.Channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        foreach (short sample in clip.Samples)
            writer.Write(sample);
        return file.ToArray();
    }
}
