using Pavuro.Client.GameModes;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Animates the crystals that the player has gained, which fly to the tier that they help to unlock.</summary>
public sealed class GameTierProgressBarGainEffectController : GamePointGainEffects
{
    /// <summary>Each crystal has a slightly higher pitch than the previous one.</summary>
    const float PitchStep = 0.06f;

    int arrived;

    public required GameTierProgressBar Bar { get; set; }

    public required AudioSource Sound { get; set; }

    protected override Rect Goal => Bar.Filling.Emblem;

    protected override void OnCreate() => Bar.OnGain += Gain;

    protected override void OnReached()
    {
        Bar.Filling.Hit();
        Sound.Pitch = 1 + arrived++ * PitchStep;
        Sound.PlayOnce(Sound.Clip);
    }

    void Gain(int amount)
    {
        if (Coming == 0)
            arrived = 0;
        Enqueue(amount);
    }
}
