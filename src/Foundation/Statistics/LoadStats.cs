namespace Pavuro.Foundation;

/// <summary>When the parts of the program were ready, in milliseconds since 1970. The first two are known in a browser only.</summary>
public sealed class LoadStats
{
    public double DOMReady { get; set; }

    public double PluginInit { get; set; }

    public double GameStartTime { get; set; } = (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;

    public override string ToString() => $"DomReady {DOMReady}. PluginInit {PluginInit}. GameStartTime {GameStartTime}.";
}
