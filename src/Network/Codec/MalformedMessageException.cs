namespace Pavuro.Network;

/// <summary>Bytes from the network that are not a message of ours.</summary>
public sealed class MalformedMessageException(string message) : Exception(message);
