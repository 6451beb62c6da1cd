namespace Pavuro.Client.Themes;

/// <summary>
/// The time that has passed in this world, by the server's clock: with it sun, moon and clouds stand for everybody in the same place.
/// </summary>
sealed class WorldDay
{
    int start = ServerTime.Milliseconds;
    long startTime = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static WorldDay Present => SessionState.Get<WorldDay>();

    int Milliseconds => unchecked(ServerTime.Milliseconds - start);

    /// <summary>Since the round began.</summary>
    public double Seconds => Milliseconds / 1000.0;

    /// <param name="hours">By which the region's clocks are ahead.</param>
    /// <returns>From 0 to 100.</returns>
    public float GetHour(float hours) => (float)((startTime + Milliseconds + hours * 3_600_000.0) % 86_400_000 / 864_000);

    /// <summary>For a newcomer.</summary>
    public void Join(int start, long startTime) => (this.start, this.startTime) = (start, startTime);

    /// <param name="start">In ms of the server's clock.</param>
    public void Begin(int start)
    {
        startTime += unchecked(start - this.start);
        this.start = start;
    }
}
