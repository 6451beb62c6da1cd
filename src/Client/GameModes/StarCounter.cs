namespace Pavuro.Client.GameModes;

/// <summary>Counts the stars found by the local player when they arrive at their counter.</summary>
public sealed class StarCounter
{
    /// <summary>Where stars fly to. Null while no counter is visible.</summary>
    public Rect? Goal { get; set; }

    /// <summary>The number of stars that were found but haven't arrived yet.</summary>
    public int Coming { get; private set; }

    public void Launch() => Coming++;

    public void Land() => Coming = Math.Max(0, Coming - 1);

    /// <summary>At the end of the round, stars that are still flying count, too.</summary>
    public void LandAll() => Coming = 0;
}
