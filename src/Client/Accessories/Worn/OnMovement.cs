/*
 * Starts particles or a sound when the name of the wearer's movement matches a cue. OnMovement
 * starts one routine per matching cue, which waits for the cue's delay and then calls the
 * subclass's Begin().
 */
using System.Collections;

namespace Pavuro.Client.Accessories;

/// <summary>Starts an effect when the wearer starts a certain movement, optionally with a delay.</summary>
public abstract class CuedByMovement : Component, IFollowsWearer
{
    /// <summary>Set by the template.</summary>
    public AccessoryCue[] Cues { get; set; } = [];

    public void OnMovement(string name)
    {
        // Cues with the same name add up: with delays of 0 and 0.5, the effect begins twice.
        foreach (var cue in Cues)
            if (cue.When == name && Object.IsActive)
                StartRoutine(Begin(cue.Delay));
    }

    protected abstract void Begin();

    IEnumerator Begin(float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        Begin();
    }
}

public sealed class ParticlesOnMovement : CuedByMovement
{
    public required ParticleSystem Particles { get; set; }

    protected override void Begin()
    {
        Particles.Stop();
        Particles.Play();
    }
}

public sealed class SoundOnMovement : CuedByMovement
{
    public required AudioSource Sound { get; set; }

    protected override void Begin() => Sound.Play();
}
