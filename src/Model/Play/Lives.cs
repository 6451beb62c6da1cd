namespace Pavuro.Model;

/// <summary>What holds for everybody's lives. Seconds.</summary>
public static class Lives
{
    /// <summary>From death until a player may start again.</summary>
    public const float RespawnDuration = 4;

    /// <summary>From the start until a run against time begins.</summary>
    public const int RunCountdown = 3;

    /// <summary>Before that, for who comes back from the flag.</summary>
    public const int WayBack = 1;

    /// <summary>For so long whoever hit somebody is to blame for his death, whatever it was in the end.</summary>
    public const float Blame = 4;
}
