namespace Pavuro.Cubes;

/// <summary>Adds up the damage of the local player's hits to cubes. Resets it if no hit follows within some seconds.</summary>
public sealed class AccumulatedCubeDamages : IUpdatecontrollerSubscriberUpdate
{
    const float IntervalInSecondsBeforeReset = 5;

    readonly Dictionary<IntVector, (float LastReceivedDamage, float Damage)> accumulatedCubeDamages = [];

    public AccumulatedCubeDamages() => UpdateController.AddUpdateObject(this);

    /// <summary>Returns the total damage including this hit.</summary>
    public float AddDamageToCube(float damage, IntVector position)
    {
        damage += accumulatedCubeDamages.GetValueOrDefault(position).Damage;
        accumulatedCubeDamages[position] = (Time.Now, damage);
        return damage;
    }

    public void Clear() => accumulatedCubeDamages.Clear();

    public void UpdateControllerUpdate()
    {
        foreach (var (position, (lastReceivedDamage, _)) in accumulatedCubeDamages)
            if (Time.Now - lastReceivedDamage > IntervalInSecondsBeforeReset)
                accumulatedCubeDamages.Remove(position);
    }
}
