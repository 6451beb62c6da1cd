using System.Collections;

namespace Pavuro.Spare;

/// <summary>A machine's sound that can be switched on and off. Its pitch varies, so that it doesn't get tiring.</summary>
public class AudioOnOffComponent : Component
{
    const float LowestFade = 0, HighestFade = 1;

    float fadeNum = 1;
    AudioSource onOffAudioSource = null!;

    /// <summary>An object with an <see cref="AudioSource"/>. If null, a default source is used.</summary>
    public SceneObject? AudioSourceTemplate { get; set; }

    public AudioClip? OnClip { get; set; }

    public bool Loop { get; set; }

    public StartLoop StartLoop { get; set; }

    public float OnMinPitch { get; set; } = 0.8f;

    public float OnMaxPitch { get; set; } = 1.1f;

    public float OnMinVol { get; set; } = 0.7f;

    public float OnMaxVol { get; set; } = 0.9f;

    /// <summary>Pitch changes per second.</summary>
    public float FadeSpeed { get; set; } = 0.5f;

    /// <summary>Starts at a random position, so that several machines don't sound like one.</summary>
    public virtual void TurnOn()
    {
        if (OnClip == null)
            return;
        onOffAudioSource.Clip = OnClip;
        onOffAudioSource.Pitch = Between(OnMinPitch, OnMaxPitch);
        onOffAudioSource.Volume = Between(OnMinVol, OnMaxVol);
        onOffAudioSource.Play();
        onOffAudioSource.Sample = onOffAudioSource.Loop ? Random.Shared.Next(OnClip.SampleCount) : OnClip.SampleCount / 2;
    }

    public virtual void TurnOff()
    {
    }

    protected override void OnCreate()
    {
        var source = AudioSourceTemplate.OrNull()?.Copy(Object) ?? SceneObject.Create("OnOffSource", Object);
        onOffAudioSource = source.GetOrAdd<AudioSource>();
        onOffAudioSource.Loop = Loop;
    }

    protected override void Start()
    {
        if (StartLoop == StartLoop.On)
            TurnOn();
        else if (StartLoop == StartLoop.Off)
            TurnOff();
        StartRoutine(Fader(LowestFade, HighestFade));
    }

    IEnumerator Fader(float lowest, float highest)
    {
        while (true)
        {
            float start = fadeNum, target = Between(lowest, highest);
            for (float counter = 0; counter < 1; counter += Time.Delta * FadeSpeed)
            {
                onOffAudioSource.Pitch = fadeNum = Numbers.Lerp(start, target, counter);
                yield return null;
            }
            fadeNum = target;
        }
    }

    static float Between(float lowest, float highest) => Numbers.Lerp(lowest, highest, Random.Shared.NextSingle());
}

/// <summary>The initial state of an <see cref="AudioOnOffComponent"/>.</summary>
public enum StartLoop
{
    None = 0,
    Off = 1,
    On = 2,
}
