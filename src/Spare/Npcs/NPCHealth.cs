namespace Pavuro.Spare;

/// <summary>The health of an NPC that exists only on this client.</summary>
public sealed class NPCHealth : Component
{
    public float MaxHealth { get; set; } = 10;

    public float Health { get; private set; }

    public bool IsAlive => Health > 0;

    /// <param name="amount">Negative values are damage.</param>
    public void Interact(float amount)
    {
        Health = Math.Clamp(Health + amount, 0, MaxHealth);
        Log.Info($"hit: {Health}");
    }

    protected override void OnCreate() => Health = MaxHealth;
}
