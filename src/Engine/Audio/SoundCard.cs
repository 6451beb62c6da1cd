using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.Core.Contexts;
using Silk.NET.OpenAL;

namespace Pavuro.Engine;

/// <summary>
/// The voices of the machine's sound card. Distance, direction and Doppler effect are computed before, so a voice only receives volume,
/// pitch and direction.
/// </summary>
sealed unsafe class SoundCard : IDisposable
{
    const int MaxVoices = 128;

    /// <summary>In ms.</summary>
    const int MaxCloseTime = 1000;

    /// <summary>
    /// Sounds are recorded quietly to leave headroom for many at the same time. The card's limiter handles what exceeds it.
    /// </summary>
    const float Amplification = 3;

    /// <summary>Constants that are missing in the binding.</summary>
    const int
        SourceRadius = 0x1031, DirectFilter = 0x20005, AuxiliarySend = 0x20006,
        FilterType = 0x8001, LowPass = 1, LowPassGain = 1, LowPassHighGain = 2,
        EffectType = 0x8001, Reverb = 1, ReverbGain = 3, ReverbDecayTime = 5, SlotEffect = 1,
        Connected = 0x313, Frequency = 0x1007, MonoSources = 0x1010, FormatChannels = 0x1990, FormatType = 0x1991,
        Hrtf = 0x1992, Limiter = 0x199a, StopOnDisconnect = 0x19ab, PlaybackDevice = 0x19d4, DefaultDeviceChanged = 0x19d6,
        Stereo = 0x1501, Fractions = 0x1406;

    readonly INativeContext library;
    readonly ALContext contexts;
    readonly AL al;
    readonly Device* device;
    readonly Context* context;
    readonly Playback?[] owners;
    readonly SoundStream?[] streams;
    readonly uint[] voices;
    readonly Dictionary<(AudioClip, bool Mono), uint> buffers = [];
    readonly uint lowPass, reverb, reverbSlot;
    readonly bool hasEffects;

    /// <summary>Moves all sounds to another device. Null where the library can't.</summary>
    readonly delegate* unmanaged[Cdecl]<Device*, byte*, int*, byte> reopen;

    /// <summary>
    /// Apply all changes of a frame at the same time. Unlike the functions of <see cref="ALContext"/>, they don't wait while another device
    /// is being opened.
    /// </summary>
    readonly delegate* unmanaged[Cdecl]<void> holdChanges, applyChanges;

    /// <summary>
    /// Whether the system's default device has changed, for example because the player has connected headphones. Set by the library's own
    /// thread.
    /// </summary>
    internal static volatile bool HasNewDevice;

    (float Volume, float DecayTime) lastRoom;
    int frames;
    volatile bool isDisconnected;
    Task reopening = Task.CompletedTask;

    SoundCard(INativeContext library, ALContext contexts, Device* device, int* settings)
    {
        this.library = library;
        this.contexts = contexts;
        this.device = device;
        context = contexts.CreateContext(device, settings);
        contexts.MakeContextCurrent(context);
        al = new(library);
        al.DistanceModel(DistanceModel.None);
        // An extension: the library finds it, but doesn't export it.
        reopen = (delegate* unmanaged[Cdecl]<Device*, byte*, int*, byte>)contexts.GetProcAddress(device, "alcReopenDeviceSOFT");
        holdChanges = (delegate* unmanaged[Cdecl]<void>)library.GetProcAddress("alDeferUpdatesSOFT");
        applyChanges = (delegate* unmanaged[Cdecl]<void>)library.GetProcAddress("alProcessUpdatesSOFT");
        // Music and loops continue when there is a device again. Libraries that can't do that report an error, which is cleared.
        al.Disable((Capability)StopOnDisconnect);
        al.GetError();
        var made = new List<uint>();
        while (made.Count < MaxVoices)
        {
            uint voice = al.GenSource();
            if (al.GetError() != AudioError.NoError)
                break;
            al.SetSourceProperty(voice, SourceBoolean.SourceRelative, true);
            made.Add(voice);
        }
        voices = [.. made];
        (owners, streams) = (new Playback?[voices.Length], new SoundStream?[voices.Length]);

        hasEffects = contexts.IsExtensionPresent(device, "ALC_EXT_EFX");
        if (!hasEffects)
            return;
        lowPass = Make("alGenFilters");
        Set("alFilteri", lowPass, FilterType, LowPass);
        reverb = Make("alGenEffects");
        Set("alEffecti", reverb, EffectType, Reverb);
        reverbSlot = Make("alGenAuxiliaryEffectSlots");
    }

