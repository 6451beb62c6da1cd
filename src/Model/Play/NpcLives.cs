namespace Pavuro.Model;

/// <summary>
/// The health of creatures and machines that fight by themselves. Hits on them reach everybody in the same order, so the server and all
/// clients reckon it alike, and who joins late finds it in the world.
/// </summary>
public sealed class NpcLives(QBWorldObject npc)
{
    const float HealedByRay = 1;

    readonly float full = (float)npc.Kind.GetRuntimeVariables(npc)[LiveValue.Health]!;

    public float Left
    {
        get => npc.RunTimeData.GetValueOrDefault(LiveValue.Health) as float? ?? full;
        private set => npc.RunTimeData[LiveValue.Health] = value;
    }

    /// <summary>What a hit does to it: flames nothing, and healing rays good.</summary>
    public static float DamageOf(InteractionData hit) => hit.InteractionType switch
    {
        InteractionPackageType.FlamethrowerHit => 0,
        InteractionPackageType.HealRayHit => -HealedByRay,
        _ => hit.Damage,
    };

    /// <summary>It has died as often as its builder lets it, and stays away until the next round.</summary>
    public bool IsLost => npc.Data?.GetValueOrDefault("Lives") is int lives && Deaths >= lives;

    int Deaths => npc.RunTimeData.GetValueOrDefault(LiveValue.Deaths) as int? ?? 0;

    /// <param name="now">The server's clock.</param>
    public bool IsDead(int now) => IsLost ||
        npc.RunTimeData.GetValueOrDefault(LiveValue.DeathTime) is int time and not 0
            && unchecked((uint)(now - time)) < (uint)npc.Kind.RespawnInterval;

    /// <summary>The dead feel nothing. Who dies is as healthy as ever when he comes back.</summary>
    /// <param name="damage">Less than nothing heals.</param>
    /// <returns>Whether it died of it.</returns>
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

    /// <summary>Its builder has set it up anew.</summary>
    public void GiveBack() => npc.RunTimeData[LiveValue.Deaths] = 0;

    public void Reset()
    {
        Left = full;
        npc.RunTimeData[LiveValue.DeathTime] = npc.RunTimeData[LiveValue.Deaths] = 0;
    }
}
