namespace Pavuro.Client.Npcs;

/// <summary>The beam from a sentry gun to one of its targets.</summary>
public class SentryGunBeam : Component
{
    public LineRenderer LineRenderer { get; set; } = null!;
}