    /// <summary>
    /// For each device that is opened. The limiter reduces the volume while many sounds play at the same time, which avoids crackling.
    /// </summary>
    static ReadOnlySpan<int> DeviceSettings => [MonoSources, MaxVoices, Limiter, 1, 0];

    /// <summary>Whether sound can return after the device was lost.</summary>
    internal bool CanReopen => reopen != null;

    internal static SoundCard? Open()
    {
        try
        {
            SilenceAlsa();
            var library = new DefaultNativeContext(LibraryName);
            var contexts = new ALContext(library);
            WatchDevices(contexts);
            var device = contexts.OpenDevice("");
            if (device is not null)
            {
                HasNewDevice = false;
                fixed (int* settings = DeviceSettings)
                    return new(library, contexts, device, settings);
            }
            Log.Warning("No sound card: the game is silent.");
        }
        catch (Exception exception) when (exception is DllNotFoundException or FileNotFoundException or EntryPointNotFoundException)
        {
            Log.Warning($"No sound: {exception.Message}");
        }
        return null;
    }

    /// <summary>Opens a virtual card that renders into memory.</summary>
    internal static SoundCard OpenInMemory(int frequency)
    {
        var library = new DefaultNativeContext(LibraryName);
        var open = (delegate* unmanaged[Cdecl]<byte*, Device*>)library.GetProcAddress("alcLoopbackOpenDeviceSOFT");
        int* settings = stackalloc int[] { FormatChannels, Stereo, FormatType, Fractions, Frequency, frequency, Hrtf, 0, MonoSources,
            MaxVoices, Limiter, 1, 0 };
        return new(library, new(library), open(null), settings);
    }

    /// <summary>Renders the next samples of a card in memory, with alternating left and right samples.</summary>
    internal void Render(Span<float> samples)
    {
        fixed (float* start = samples)
            ((delegate* unmanaged[Cdecl]<Device*, void*, int, void>)library.GetProcAddress("alcRenderSamplesSOFT"))(device, start,
                samples.Length / 2);
    }

    internal void Play(List<Playback> playing, AudioListener? listener, Comparison<Playback> byImportance)
    {
        if (++frames % 64 == 0)
            FollowTheHeadphones();
        if (playing.Count > voices.Length)
            playing.Sort(byImportance);
        for (int i = voices.Length; i < playing.Count; i++)
            Audio.Release(playing[i]);

        holdChanges();
        al.SetListenerProperty(ListenerFloat.Gain, Math.Clamp(Audio.Volume, 0, 1) * Amplification);
        bool isMuffled = SetLowPass(listener), rings = SetReverb(listener);
        int free = 0;
        for (int i = 0; i < playing.Count && i < voices.Length; i++)
        {
            var playback = playing[i];
            if (playback.HasJumped && playback.Voice >= 0 && streams[playback.Voice] is not null)
            {
                // Restart the stream at the new position.
                Audio.Release(playback);
                free = 0;
            }
            if (playback.Voice < 0)
            {
                while (owners[free] is not null)
                    free++;
                Begin(playback, free);
            }
            else if (IsOver(playback) || (isDisconnected && !playback.Loops && streams[playback.Voice] is null))
            {
                playback.Stop();
                continue;
            }
            Update(playback, isMuffled, rings);
        }
        applyChanges();
    }

    internal void Stop(int voice)
    {
        al.SourceStop(voices[voice]);
        al.SetSourceProperty(voices[voice], SourceInteger.Buffer, 0u);
        streams[voice]?.Close();
        (owners[voice], streams[voice]) = (null, null);
    }

