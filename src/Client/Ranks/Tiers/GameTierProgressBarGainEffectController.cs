/*
 * Turns each gain that the bar reports into a staggered flight of effects towards the emblem of
 * the stretch being filled. Gain only queues; Update launches one effect whenever the delay has
 * passed, and OnReached pulses the stretch, plays the sound and returns the effect to the idle
 * list for reuse.
 */
using Pavuro.Client.GameModes;

namespace Pavuro.Client.Ranks;

/// <summary>Lets the crystals that the player has gained fly to the tier to which they lead.</summary>
public sealed class GameTierProgressBarGainEffectController : Component
{
    const int MostQueued = 10;

    /// <summary>Seconds between two of them.</summary>
    const float DelayMin = 0.1f, DelayMax = 0.2f;

    /// <summary>Each sounds a little higher than the one before.</summary>
    const float PitchStep = 0.06f;

    readonly List<GamePointGainEffect> idle = [], flying = [];
    int pending, arrived;
    float nextAt;

    // The template names these.

    /// <summary>With a <see cref="GamePointGainEffect"/>.</summary>
    public SceneObject? GainEffectTemplate { get; set; }

    public GameTierProgressBar? Bar { get; set; }

    public AudioSource? Sound { get; set; }

    protected override void OnCreate() => Bar!.OnGain += Gain;

    protected override void OnDisable()
    {
        pending = 0;
        // Rest takes the effect out of this list, so the loop runs until it is empty.
        while (flying.Count > 0)
            Rest(flying[^1]);
    }

    protected override void Update()
    {
        if (pending > 0 && Time.Now >= nextAt)
            Launch();
    }

    void Gain(int amount)
    {
        // A gain that joins a running flight keeps the count, so the pitch goes on rising.
        if (pending == 0 && flying.Count == 0)
            arrived = 0;
        // With 4 waiting, a gain of 9 leaves 10 to launch, not 13.
        pending = Math.Min(pending + amount, MostQueued);
    }

    void Launch()
    {
        if (idle.Count == 0)
            idle.Add(GainEffectTemplate!.Copy(Object).Get<GamePointGainEffect>()!);
        var effect = idle[^1];
        idle.RemoveAt(idle.Count - 1);
        flying.Add(effect);
        effect.Object.SetActive(true);
        effect.StartEffect(Vector2.Zero, Bar!.Filling.Emblem!, OnReached);
        pending--;
        nextAt = Time.Now + Numbers.Lerp(DelayMin, DelayMax, Random.Shared.NextSingle());
    }

    void OnReached(GamePointGainEffect effect)
    {
        Rest(effect);
        Bar!.Filling.Hit();
        // The first arrival plays at 1, the second at 1.06, the third at 1.12.
        Sound!.Pitch = 1 + arrived++ * PitchStep;
        Sound.PlayOnce(Sound.Clip);
    }

    void Rest(GamePointGainEffect effect)
    {
        flying.Remove(effect);
        idle.Add(effect);
        effect.Object.SetActive(false);
    }
}
