using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Makes shields decay shortly after the last one was added.</summary>
public sealed class AvatarShieldDecay : Component
{
    /// <summary>Seconds without decay after each new shield.</summary>
    const float DecayCooldown = 1;

    /// <summary>Points per second, and the seconds between updates.</summary>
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
