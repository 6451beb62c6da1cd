namespace Pavuro.Network;

/// <summary>How much the connection tells through <see cref="IPeerListener.DebugReturn"/>.</summary>
public enum DebugLevel : byte
{
    Off = 0,
    Error = 1,
    Warning = 2,
    Info = 3,
    All = 5,
}
