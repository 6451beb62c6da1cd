namespace Pavuro.Model;

/// <summary>
/// The health of NPCs and gun towers. Everybody receives hits on them in the same order, so the server and all clients compute the same
/// health. Players who join later get it with the world.
/// </summary>
public sealed class NpcHealth(QBWorldObject npc)
{
    const float HealedByRay = 1;

    readonly float full = (float)npc.Kind.GetRuntimeVariables(npc)[LiveValue.Health]!;

    public float Left
    {
        get => npc.RunTimeData.GetValueOrDefault(LiveValue.Health) as float? ?? full;
        private set => npc.RunTimeData[LiveValue.Health] = value;
    }

    /// <summary>Flames cause no damage, and heal rays heal.</summary>
    public static float DamageOf(InteractionData hit) => hit.InteractionType switch
    {
        InteractionPackageType.FlamethrowerHit => 0,
        InteractionPackageType.HealRayHit => -HealedByRay,
        _ => hit.Damage,
    };

    /// <summary>Whether it has died as often as its settings allow. It then stays away until the next round.</summary>
    public bool IsLost => npc.Data?.GetValueOrDefault("Lives") is int lives && Deaths >= lives;

    int Deaths => npc.RunTimeData.GetValueOrDefault(LiveValue.Deaths) as int? ?? 0;

    /// <param name="now">Server time.</param>
    public bool IsDead(int now) => IsLost ||
        npc.RunTimeData.GetValueOrDefault(LiveValue.DeathTime) is int time and not 0
            && unchecked((uint)(now - time)) < (uint)npc.Kind.RespawnInterval;

    /// <summary>Applies damage, unless it is already dead. On death, its health is reset for the respawn.</summary>
    /// <param name="damage">Negative values heal.</param>
    /// <returns>Whether it died.</returns>
    public bool Take(float damage, int now)
    {
        if (IsDead(now))
            return false;
        Left = MathF.Min(full, Left - damage);
        if (Left > 0)
            return false;
        Left = full;
        // 0 means never.
        npc.RunTimeData[LiveValue.DeathTime] = now == 0 ? 1 : now;
        npc.RunTimeData[LiveValue.Deaths] = Deaths + 1;
        return true;
    }

    /// <summary>Resets the number of deaths after a builder has changed its settings.</summary>
    public void GiveBack() => npc.RunTimeData[LiveValue.Deaths] = 0;

    public void Reset()
    {
        Left = full;
        npc.RunTimeData[LiveValue.DeathTime] = npc.RunTimeData[LiveValue.Deaths] = 0;
    }
}
