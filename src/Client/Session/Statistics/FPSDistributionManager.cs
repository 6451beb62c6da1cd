namespace Pavuro.Client.Session;

/// <summary>How the number of frames a second develops during a session.</summary>
public sealed class FPSDistributionManager : MeasurementByMinutes
{
    protected override void Post(int minute) => StatsWrapper.Value($"FPSMeasuredAtMinute{minute}", FpsCounter.Fps);
}
