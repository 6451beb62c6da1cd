using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The server rejects a request. Nothing has been changed when this is thrown.</summary>
public sealed class RejectedException(string reason, short returnCode = RejectedException.Failed) : Exception(reason)
{
    public const short Failed = -1;
    public const short NotAuthorised = -2;

    public RejectedException(WorldLimit limit) : this($"The world is full: {limit}") => Limit = limit;

    public short ReturnCode { get; } = returnCode;

    /// <summary>The limit that was reached. The player is notified of it.</summary>
    public WorldLimit? Limit { get; }
}
