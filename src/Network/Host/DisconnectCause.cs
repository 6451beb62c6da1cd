namespace Pavuro.Network;

/// <summary>Why the server ends a connection; the client hears the status of the same name.</summary>
public enum DisconnectCause : byte
{
    ServerTimeout = 1,
    UserLimit = 2,
    Logic = 3,
    Unknown = 4,
}
