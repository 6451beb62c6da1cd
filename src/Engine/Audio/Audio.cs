using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Plays all sounds. Without a sound card, or before <see cref="Open"/>, sounds still progress and end on time.</summary>
public static class Audio
{
    static readonly List<Playback> playing = [];
    static readonly Stack<Playback> unused = new();
    static readonly Comparison<Playback> byImportance = Compare;
    static volatile SoundCard? card;
    static SoundRecorder? recorder;
    static Vector3 lastEars;
    static bool hasLooked;

    static Audio() => Loop.SoundStep += Step;

    /// <summary>The master volume, from 0 to 1.</summary>
    public static float Volume { get; set; } = 1;

    /// <summary>
    /// Opens the sound card. If there is none, this is logged, the result is false, and the game uses the first one that is connected later.
    /// Another thread can call it during the game.
    /// </summary>
    public static bool Open()
    {
        if (!hasLooked)
            card = FindCard();
        hasLooked = true;
        return card is not null;
    }

    public static void Close() => Use(null);

    /// <summary>
    /// From now on, writes the sound into a wave file instead of playing it, until <see cref="Close"/> or the next recording.
    /// </summary>
    public static void Record(string file)
    {
        // Close the old card first: closing it later would silence the new one.
        Close();
        Use(SoundCard.OpenInMemory(SoundRecorder.Frequency));
        recorder = new(file);
    }

    /// <summary>Replaced by tests.</summary>
    internal static Func<SoundCard?> FindCard { get; set; } = SoundCard.Open;

    internal static void Use(SoundCard? other)
    {
        foreach (var playback in playing)
            playback.Voice = -1;
        card?.Dispose();
        recorder?.Dispose();
        (card, recorder) = (other, null);
        hasLooked = false;
    }

    /// <summary>The returned object is reused for other sounds after the sound has ended, so check its source before using it.</summary>
    internal static Playback Start(AudioSource source, AudioClip clip, float volume, bool isMain)
    {
        var playback = unused.TryPop(out var used) ? used : new();
        playback.Begin(source, clip, volume, isMain);
        playing.Add(playback);
        return playback;
    }

    internal static bool IsPlaying(AudioSource source)
    {
        foreach (var playback in playing)
            if (!playback.IsOver && ReferenceEquals(playback.Source, source))
                return true;
        return false;
    }

    internal static void Stop(AudioSource source)
    {
        foreach (var playback in playing)
            if (ReferenceEquals(playback.Source, source))
                playback.Stop();
    }

    internal static void Release(Playback playback)
    {
        if (playback.Voice >= 0)
            card?.Stop(playback.Voice);
        playback.Voice = -1;
    }

    internal static void Forget(AudioClip clip)
    {
        foreach (var playback in playing)
            if (ReferenceEquals(playback.Clip, clip))
                playback.Stop();
        card?.Forget(clip);
    }

    static void Step()
    {
        if (card is null && hasLooked && SoundCard.HasNewDevice)
        {
            hasLooked = SoundCard.HasNewDevice = false;
            Task.Run(Open);
        }
        float seconds = Time.RealDelta;
        var listener = AudioListener.Current;
        var position = listener?.Transform.Position ?? default;
        var velocity = seconds > 0 ? (position - lastEars) / seconds : default;
        lastEars = position;
        var ears = new ListenerPose(position, listener?.Transform.Rotation ?? Quaternion.Identity, velocity);
        foreach (var playback in playing)
        {
            if (playback.IsOver)
                continue;
            playback.Advance(seconds);
            playback.Listen(ears, seconds);
        }
        Clean();
        card?.Play(playing, listener, byImportance);
        recorder?.Write(card!, playing, seconds);
        Clean();
    }

    static void Clean()
    {
        foreach (var playback in playing)
        {
            if (!playback.IsOver)
                continue;
            recorder?.Label(playback);
            playback.End();
            unused.Push(playback);
        }
        playing.RemoveAll(static playback => playback.IsOver);
    }

    // Between equal sounds, the one that already has a voice keeps it. Otherwise they would alternate.
    static int Compare(Playback a, Playback b)
    {
        int order = (a.Gain <= 0).CompareTo(b.Gain <= 0);
        if (order == 0)
            order = a.Source.Priority.CompareTo(b.Source.Priority);
        if (order == 0)
            order = b.Gain.CompareTo(a.Gain);
        return order != 0 ? order : (a.Voice < 0).CompareTo(b.Voice < 0);
    }
}
