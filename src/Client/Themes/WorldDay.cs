namespace Pavuro.Client.Themes;

/// <summary>
/// The time that has passed in this world, by the server's clock, so that all players see sun, moon and clouds in the same position.
/// </summary>
sealed class WorldDay
{
    int start = ServerTime.Milliseconds;
    long startTime = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static WorldDay Present => SessionState.Get<WorldDay>();

    int Milliseconds => unchecked(ServerTime.Milliseconds - start);

    /// <summary>Since the beginning of the round.</summary>
    public double Seconds => Milliseconds / 1000.0;

    /// <param name="hours">The region's offset from UTC.</param>
    /// <returns>The hour, from 0 to 100.</returns>
    public float GetHour(float hours) => (float)((startTime + Milliseconds + hours * 3_600_000.0) % 86_400_000 / 864_000);

    /// <summary>Called for players who join a running round.</summary>
    public void Join(int start, long startTime) => (this.start, this.startTime) = (start, startTime);

    /// <param name="start">In ms of the server's clock.</param>
    public void Begin(int start)
    {
        startTime += unchecked(start - this.start);
        this.start = start;
    }
}
