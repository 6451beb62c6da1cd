namespace Pavuro.Client.GameModes;

/// <summary>Where the stars fly that this player finds. They count there when they arrive.</summary>
public sealed class StarCounter
{
    /// <summary>None while no counter is seen.</summary>
    public Rect? Goal { get; set; }

    /// <summary>So many have been found, but haven't arrived.</summary>
    public int Coming { get; private set; }

    public void Launch() => Coming++;

    public void Land() => Coming = Math.Max(0, Coming - 1);

    /// <summary>The round is over: none is too late.</summary>
    public void LandAll() => Coming = 0;
}
