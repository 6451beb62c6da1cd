namespace Pavuro.Client.Logic;

/// <summary>Fades an avatar out here and in again there.</summary>
public sealed class TeleportAvatar : Component
{
    /// <summary>Seconds for each of the two.</summary>
    public float TeleportTime { get; set; } = 2;
}