    internal void Forget(AudioClip clip)
    {
        foreach (bool mono in (ReadOnlySpan<bool>)[false, true])
            if (buffers.Remove((clip, mono), out uint buffer))
                al.DeleteBuffer(buffer);
    }

    public void Dispose()
    {
        // The program can end even if the sound service never responds.
        if (!reopening.Wait(MaxCloseTime))
            return;
        contexts.MakeContextCurrent(null);
        Task.Run(() =>
        {
            contexts.DestroyContext(context);
            contexts.CloseDevice(device);
        }).Wait(MaxCloseTime);
    }

    void Begin(Playback playback, int voice)
    {
        owners[voice] = playback;
        playback.Voice = voice;
        uint source = voices[voice];
        // Only mono sounds can have a position in the world.
        bool mono = playback.Source.SpatialBlend > 0;
        if (playback.Clip.Packed is null)
        {
            al.SetSourceProperty(source, SourceInteger.Buffer, Buffer(playback.Clip, mono));
            al.SetSourceProperty(source, SourceFloat.SecOffset, (float)playback.Position);
        }
        else
        {
            streams[voice] = new(al, source, playback.Clip, mono, playback.Loops, playback.Position);
        }
        playback.HasJumped = false;
        Update(playback, false, false);
        al.SourcePlay(source);
    }

    void Update(Playback playback, bool isMuffled, bool rings)
    {
        uint source = voices[playback.Voice];
        var from = playback.Source;
        if (playback.HasJumped)
        {
            playback.HasJumped = false;
            al.SetSourceProperty(source, SourceFloat.SecOffset, (float)playback.Position);
            if (IsSilent(playback.Voice))
                al.SourcePlay(source);
        }
        al.SetSourceProperty(source, SourceFloat.Gain, playback.Gain);
        al.SetSourceProperty(source, SourceFloat.Pitch, playback.Pitch);
        al.SetSourceProperty(source, SourceBoolean.Looping, playback.Loops && streams[playback.Voice] is null);
        // The library looks along -z.
        var direction = playback.Direction;
        al.SetSourceProperty(source, SourceVector3.Position, direction.X, direction.Y, -direction.Z);
        al.SetSourceProperty(source, (SourceFloat)SourceRadius, RadiusFor(playback.Spread));
        if (!hasEffects)
            return;
        al.SetSourceProperty(source, (SourceInteger)DirectFilter, isMuffled && !from.BypassesFilters ? lowPass : 0u);
        bool isSent = rings && !from.BypassesFilters && !from.BypassesReverb && from.ReverbMix > 0;
        al.SetSourceProperty(source, (SourceInteger)AuxiliarySend, isSent ? reverbSlot : 0u, 0u, isSent && isMuffled ? lowPass : 0u);
    }

    /// <summary>Whether the sound has been played to its end.</summary>
    bool IsOver(Playback playback)
    {
        var stream = streams[playback.Voice];
        stream?.Feed(playback.Loops);
        if (playback.HasJumped || !IsSilent(playback.Voice))
            return false;
        if (stream is not { IsOver: false })
            return true;
        // The stream was only late.
        al.SourcePlay(voices[playback.Voice]);
        return false;
    }

    bool IsSilent(int voice)
    {
        al.GetSourceProperty(voices[voice], GetSourceInteger.SourceState, out int state);
        return state is (int)SourceState.Stopped or (int)SourceState.Initial;
    }

    /// <summary>The radius of a sphere that fills the angle at distance 1. Inverts the library's own formula.</summary>
    static float RadiusFor(float degrees)
    {
        float angle = degrees * (MathF.PI / 180);
        return angle <= MathF.PI ? MathF.Sin(angle / 2) : MathF.PI / MathF.Max(1e-3f, MathF.Tau - angle);
    }

    uint Buffer(AudioClip clip, bool mono)
    {
        mono |= clip.Channels == 1;
        if (buffers.TryGetValue((clip, mono), out uint buffer))
            return buffer;
        var samples = clip.Samples;
        if (mono && clip.Channels == 2)
        {
            samples = new short[clip.SampleCount];
            for (int i = 0; i < samples.Length; i++)
                samples[i] = (short)((clip.Samples[i * 2] + clip.Samples[i * 2 + 1]) / 2);
        }
        buffer = al.GenBuffer();
        al.BufferData(buffer, mono ? BufferFormat.Mono16 : BufferFormat.Stereo16, samples, clip.Frequency);
        buffers.Add((clip, mono), buffer);
        return buffer;
    }

