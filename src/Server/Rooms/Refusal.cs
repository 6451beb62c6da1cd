using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A request that the server does not grant. Nothing has been changed when it is thrown.</summary>
public sealed class Refusal(string reason, short returnCode = Refusal.Failed) : Exception(reason)
{
    public const short Failed = -1;
    public const short NotAuthorised = -2;

    /// <summary>The world is full.</summary>
    public Refusal(WorldLimit limit) : this($"The world is full: {limit}") => Limit = limit;

    public short ReturnCode { get; } = returnCode;

    /// <summary>What is too much, of which the player is told.</summary>
    public WorldLimit? Limit { get; }
}
