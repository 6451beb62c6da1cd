namespace Pavuro.Client.Logic;

/// <summary>Shows builders which two teleporters belong together.</summary>
public sealed class TeleportGroup : Component
{
    public LineRenderer LineRenderer { get; set; } = null!;
}
