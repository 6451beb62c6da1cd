using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>The parts of a sentry gun.</summary>
public sealed class QBSentryGunObject : ObjectTemplate
{
    public SentryGunScript SentryGunScript { get; set; } = null!;

    /// <summary>The sound of the beam.</summary>
    public AudioSource AudioSource { get; set; } = null!;
}