    bool SetLowPass(AudioListener? listener)
    {
        if (!hasEffects || listener?.Get<LowPassFilter>() is not { IsActiveAndEnabled: true } filter)
            return false;
        // The library expects the gain at 5000 Hz.
        float beyond = 5000 / MathF.Max(10, filter.Cutoff);
        Set("alFilterf", lowPass, LowPassGain, 1f);
        Set("alFilterf", lowPass, LowPassHighGain, 1 / (1 + beyond * beyond));
        return true;
    }

    bool SetReverb(AudioListener? listener)
    {
        if (!hasEffects || listener?.Get<ReverbFilter>() is not { IsActiveAndEnabled: true } filter)
            return false;
        var room = (Math.Clamp(filter.Volume, 0, 1), Math.Clamp(filter.DecayTime, 0.1f, 20));
        if (room == lastRoom)
            return true;
        lastRoom = room;
        Set("alEffectf", reverb, ReverbGain, room.Item1);
        Set("alEffectf", reverb, ReverbDecayTime, room.Item2);
        Set("alAuxiliaryEffectSloti", reverbSlot, SlotEffect, (int)reverb);
        return true;
    }

    /// <summary>
    /// When the device is lost or the system uses another one, continues on that one. Until there is one, short sounds end immediately:
    /// later they would all be heard at the same time.
    /// </summary>
    void FollowTheHeadphones()
    {
        // Meanwhile, the library doesn't respond to queries about the device.
        if (!reopening.IsCompleted)
            return;
        int connected = 1;
        contexts.GetContextProperty(device, (GetContextInteger)Connected, 1, (nint)(&connected));
        isDisconnected = connected == 0;
        if (!isDisconnected && !HasNewDevice || reopen == null)
            return;
        HasNewDevice = false;
        // In the background, because sound services can be slow to respond.
        reopening = Task.Run(() =>
        {
            fixed (int* settings = DeviceSettings)
                if (reopen(device, null, settings) != 0)
                    isDisconnected = false;
        });
    }

    /// <summary>Sets <see cref="HasNewDevice"/> from now on. Returns false if the library can't report changes.</summary>
    internal static bool WatchDevices(ALContext contexts)
    {
        var call = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<int, int, Device*, int, byte*, void*, void>, void*, void>)
            contexts.GetProcAddress(null, "alcEventCallbackSOFT");
        var turnOn = (delegate* unmanaged[Cdecl]<int, int*, byte, byte>)contexts.GetProcAddress(null, "alcEventControlSOFT");
        if (call == null || turnOn == null)
            return false;
        int change = DefaultDeviceChanged;
        call(&OnChange, null);
        return turnOn(1, &change, 1) != 0;

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void OnChange(int change, int kind, Device* device, int length, byte* message, void* data)
        {
            if (kind == PlaybackDevice)
                HasNewDevice = true;
        }
    }

    uint Make(string function)
    {
        uint made = 0;
        ((delegate* unmanaged[Cdecl]<int, uint*, void>)library.GetProcAddress(function))(1, &made);
        return made;
    }

    void Set(string function, uint thing, int what, int value) =>
        ((delegate* unmanaged[Cdecl]<uint, int, int, void>)library.GetProcAddress(function))(thing, what, value);

    void Set(string function, uint thing, int what, float value) =>
        ((delegate* unmanaged[Cdecl]<uint, int, float, void>)library.GetProcAddress(function))(thing, what, value);

    internal static string LibraryName =>
        OperatingSystem.IsWindows() ? "openal.dll" : OperatingSystem.IsMacOS() ? "libopenal.dylib" : "libopenal.so";

    /// <summary>Silences Linux's sound library, which prints a page of errors to the console if there is no card.</summary>
    static void SilenceAlsa()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)set)(&Ignore);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }
    }
}
