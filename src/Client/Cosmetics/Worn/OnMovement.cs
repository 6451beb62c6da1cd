/*
 * Compares a movement's name with the cues; each match starts a routine of its own, which waits
 * out the cue's delay and then calls the subclass's Begin().
 */
using System.Collections;

namespace Pavuro.Client.Cosmetics;

/// <summary>Begins something when the wearer does, or a little later.</summary>
public abstract class CuedByMovement : Component, IFollowsWearer
{
    /// <summary>The template names them.</summary>
    public WearCue[] Cues { get; set; } = [];

    public void OnMovement(string name)
    {
        // Cues may share a name: with delays of 0 and 0.5, one movement begins the effect twice.
        // Object.IsActive is asked here only, not again after the delay.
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
