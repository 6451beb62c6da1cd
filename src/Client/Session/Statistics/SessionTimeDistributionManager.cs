/*
 * Counts one session at each minute mark it reaches, on the base class's schedule.
 */
namespace Pavuro.Client.Session;

/// <summary>How long players stay.</summary>
public sealed class SessionTimeDistributionManager : MeasurementByMinutes
{
    protected override void Post(int minute) => StatsWrapper.Count($"SessionTimeMeasuredAtMinute{minute}", 1);
}
