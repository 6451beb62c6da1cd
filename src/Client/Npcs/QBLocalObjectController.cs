namespace Pavuro.Client.Npcs;

/// <summary>What the player steers: the avatar, or the vehicle that it sits in. Being built here.</summary>
public sealed class QBLocalObjectController(QBWorldObjectClientManagerNetwork worldObjects)
{
    public QBWorldObjectClientManagerNetwork WorldObjects { get; } = worldObjects;
}
