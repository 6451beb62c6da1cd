namespace Pavuro.Server;

/// <summary>Why a server can't start, in a sentence for whoever wanted it to.</summary>
public class ServerFailure(string reason, Exception? cause = null) : Exception(reason, cause)
{
    /// <summary>The reason on a full disk. Clients have a translation of it.</summary>
    public const string DiskFull = "The server's disk is full. Nobody can join until there is room again.";
}

/// <summary>Another server works on the data folder: ask that one, by <see cref="RunningServer"/>.</summary>
public sealed class FolderInUseException(string folder) : ServerFailure($"Another server is at work in {folder}.");
