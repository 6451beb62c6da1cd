namespace Pavuro.Server;

/// <summary>Why a server can't start, as a message for the host.</summary>
public class ServerFailure(string reason, Exception? cause = null) : Exception(reason, cause)
{
    /// <summary>The reason on a full disk. Clients have a translation of it.</summary>
    public const string DiskFull = "The server's disk is full. Nobody can join until there is room again.";
}

/// <summary>Another server uses the data folder. <see cref="RunningServer"/> can request sessions from it.</summary>
public sealed class FolderInUseException(string folder) : ServerFailure($"Another server is using {folder}.");
