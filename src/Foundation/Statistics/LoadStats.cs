namespace Pavuro.Foundation;

/// <summary>The times at which parts of the program were ready, in milliseconds since 1970. The first two exist only in browsers.</summary>
public sealed class LoadStats
{
    public double DOMReady { get; set; }

    public double PluginInit { get; set; }

    public double GameStartTime { get; set; } = (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;

    public override string ToString() => $"DomReady {DOMReady}. PluginInit {PluginInit}. GameStartTime {GameStartTime}.";
}
