using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>How much the connection tells about itself.</summary>
public sealed record NetworkLoggingConfig
{
    public DebugLevel DefaultDebugLevel { get; init; } = DebugLevel.Error;

    /// <summary>Trouble with connecting is worth more lines.</summary>
    public DebugLevel UntilConnectedDebugLevel { get; init; } = DebugLevel.Warning;
}
