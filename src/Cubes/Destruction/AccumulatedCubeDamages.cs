namespace Pavuro.Cubes;

/// <summary>
/// The damage that this player's hits have done to cubes that still stand. It is forgotten when no hit follows for a while.
/// </summary>
public sealed class AccumulatedCubeDamages : IUpdatecontrollerSubscriberUpdate
{
    const float IntervalInSecondsBeforeReset = 5;

    readonly Dictionary<IntVector, (float LastReceivedDamage, float Damage)> accumulatedCubeDamages = [];

    public AccumulatedCubeDamages() => UpdateController.AddUpdateObject(this);

    /// <summary>All that the cube has taken with this hit.</summary>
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
