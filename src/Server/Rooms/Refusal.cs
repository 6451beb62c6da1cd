namespace Pavuro.Server;

/// <summary>A request that the server does not grant. Nothing has been changed when it is thrown.</summary>
public sealed class Refusal(string reason, short returnCode = Refusal.Failed) : Exception(reason)
{
    public const short Failed = -1;
    public const short NotAuthorised = -2;

    public short ReturnCode { get; } = returnCode;
}
