namespace Pavuro.Client.Tests.Foundation;

/// <summary>Goes on only when told to.</summary>
sealed class HandClock : TimeProvider
{
    long now = 1;

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => now;

    public void Advance(double seconds) => now += (long)(seconds * 1000);
}
