using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Shields don't last: a moment after the last one they begin to fade.</summary>
public sealed class AvatarShieldDecay : Component
{
    /// <summary>Seconds without decay after each new shield.</summary>
    const float DecayCooldown = 1;

    /// <summary>Points a second, and the seconds between two steps.</summary>
    const float DecayAmount = 15, UpdateValueCooldown = 0.5f;

    float decayTime, updateValueTime, accumulatedShieldDecay;

    public required QBRuntimeDataVariableClampedFloat Shield { private get; init; }

    public void ResetDecayTimer()
    {
        decayTime = Time.Now + DecayCooldown;
        updateValueTime = decayTime + UpdateValueCooldown;
    }

    protected override void Update()
    {
        if (decayTime < Time.Now)
            accumulatedShieldDecay += Time.Delta * DecayAmount;
        if (updateValueTime >= Time.Now)
            return;
        updateValueTime = Time.Now + UpdateValueCooldown;
        if (accumulatedShieldDecay > 0 && Shield.Value > 0)
            Shield.Value -= accumulatedShieldDecay;
        accumulatedShieldDecay = 0;
    }
}
