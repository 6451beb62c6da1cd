namespace Pavuro.Client.Session;

/// <summary>The player at this machine.</summary>
public sealed class QBLocalPlayer : QBPlayer;
